import { isUtf8 } from "node:buffer"

/** A name as git knows it: any bytes, one in each character. */
export type GitPath = string

export function toReadablePath(path: GitPath): string {
  if (!HAS_OTHER_BYTES.test(path)) return path
  const bytes = Buffer.from(path, "latin1")
  if (isUtf8(bytes)) return bytes.toString()
  // As git itself prints them.
  return path.replace(OTHER_BYTES, (byte) => `\\${byte.charCodeAt(0).toString(8)}`)
}

/** For the file system, which takes both. */
export function toFilePath(root: string, path: GitPath): string | Buffer {
  const bytes = Buffer.from(path, "latin1")
  return isUtf8(bytes)
    ? `${root}/${bytes.toString()}`
    : Buffer.concat([Buffer.from(`${root}/`), bytes])
}

const HAS_OTHER_BYTES = /[\u0080-\u00FF]/
const OTHER_BYTES = /[\u0080-\u00FF]/g
