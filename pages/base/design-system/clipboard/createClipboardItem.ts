/** One entry for the clipboard with a text for each media type. */
export function createClipboardItem(texts: Readonly<Record<string, string>>): ClipboardItem {
  const blobs = Object.entries(texts).map(([type, text]) => {
    // Only the blob names its characters: Chromium refuses an entry under such a name.
    const blobType = type.startsWith("text/") ? `${type};charset=utf-8` : type
    return [type, new Blob([text], { type: blobType })] as const
  })
  return new ClipboardItem(Object.fromEntries(blobs))
}
