import { writeClipboardItem } from "../../../base/design-system/index.ts"

let latestWrite = 0

/**
 * Copies what is still being made. The clipboard has to be asked while the event runs, or the browser refuses.
 * False when it has failed, but a later copy has taken its place.
 */
export async function writeClipboardLater(
  event: Event,
  html: Promise<string>,
  text: string
): Promise<boolean> {
  event.preventDefault()
  latestWrite += 1
  const write = latestWrite
  const pending = html.then((markup) => new Blob([markup], { type: "text/html" }))
  // The clipboard tells of it, unless it has refused before.
  pending.catch(() => {})
  try {
    const plain = new Blob([text], { type: "text/plain" })
    await writeClipboardItem(new ClipboardItem({ "text/html": pending, "text/plain": plain }))
    return true
  } catch (error) {
    if (write !== latestWrite) return false
    throw error
  }
}
