/** Up to here Chromium fails on items with several formats. */
const BUGGY_CHROME_MAX_VERSION = 96

/** Copies all formats of an item, or at least its text where the browser cannot do more. */
export async function writeClipboardItem(item: ClipboardItem): Promise<void> {
  const version = /Chrom(?:e|ium)\/(\d+)/.exec(navigator.userAgent)?.[1]
  if (version === undefined || Number(version) > BUGGY_CHROME_MAX_VERSION) {
    return navigator.clipboard.write([item])
  }
  if (!item.types.includes("text/plain")) return undefined
  const text = await item.getType("text/plain")
  return navigator.clipboard.writeText(await text.text())
}
