/** What newer platforms have of their own, ten times as fast. */
interface Native {
  toBase64?(): string
}
interface NativeReader {
  fromBase64?(text: string): Uint8Array
}

const LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/"
const PADDING = 61
/** Whole triples, so that only the last piece ends in padding. */
const PIECE = 3 * 8192
const INVALID = "Invalid base64 image data."

export function uint8ArrayToBase64(bytes: Uint8Array): string {
  const native = (bytes as Native).toBase64?.()
  if (native !== undefined) return native
  const pieces: string[] = []
  for (let start = 0; start < bytes.length; start += PIECE) {
    pieces.push(writePiece(bytes.subarray(start, start + PIECE)))
  }
  return pieces.join("")
}

/** Throws when the text is not standard base64 with its padding. */
export function base64ToUint8Array(text: string): Uint8Array {
  validateBase64(text)
  const native = (Uint8Array as NativeReader).fromBase64?.(text)
  if (native) return native
  const bytes = new Uint8Array((text.length / 4) * 3)
  let to = 0
  for (let at = 0; at < text.length; at += 4) {
    const triple =
      (valueAt(text, at) << 18) |
      (valueAt(text, at + 1) << 12) |
      (valueAt(text, at + 2) << 6) |
      valueAt(text, at + 3)
    bytes[to++] = triple >> 16
    bytes[to++] = triple >> 8
    bytes[to++] = triple
  }
  return bytes.subarray(0, to - (text.endsWith("==") ? 2 : text.endsWith("=") ? 1 : 0))
}

export function validateBase64(text: string): void {
  if (text.length % 4 !== 0 || !/^[A-Za-z0-9+/]*={0,2}$/.test(text)) throw new Error(INVALID)
}

/** The two letters of each twelve bits, as they lie in memory. */
const pairs = Uint16Array.from(
  { length: 4096 },
  (_, bits) => LETTERS.charCodeAt(bits >> 6) | (LETTERS.charCodeAt(bits & 63) << 8)
)
const decoder = new TextDecoder()

/** Of one piece, written over by the next: a buffer for each of a deck's thousand pictures would fill the memory. */
const text = new Uint16Array((PIECE / 3) * 2)

function writePiece(bytes: Uint8Array): string {
  let to = 0
  for (let i = 0; i < bytes.length; i += 3) {
    const triple = (bytes[i]! << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0)
    text[to++] = pairs[triple >> 12]!
    text[to++] = pairs[triple & 4095]!
  }
  const letters = new Uint8Array(text.buffer, 0, 2 * to)
  if (bytes.length % 3 > 0) letters[letters.length - 1] = PADDING
  if (bytes.length % 3 === 1) letters[letters.length - 2] = PADDING
  return decoder.decode(letters)
}

const values = Uint8Array.from({ length: 128 }, (_, code) =>
  Math.max(0, LETTERS.indexOf(String.fromCharCode(code)))
)

function valueAt(text: string, at: number): number {
  return values[text.charCodeAt(at)]!
}
