import { yieldToEventLoop } from "../base/yieldToEventLoop.ts"

/** The bytes from `start` up to `end` become this text. */
export interface ByteReplacement {
  readonly start: number
  readonly end: number
  readonly xml: string
}

/** They have to come in the order of their places, as a scan gives them. */
export async function applyByteReplacements(
  bytes: Uint8Array,
  replacements: readonly ByteReplacement[]
): Promise<Uint8Array<ArrayBuffer>> {
  const encoder = new TextEncoder()
  const pieces: Uint8Array[] = []
  let from = 0
  for (const { start, end, xml } of replacements) {
    if (start < from || end < start) throw new Error("A part can't be changed twice in one place.")
    pieces.push(bytes.subarray(from, start), encoder.encode(xml))
    from = end
  }
  pieces.push(bytes.subarray(from))
  const written = new Uint8Array(pieces.reduce((size, { length }) => size + length, 0))
  let at = 0
  for (const piece of pieces) {
    written.set(piece, at)
    at += piece.length
  }
  await yieldToEventLoop()
  return written
}
