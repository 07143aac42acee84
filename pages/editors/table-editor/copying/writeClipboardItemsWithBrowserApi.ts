import { createClipboardItem } from "../../../base/design-system/index.ts"

/** Texts by their media type. */
export type ClipboardItems = Readonly<Record<string, string>>

/** Writes one entry with all texts, or the plain one where the clipboard takes no others. */
export async function writeClipboardItemsWithBrowserApi(items: ClipboardItems): Promise<void> {
  const plainText = items["text/plain"] ?? Object.values(items)[0] ?? ""
  // Missing where the page is not secure.
  const clipboard = navigator.clipboard as Partial<Clipboard> | undefined
  if (!clipboard?.writeText) throw new Error("Clipboard API is unavailable")
  if (!clipboard.write || typeof ClipboardItem === "undefined") {
    await clipboard.writeText(plainText)
    return
  }
  await clipboard.write([createClipboardItem(items)])
}
