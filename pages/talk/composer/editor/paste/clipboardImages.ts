import { getDesktopAPI } from "../../../../base/desktop-api/index.ts"
import { ipc } from "../../../../base/rpc/index.ts"

const MAX_CLIPBOARD_HTML_IMAGES = 10

/** Where the pictures are, when the clipboard holds nothing but pictures. */
export function getImageOnlyClipboardHtmlSources(html: string, plainText: string): string[] {
  if (!html || plainText.trim()) return []
  const { body } = new DOMParser().parseFromString(html, "text/html")
  if (body.textContent.trim()) return []
  const sources = Array.from(body.querySelectorAll("img"), (image) =>
    (image.getAttribute("src") ?? "").trim()
  )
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
    const bytes = /;base64$/i.test(parameters)
      ? Uint8Array.from(atob(payload.replace(/\s/g, "")), (char) => char.charCodeAt(0))
      : decodeURIComponent(payload)
    return new Blob([bytes], { type: type.toLowerCase() })
  } catch {
    return null
  }
}

const CLIPBOARD_IMAGE_FETCH_TIMEOUT_MS = 10_000

/** The picture at an address of the clipboard, or null. Nobody there learns who asks. */
export async function fetchImage(source: string): Promise<Blob | null> {
  if (/^data:/i.test(source)) return decodeDataImageUri(source)
  try {
    // The app's own pages may not read other sites. The main process does it for them.
    if (/^http/i.test(source) && getDesktopAPI()) {
      const result = await ipc.command("clipboardImages.read", { url: source })
      return result.ok && result.value ? decodeDataImageUri(result.value) : null
    }
    const response = await fetch(source, {
      credentials: "omit",
      referrerPolicy: "no-referrer",
      signal: AbortSignal.timeout(CLIPBOARD_IMAGE_FETCH_TIMEOUT_MS)
    })
    const blob = response.ok ? await response.blob() : null
    return blob?.type.startsWith("image/") ? blob : null
  } catch {
    return null
  }
}

/** The pictures that could be read, as files. */
export async function fetchImageFiles(sources: readonly string[]): Promise<File[]> {
  const images = await Promise.all(sources.map(fetchImage))
  return images.flatMap((image, index) => {
    if (!image) return []
    const extension = image.type.replace(/^image\/|\+.*$/g, "")
    const name = images.length > 1 ? `image-${index + 1}` : "image"
    return [new File([image], `${name}.${extension}`, { type: image.type })]
  })
}
