import { isUtf8 } from "node:buffer"
import { toBuffer } from "./toBuffer.ts"

/** How a file of text lies on disk. "utf-8-bom" and the two of 16 bits begin with a byte-order mark. */
export type TextEncoding = "utf-8" | "utf-8-bom" | "utf-16le" | "utf-16be" | "windows-1252"

export type DecodedFile =
  | { readonly type: "binary" }
  | { readonly type: "text"; readonly text: string; readonly encoding: TextEncoding }

export const UTF8_BOM = Buffer.from([0xef, 0xbb, 0xbf])
export const UTF16_BOMS = {
  "utf-16le": Buffer.from([0xff, 0xfe]),
  "utf-16be": Buffer.from([0xfe, 0xff])
} as const

const BINARY_SNIFF_BYTES = 8192

/** By the number of their bytes, from 0x80 on. Five bytes have no character of their own. */
const WINDOWS_1252_HIGH_CODES =
  "\u20ac\u0081\u201a\u0192\u201e\u2026\u2020\u2021\u02c6\u2030\u0160\u2039\u0152\u008d\u017d\u008f" +
  "\u0090\u2018\u2019\u201c\u201d\u2022\u2013\u2014\u02dc\u2122\u0161\u203a\u0153\u009d\u017e\u0178"

export function decodeFolderFile(file: Uint8Array): DecodedFile {
  const bytes = toBuffer(file)
  const utf16 = decodeUtf16(bytes)
  if (utf16) return { type: "text", ...utf16 }
  if (bytes.subarray(0, BINARY_SNIFF_BYTES).includes(0)) return { type: "binary" }
  if (!isUtf8(bytes)) {
    return { type: "text", text: decodeWindows1252(bytes), encoding: "windows-1252" }
  }
  return beginsWith(bytes, UTF8_BOM)
    ? { type: "text", text: bytes.toString("utf8", UTF8_BOM.length), encoding: "utf-8-bom" }
    : { type: "text", text: bytes.toString("utf8"), encoding: "utf-8" }
}

/** Null for bytes without a mark, and for those that would not come back unchanged. */
function decodeUtf16(
  file: Uint8Array
): { readonly text: string; readonly encoding: "utf-16le" | "utf-16be" } | null {
  const bytes = toBuffer(file)
  const isLittle = beginsWith(bytes, UTF16_BOMS["utf-16le"])
  if (!isLittle && !beginsWith(bytes, UTF16_BOMS["utf-16be"])) return null
  if (bytes.length % 2 !== 0) return null
  const units = bytes.subarray(2)
  const text = (isLittle ? units : Buffer.from(units).swap16()).toString("utf16le")
  return text.isWellFormed() ? { text, encoding: isLittle ? "utf-16le" : "utf-16be" } : null
}

function decodeWindows1252(file: Uint8Array): string {
  return toBuffer(file)
    .toString("latin1")
    .replace(/[\u0080-\u009f]/g, (letter) => WINDOWS_1252_HIGH_CODES[letter.charCodeAt(0) - 0x80]!)
}

function beginsWith(bytes: Buffer, mark: Buffer): boolean {
  return bytes.subarray(0, mark.length).equals(mark)
}
