import { extname } from "node:path"

const types: Readonly<Record<string, string>> = {
  ".avif": "image/avif",
  ".bmp": "image/bmp",
  ".gif": "image/gif",
  ".ico": "image/x-icon",
  ".jpeg": "image/jpeg",
  ".jpg": "image/jpeg",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".webp": "image/webp"
}

/** The content type of a picture, by its name; undefined for files of other kinds. */
export function imageTypeOf(path: string): string | undefined {
  return types[extname(path).toLowerCase()]
}

export function isImagePath(path: string): boolean {
  return imageTypeOf(path) !== undefined
}
