import type { FrameScriptHost } from "../frame-scripts/messages.ts"
import { COPIED_CHANNEL, type CopiedContent } from "./messages.ts"

/**
 * Runs in the documents of views: their browser has a clipboard of its own. What a page copies, by a button
 * or as its answer to the keys, is told here. Whether the user wanted that, the main process knows.
 */
export default function start(desktopShell: FrameScriptHost): void {
  const tell = (at: number, content: Omit<CopiedContent, "at">): void =>
    desktopShell.send(COPIED_CHANNEL, { at, ...content })

  addEventListener("copy", hearCopy, { capture: true })
  addEventListener("cut", hearCopy, { capture: true })
  function hearCopy(event: ClipboardEvent): void {
    const { isTrusted, clipboardData: data } = event
    if (!isTrusted || !data) return
    const at = Date.now()
    const own: Record<string, string> = {}
    const set = data.setData.bind(data)
    data.setData = (format, text) => {
      own[format.toLowerCase()] = text
      set(format, text)
    }
    const text = readSelection()
    // The page's own listeners come first.
    setTimeout(() => {
      const { "text/plain": plain = own["text"], "text/html": html } = own
      if (!event.defaultPrevented) tell(at, { text })
      else if (plain !== undefined) tell(at, { text: plain, ...(html !== undefined && { html }) })
    })
  }

  // Pages on plain connections have none.
  if (!("Clipboard" in window)) return
  Object.assign(Clipboard.prototype, {
    async writeText(text: string) {
      checkActivation()
      tell(Date.now(), { text })
    },
    async write([item]: readonly ClipboardItem[]) {
      checkActivation()
      const at = Date.now()
      const read = async (type: string) =>
        item?.types.includes(type) ? item.getType(type) : undefined
      const [text, html, png] = await Promise.all(
        ["text/plain", "text/html", "image/png"].map(read)
      )
      tell(at, {
        ...(text && { text: await text.text() }),
        ...(html && { html: await html.text() }),
        ...(png && { png: await toBase64(png) })
      })
    }
  })
}

/** Pages may copy for a moment after the user has done something. */
function checkActivation(): void {
  if (navigator.userActivation.isActive) return
  throw new DOMException("Write permission denied.", "NotAllowedError")
}

function readSelection(): string {
  const field = document.activeElement
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) {
    return String(getSelection())
  }
  const { type, value, selectionStart, selectionEnd } = field
  return type === "password" ? "" : value.slice(selectionStart ?? 0, selectionEnd ?? 0)
}

function toBase64(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener("load", () => resolve((reader.result as string).replace(/^.*,/, "")))
    reader.addEventListener("error", () => reject(reader.error))
    reader.readAsDataURL(blob)
  })
}
