import { readFile } from "node:fs/promises"
import { extname, join } from "node:path"

const types: Readonly<Record<string, string>> = {
  ".css": "text/css; charset=utf-8",
  ".gif": "image/gif",
  ".html": "text/html; charset=utf-8",
  ".ico": "image/x-icon",
  ".jpg": "image/jpeg",
  ".js": "text/javascript; charset=utf-8",
  ".json": "application/json",
  ".mp3": "audio/mpeg",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".txt": "text/plain; charset=utf-8",
  ".wasm": "application/wasm",
  ".wav": "audio/wav",
  ".webp": "image/webp",
  ".woff2": "font/woff2"
}

/** Files under "/assets/" have a hash of their content in their name, so they never change. */
const forEver = "public, max-age=31536000, immutable"

/** Systems have several words for a path at which no file can be. */
const noFileCodes = new Set(["ENOENT", "EISDIR", "ENOTDIR", "ENAMETOOLONG"])

/** A file that ships beside the pages. The caller has refused paths that climb out of the folder. */
export async function readShippedFile(folder: string, pathname: string): Promise<Response> {
  try {
    const path = decodeURIComponent(pathname)
    return new Response(await readFile(join(folder, path)), {
      headers: {
        "content-type": types[extname(path)] ?? "application/octet-stream",
        "cache-control": path.startsWith("/assets/") ? forEver : "no-cache",
        "x-content-type-options": "nosniff"
      }
    })
  } catch (error) {
    const { code = "" } = error as NodeJS.ErrnoException
    if (!noFileCodes.has(code)) throw error
    return new Response("Not found", { status: 404 })
  }
}
