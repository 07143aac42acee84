import { nameOfPath } from "#shared/desktop/links/index.ts"
import { fetchFileBlob, type HostFileReader } from "./fetchFileBlob.ts"

export interface ImageDownload {
  readonly blob: Blob
  readonly fileName: string
}

/** A picture as a file to be saved. */
export async function downloadImage(reader: HostFileReader, src: string): Promise<ImageDownload> {
  const blob = await fetchFileBlob(reader, src)
  return { blob, fileName: imageFileNameOf(src, blob.type) }
}

const hasImageEnding = /\.(?:avif|bmp|gif|heic|ico|jpe?g|png|svg|tiff?|webp)$/i

export function imageFileNameOf(src: string, type: string): string {
  // What stands in the address of an image that is its own data would be a name of many pages.
  const path = /^data:/i.test(src) ? "" : (src.split(/[?#]/, 1)[0] ?? "")
  const name = nameOfPath(path) || "image"
  return hasImageEnding.test(name) ? name : `${name}.${endingOf(type)}`
}

/** "svg" for "image/svg+xml; charset=utf-8". */
function endingOf(type: string): string {
  const subtype = /\/(?:x-)?([\w.-]+)/.exec(type)?.[1] ?? "jpg"
  return subtype === "icon" || subtype === "vnd.microsoft.icon" ? "ico" : subtype
}
