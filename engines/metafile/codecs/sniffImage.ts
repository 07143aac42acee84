/** "bundled" pictures are for the engine's own decoder, "unsupported" ones for nobody. */
export type JpegFamily = "standard" | "bundled" | "unsupported"

/** The type under which a picture file can stand in an SVG as it is, or null. */
export function sniffImageMime(bytes: Uint8Array): string | null {
  if (isPng(bytes)) return "image/png"
  if (startsWith(bytes, [255, 216, 255])) {
    return jpegFamily(bytes) === "standard" ? "image/jpeg" : null
  }
  if (bytes.length >= 6 && startsWith(bytes, [71, 73, 70, 56])) return "image/gif"
  const isWebp =
    bytes.length >= 12 &&
    startsWith(bytes, [82, 73, 70, 70]) &&
    startsWith(bytes.subarray(8), [87, 69, 66, 80])
  return isWebp ? "image/webp" : null
}

export function isPng(bytes: Uint8Array): boolean {
  return bytes.length >= 8 && startsWith(bytes, [137, 80, 78, 71])
}

function startsWith(bytes: Uint8Array, start: readonly number[]): boolean {
  return bytes.length >= start.length && start.every((byte, index) => bytes[index] === byte)
}

const SOF_ARITHMETIC = new Set([201, 202])
const NO_FRAME = new Set([196, 200, 204])

/** Who can decode a JPEG file; null for other data. */
export function jpegFamily(bytes: Uint8Array): JpegFamily | null {
  if (bytes.length < 4 || bytes[0] !== 255 || bytes[1] !== 216) return null
  const frame = jpegFrame(bytes)
  if (!frame || frame.at + 10 > bytes.length) return "standard"
  if (bytes[frame.at + 4] !== 8) return "unsupported"
  return SOF_ARITHMETIC.has(frame.marker) || bytes[frame.at + 9] === 4 ? "bundled" : "standard"
}

/** Where the frame header of a JPEG begins, or null when its data comes first. */
function jpegFrame(bytes: Uint8Array): { readonly at: number; readonly marker: number } | null {
  for (let at = 2; at + 4 <= bytes.length;) {
    const marker = bytes[at + 1]!
    if (bytes[at] !== 255 || marker === 255) {
      at++
    } else if (marker <= 1 || (marker >= 208 && marker <= 216)) {
      at += 2
    } else if (marker === 217 || marker === 218) {
      return null
    } else if (marker >= 192 && marker <= 207 && !NO_FRAME.has(marker)) {
      return { at, marker }
    } else {
      at += 2 + ((bytes[at + 2]! << 8) | bytes[at + 3]!)
    }
  }
  return null
}

/** Width and height from the header of a picture file, without decoding it. */
export function readImageSize(
  bytes: Uint8Array
): { readonly width: number; readonly height: number } | null {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  if (isPng(bytes)) {
    return bytes.length >= 24 ? { width: view.getUint32(16), height: view.getUint32(20) } : null
  }
  if (startsWith(bytes, [71, 73, 70, 56]) && bytes.length >= 10) {
    return { width: view.getUint16(6, true), height: view.getUint16(8, true) }
  }
  if (startsWith(bytes, [66, 77]) && bytes.length >= 26) {
    return view.getUint32(14, true) === 12
      ? { width: view.getUint16(18, true), height: view.getUint16(20, true) }
      : { width: view.getUint32(18, true), height: Math.abs(view.getInt32(22, true)) }
  }
  const frame = startsWith(bytes, [255, 216]) ? jpegFrame(bytes) : null
  if (!frame || frame.at + 9 > bytes.length) return null
  return { width: view.getUint16(frame.at + 7), height: view.getUint16(frame.at + 5) }
}
