import type { ImageSize } from "../../model/RendererPaint.ts"

/** What a picture says of itself before its first pixel. */
export interface ImageHeader {
  /** In pixels. */
  readonly width: number
  readonly height: number
  /** Absent for pictures without a resolution. */
  readonly emuPerPixel?: { readonly x: number; readonly y: number }
}

const EMU_PER_INCH = 914400
const EMU_PER_METRE = 36000000
/** What pictures without a resolution have: 96 pixels to the inch. */
const EMU_PER_PIXEL = EMU_PER_INCH / 96

/** The size that a PNG, JPEG, GIF or BMP gives itself, in EMU. */
export function imageNativeSize(bytes: Uint8Array): ImageSize | undefined {
  const header = readImageHeader(bytes)
  if (!header) return undefined
  const { width, height, emuPerPixel: { x, y } = { x: 0, y: 0 } } = header
  // A resolution of 0 or less is none.
  const isResolved = x > 0 && y > 0 && Number.isFinite(x + y)
  return isResolved
    ? { width: width * x, height: height * y }
    : { width: width * EMU_PER_PIXEL, height: height * EMU_PER_PIXEL }
}

/** Of a PNG, JPEG, GIF or BMP that has any pixels. The rest of the file may be missing. */
export function readImageHeader(bytes: Uint8Array): ImageHeader | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const read = FORMATS.find(({ signature }) =>
    signature.every((byte, index) => bytes[index] === byte)
  )?.read
  try {
    const header = read?.(view)
    return header && header.width > 0 && header.height > 0 ? header : undefined
  } catch (error) {
    // The file ends before its header does.
    if (error instanceof RangeError) return undefined
    throw error
  }
}

const FORMATS = [
  { signature: [0x89, 0x50, 0x4e, 0x47], read: readPng },
  { signature: [0xff, 0xd8], read: readJpeg },
  { signature: [0x47, 0x49, 0x46, 0x38], read: readGif },
  { signature: [0x42, 0x4d], read: readBmp }
]

const PNG_DATA = 0x49444154
const PNG_RESOLUTION = 0x70485973

function readPng(view: DataView): ImageHeader {
  const pixels = { width: view.getUint32(16), height: view.getUint32(20) }
  for (let chunk = 8; chunk + 8 <= view.byteLength; chunk += 12 + view.getUint32(chunk)) {
    const type = view.getUint32(chunk + 4)
    if (type === PNG_DATA) break
    // Unit 1 is the metre; without a unit only the pixels' shape is told.
    if (type === PNG_RESOLUTION && view.getUint8(chunk + 16) === 1)
      return {
        ...pixels,
        emuPerPixel: {
          x: EMU_PER_METRE / view.getUint32(chunk + 8),
          y: EMU_PER_METRE / view.getUint32(chunk + 12)
        }
      }
  }
  return pixels
}

const JFIF = 0x4a464946
/** These lie among the markers that begin a frame, and begin none. */
const NO_FRAMES = new Set([0xc4, 0xc8, 0xcc])

function readJpeg(view: DataView): ImageHeader | undefined {
  let emuPerPixel: ImageHeader["emuPerPixel"]
  for (
    let segment = 2;
    segment + 4 <= view.byteLength;
    segment += 2 + view.getUint16(segment + 2)
  ) {
    if (view.getUint8(segment) !== 0xff) return undefined
    const marker = view.getUint8(segment + 1)
    if (marker === 0xe0 && view.getUint32(segment + 4) === JFIF)
      emuPerPixel = jfifEmuPerPixel(view, segment)
    if (marker >= 0xc0 && marker <= 0xcf && !NO_FRAMES.has(marker))
      return {
        width: view.getUint16(segment + 7),
        height: view.getUint16(segment + 5),
        ...(emuPerPixel && { emuPerPixel })
      }
  }
  return undefined
}

function jfifEmuPerPixel(view: DataView, segment: number): ImageHeader["emuPerPixel"] {
  const unit = [undefined, EMU_PER_INCH, EMU_PER_METRE / 100][view.getUint8(segment + 11)]
  return unit === undefined
    ? undefined
    : { x: unit / view.getUint16(segment + 12), y: unit / view.getUint16(segment + 14) }
}

function readGif(view: DataView): ImageHeader {
  return { width: view.getUint16(6, true), height: view.getUint16(8, true) }
}

function readBmp(view: DataView): ImageHeader {
  if (view.getUint32(14, true) < 40)
    return { width: view.getUint16(18, true), height: view.getUint16(20, true) }
  return {
    width: view.getInt32(18, true),
    // Negative for a picture that begins with its top line.
    height: Math.abs(view.getInt32(22, true)),
    emuPerPixel: {
      x: EMU_PER_METRE / view.getInt32(38, true),
      y: EMU_PER_METRE / view.getInt32(42, true)
    }
  }
}
