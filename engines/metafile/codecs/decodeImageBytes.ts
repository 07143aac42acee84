/*
 * Picks the decoder for a picture file by its bytes and passes the result on, or gives null when
 * no kind read here fits.
 */
import { decodeDibToImageData } from "./decodeDib.ts"
import type { DecodedPicture } from "./DecodedPicture.ts"
import { decodePng } from "./decodePng.ts"
import { decodeJpeg } from "./jpeg/decodeJpeg.ts"
import { isPng, jpegFamily } from "./sniffImage.ts"

const BMP_HEADER = 14

/** The pixels of a picture file, as far as this engine reads its kind itself; else null. */
export async function decodeImageBytesBuiltIn(bytes: Uint8Array): Promise<DecodedPicture | null> {
  if (isPng(bytes)) return await decodePng(bytes)
  return isBmp(bytes) ? decodeBmpFile(bytes) : decodeImageCodecFallback(bytes)
}

export function decodeBmpFile(bytes: Uint8Array): DecodedPicture | null {
  if (!isBmp(bytes)) return null
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  // Where the pixels begin, counted from the start of the file and not from the info header.
  const bits = view.getUint32(10, true)
  return decodeDibToImageData(view, BMP_HEADER, bits, Math.max(0, bytes.length - bits))
}

function isBmp(bytes: Uint8Array): boolean {
  // 26 bytes hold the 14 of the file header and a 12-byte info header, so the read at 10 stays
  // inside.
  return bytes.length >= 26 && bytes[0] === 0x42 && bytes[1] === 0x4d
}

function decodeImageCodecFallback(bytes: Uint8Array): DecodedPicture | null {
  const family = jpegFamily(bytes)
  return family === null || family === "unsupported" ? null : decodeJpeg(bytes)
}
