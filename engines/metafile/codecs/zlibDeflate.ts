/*
 * Packs bytes into a zlib stream, taking the host's result when there is one and building stored
 * blocks here when that is null or undefined.
 */
import { deflateOnPlatform } from "../host.ts"
import { adler32 } from "./checksums.ts"

/**
 * The most that the two-byte length field of a stored block can hold.
 */
const BLOCK = 65_535

/** A zlib stream, compressed where the platform can. */
export async function zlibDeflate(raw: Uint8Array): Promise<Uint8Array> {
  return (await deflateOnPlatform(raw)) ?? zlibStored(raw)
}

/** A zlib stream of uncompressed blocks. */
export function zlibStored(raw: Uint8Array): Uint8Array {
  // Empty input still gets one block, since a stream needs a final one. 70,000 bytes make two, of
  // 65,535 and 4,465.
  const blocks = Math.max(1, Math.ceil(raw.length / BLOCK))
  const out = new Uint8Array(2 + blocks * 5 + raw.length + 4)
  out.set([0x78, 0x01])
  let at = 2
  for (let block = 0; block < blocks; block++) {
    const piece = raw.subarray(block * BLOCK, (block + 1) * BLOCK)
    const { length } = piece
    out.set(
      [
        block === blocks - 1 ? 1 : 0,
        length & 255,
        length >> 8,
        ~length & 255,
        (~length >> 8) & 255
      ],
      at
    )
    out.set(piece, at + 5)
    at += 5 + length
  }
  // The checksum covers the raw bytes, not the block headers, and stands high byte first.
  new DataView(out.buffer).setUint32(at, adler32(raw))
  return out
}
