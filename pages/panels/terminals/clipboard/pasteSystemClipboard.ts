import { logFailure } from "../../../base/telemetry/index.ts"
import {
  supportedImageType,
  writeClipboardImageFile,
  type ClipboardImageClient
} from "./clipboardImage.ts"

/** Where text is pasted. */
export interface PasteTarget {
  readonly paste: (text: string) => unknown
}

/** Pastes what the clipboard holds, without a paste event: from a menu, or by keys of the terminal's own. */
export async function pasteSystemClipboard(
  terminal: PasteTarget,
  client: ClipboardImageClient,
  writeInput: (text: string) => unknown
): Promise<void> {
  const isHandled = await navigator.clipboard
    .read()
    .then((items) => pasteFromClipboardItems(items, terminal, client, writeInput))
    .catch(() => false)
  if (isHandled) return
  const text = await navigator.clipboard.readText().catch((error: unknown) => {
    logFailure("Terminal clipboard read failed", error)
    return ""
  })
  if (text !== "") terminal.paste(text)
}

/** Tells whether there was something to paste. Of a picture with a text, the text is for when it fails. */
export async function pasteFromClipboardItems(
  items: readonly Pick<ClipboardItem, "types" | "getType">[],
  terminal: PasteTarget,
  client: ClipboardImageClient,
  writeInput: (text: string) => unknown
): Promise<boolean> {
  for (const item of items) {
    const imageType = item.types.find((type) => type.startsWith("image/"))
    if (imageType !== undefined) {
      const picture = await item.getType(imageType)
      const mime = supportedImageType(picture)
      if (mime && (await writeClipboardImageFile(picture, mime, client, writeInput))) return true
    }
    if (item.types.includes("text/plain")) {
      const text = await (await item.getType("text/plain")).text()
      if (text !== "") terminal.paste(text)
      return true
    }
  }
  return false
}
