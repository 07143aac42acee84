const letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/"
/** Whole triples, so that only the last piece can end in padding. */
const PIECE = 3 * 4096

export function bytesToBase64(bytes: Uint8Array): string {
  const pieces: string[] = []
  for (let start = 0; start < bytes.length; start += PIECE) {
    pieces.push(pieceToBase64(bytes, start, Math.min(bytes.length, start + PIECE)))
  }
  return pieces.join("")
}

function pieceToBase64(bytes: Uint8Array, start: number, end: number): string {
  let text = ""
  for (let i = start; i < end; i += 3) {
    const triple = (bytes[i]! << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0)
    text += letters[triple >> 18]
    text += letters[(triple >> 12) & 63]
    text += i + 1 < end ? letters[(triple >> 6) & 63] : "="
    text += i + 2 < end ? letters[triple & 63] : "="
  }
  return text
}
