const letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/"
const codes = Uint8Array.from(letters, (letter) => letter.charCodeAt(0))
const PADDING = 61
/** Whole triples, so that only the last piece can end in padding. */
const PIECE = 3 * 4096

export function bytesToBase64(bytes: Uint8Array): string {
  const decoder = new TextDecoder()
  const text = new Uint8Array((PIECE / 3) * 4)
  const pieces: string[] = []
  for (let start = 0; start < bytes.length; start += PIECE) {
    const length = writePiece(bytes, start, Math.min(bytes.length, start + PIECE), text)
    pieces.push(decoder.decode(text.subarray(0, length)))
  }
  return pieces.join("")
}

/** Writes the text of some bytes and gives its length. Letters in a buffer are quicker than joined texts. */
function writePiece(bytes: Uint8Array, start: number, end: number, text: Uint8Array): number {
  let to = 0
  for (let i = start; i < end; i += 3) {
    const triple = (bytes[i]! << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0)
    text[to++] = codes[triple >> 18]!
    text[to++] = codes[(triple >> 12) & 63]!
    text[to++] = i + 1 < end ? codes[(triple >> 6) & 63]! : PADDING
    text[to++] = i + 2 < end ? codes[triple & 63]! : PADDING
  }
  return to
}
