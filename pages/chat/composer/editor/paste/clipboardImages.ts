/**
 * Finds the pictures in copied HTML and turns data URIs into blobs. Any words, in the plain text
 * or in the HTML, make the list of sources empty.
 */
const MAX_CLIPBOARD_HTML_IMAGES = 10

/** Where the pictures are, when the clipboard holds nothing but pictures. */
export function getImageOnlyClipboardHtmlSources(html: string, plainText: string): string[] {
  if (!html || plainText.trim()) return []
  const { body } = new DOMParser().parseFromString(html, "text/html")
  if (body.textContent.trim()) return []
  const sources = Array.from(body.querySelectorAll("img"), (image) =>
    (image.getAttribute("src") ?? "").trim()
  )
  // Relative paths and file addresses drop out here. Duplicates go before the cut, so they do not
  // use up the limit.
  const readable = sources.filter((source) => /^(?:data:image\/|https?:|blob:)/i.test(source))
  return [...new Set(readable)].slice(0, MAX_CLIPBOARD_HTML_IMAGES)
}

/** Null for what is no picture, or a damaged one. */
export function decodeDataImageUri(source: string): Blob | null {
  const match = /^data:(image\/[\w.+-]+)((?:;[^,;]*)*),/i.exec(source)
  if (!match) return null
  const [start, type = "", parameters = ""] = match
  const payload = source.slice(start.length)
  try {
    // atob gives one character per byte. The codes go into a byte array because a Blob writes
    // strings as UTF-8, where code 200 would take two bytes.
    const bytes = /;base64$/i.test(parameters)
      ? Uint8Array.from(atob(payload.replace(/\s/g, "")), (char) => char.charCodeAt(0))
      : decodeURIComponent(payload)
    return new Blob([bytes], { type: type.toLowerCase() })
  } catch {
    return null
  }
}
