import { guessEncoding } from "./guessEncoding.ts"

export interface DecodedText {
  readonly text: string
  /** Missing for UTF-8, unless that is broken somewhere. */
  readonly encoding?: string
}

/** Null for what is no text. Of a file that is not whole, the last line is left out. */
export function decodeText(bytes: Uint8Array, isWhole: boolean): DecodedText | null {
  const decoded = decodeUtf8(bytes, isWhole) ?? decodeOther(bytes, isWhole)
  if (!decoded || decoded.text.includes("\0")) return null
  const end = isWhole ? 0 : decoded.text.lastIndexOf("\n") + 1
  return end > 0 ? { ...decoded, text: decoded.text.slice(0, end) } : decoded
}

/** Null for what is not sound, and for texts whose every other byte may be 0. */
function decodeUtf8(bytes: Uint8Array, isWhole: boolean): DecodedText | null {
  if (bytes.includes(0)) return null
  try {
    // Whoever saves a text keeps its byte-order mark. The last character of a beginning may be cut.
    const decoder = new TextDecoder("utf-8", { fatal: true, ignoreBOM: true })
    return { text: decoder.decode(bytes, { stream: !isWhole }) }
  } catch {
    return null
  }
}

function decodeOther(bytes: Uint8Array, isWhole: boolean): DecodedText | null {
  const encoding = guessEncoding(bytes)
  if (encoding === null) return null
  const decoder = new TextDecoder(encoding, { ignoreBOM: encoding === "utf-8" })
  return { text: decoder.decode(bytes, { stream: !isWhole }), encoding }
}
