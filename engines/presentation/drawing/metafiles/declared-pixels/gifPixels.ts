/**
 * Adds up the pixels a GIF declares by walking its blocks, without decompressing. It stops at the
 * first image, or at a block it doesn't know, and then answers the screen alone.
 */
const EXTENSION = 0x21
const IMAGE = 0x2c
const COLOUR_TABLE = 0x80

/** The logical screen and the first image. */
export function gifPixels(view: DataView, start: number): number {
  if (start + 13 > view.byteLength) return 0
  const screen = view.getUint16(start + 6, true) * view.getUint16(start + 8, true)
  const flags = view.getUint8(start + 10)
  // The low three bits give the table's length: 7 means 3 * 2 ** 8 = 768 bytes to skip.
  let at = start + 13 + (flags & COLOUR_TABLE ? 3 * 2 ** ((flags & 7) + 1) : 0)
  while (at < view.byteLength) {
    const block = view.getUint8(at)
    if (block === IMAGE && at + 9 < view.byteLength) {
      return screen + view.getUint16(at + 5, true) * view.getUint16(at + 7, true)
    }
    if (block !== EXTENSION) break
    // Passes the block's introducer and its label.
    at += 2
    // Sub-blocks follow, up to an empty one.
    while (at < view.byteLength && view.getUint8(at) > 0) at += 1 + view.getUint8(at)
    // Passes the empty sub-block, so that `at` is on the next block.
    at++
  }
  return screen
}
