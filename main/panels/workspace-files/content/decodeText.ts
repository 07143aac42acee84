import { isUtf8 } from "node:buffer"
import { guessEncoding } from "./guessEncoding.ts"

export interface DecodedText {
  readonly text: string
  /** Missing for UTF-8, unless that is broken somewhere. */
  readonly encoding?: string
}

/** Null for what is no text. Of a file that is not whole, the last line is left out. */
export function decodeText(bytes: Buffer, isWhole: boolean): DecodedText | null {
  // The last character of a beginning may be cut.
  const cuts = isWhole ? [0] : [0, 1, 2, 3]
  const isSound = cuts.some((cut) => isUtf8(bytes.subarray(0, bytes.length - cut)))
  const encoding = isSound && !bytes.includes(0) ? "utf-8" : guessEncoding(bytes)
  if (encoding === null) return null
  // Whoever saves a text keeps its byte-order mark.
  const decoder = new TextDecoder(encoding, { ignoreBOM: encoding === "utf-8" })
  const text = decoder.decode(bytes, { stream: !isWhole })
  if (text.includes("\0")) return null
  const end = isWhole ? 0 : text.lastIndexOf("\n") + 1
  return {
    text: end > 0 ? text.slice(0, end) : text,
    ...((encoding !== "utf-8" || !isSound) && { encoding })
  }
}
