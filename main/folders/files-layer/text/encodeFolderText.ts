import { type TextEncoding, UTF16_BOMS, UTF8_BOM } from "./decodeFolderFile.ts"

/** Those that have a place for every character. */
export type WritableEncoding = Exclude<TextEncoding, "windows-1252">

export function encodeFolderText(text: string, encoding: WritableEncoding): Uint8Array {
  if (encoding === "utf-8") return Buffer.from(text)
  if (encoding === "utf-8-bom") return Buffer.concat([UTF8_BOM, Buffer.from(text)])
  // With half a character in it, the file could not be read as text again.
  const units = Buffer.from(text.toWellFormed(), "utf16le")
  return Buffer.concat([UTF16_BOMS[encoding], encoding === "utf-16le" ? units : units.swap16()])
}
