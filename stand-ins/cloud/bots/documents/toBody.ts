/*
 * Turns a stored file into the body that the app receives, choosing its shape by the extension and
 * never by the content. Size is checked first, then text kinds, PDF and pictures, and whatever is
 * left becomes a plain download.
 */
import { extname } from "node:path"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"

/** Of what is larger, nothing is sent. */
const maxReadBytes = 8_000_000

const textKinds = {
  ".md": "markdown",
  ".csv": "csv",
  ".tsv": "csv",
  ".html": "html",
  ".htm": "html",
  ".txt": "text",
  ".log": "text",
  ".json": "text",
  ".yaml": "text"
} as const

const pictureTypes: Readonly<Record<string, string>> = {
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".jpeg": "image/jpeg",
  ".gif": "image/gif",
  ".webp": "image/webp",
  ".svg": "image/svg+xml"
}

const extensionOf = (path: string): string => extname(path).toLowerCase()

/**
 * `extname` gives an empty string or something that starts with a dot, so `in` can't hit inherited
 * names such as `toString`.
 */
export const isTextFile = (path: string): boolean => extensionOf(path) in textKinds

/** What the service takes a file for, by its name. */
export function toBody(path: string, bytes: Uint8Array, version: string): BotDocumentBody {
  // Exactly 8,000,000 bytes still pass. Checking first spares decoding a large file.
  if (bytes.length > maxReadBytes) return { kind: "too_large" }
  const extension = extensionOf(path)
  if (extension in textKinds) {
    const kind = textKinds[extension as keyof typeof textKinds]
    // Bytes that aren't valid UTF-8 become replacement characters instead of an error. Of the text
    // kinds, markdown alone carries the version.
    const text = new TextDecoder().decode(bytes)
    return kind === "markdown" ? { kind, text, version } : { kind, text }
  }
  const base64 = Buffer.from(bytes).toString("base64")
  if (extension === ".pdf") return { kind: "pdf", base64 }
  const mimeType = pictureTypes[extension]
  if (mimeType) return { kind: "image", base64, mimeType }
  return { kind: "file", base64, mimeType: "application/octet-stream" }
}
