import type { ImageSize } from "../renderer/RendererPaint.ts"

interface EmuPerPixel {
  readonly x: number
  readonly y: number
}

const EMU_PER_INCH = 914400
const EMU_PER_METRE = 36000000
/** What pictures without a resolution have: 96 pixels to the inch. */
const EMU_PER_PIXEL = EMU_PER_INCH / 96

/** The size that a PNG, JPEG, GIF or BMP gives itself, in EMU. Only the header is read. */
export function imageNativeSize(bytes: Uint8Array): ImageSize | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const measure = FORMATS.find(({ signature }) =>
    signature.every((byte, index) => bytes[index] === byte)
  )?.measure
  try {
    return measure?.(view)
  } catch (error) {
    // The file ends before its header does.
    if (error instanceof RangeError) return undefined
    throw error
  }
}

const FORMATS = [
  { signature: [0x89, 0x50, 0x4e, 0x47], measure: pngSize },
  { signature: [0xff, 0xd8], measure: jpegSize },
  { signature: [0x47, 0x49, 0x46, 0x38], measure: gifSize },
  { signature: [0x42, 0x4d], measure: bmpSize }
]

const PNG_DATA = 0x49444154
const PNG_RESOLUTION = 0x70485973

export function pngSize(view: DataView): ImageSize | undefined {
  const width = view.getUint32(16)
  const height = view.getUint32(20)
  for (let chunk = 8; chunk + 8 <= view.byteLength; chunk += 12 + view.getUint32(chunk)) {
    const type = view.getUint32(chunk + 4)
    if (type === PNG_DATA) break
    // Unit 1 is the metre; without a unit only the pixels' shape is told.
    if (type === PNG_RESOLUTION && view.getUint8(chunk + 16) === 1)
      return atEmuPerPixel(
        width,
        height,
        EMU_PER_METRE / view.getUint32(chunk + 8),
        EMU_PER_METRE / view.getUint32(chunk + 12)
      )
  }
  return atDpi96(width, height)
}

const JFIF = 0x4a464946
/** These lie among the markers that begin a frame, and begin none. */
const NO_FRAMES = new Set([0xc4, 0xc8, 0xcc])

export function jpegSize(view: DataView): ImageSize | undefined {
  let resolution: EmuPerPixel | undefined
  for (
    let segment = 2;
    segment + 4 <= view.byteLength;
    segment += 2 + view.getUint16(segment + 2)
  ) {
    if (view.getUint8(segment) !== 0xff) return undefined
    const marker = view.getUint8(segment + 1)
    if (marker === 0xe0 && view.getUint32(segment + 4) === JFIF)
      resolution = jfifEmuPerPixel(view, segment)
    if (marker >= 0xc0 && marker <= 0xcf && !NO_FRAMES.has(marker)) {
      const { x, y } = resolution ?? { x: EMU_PER_PIXEL, y: EMU_PER_PIXEL }
      return atEmuPerPixel(view.getUint16(segment + 7), view.getUint16(segment + 5), x, y)
    }
  }
  return undefined
}

export function jfifEmuPerPixel(view: DataView, segment: number): EmuPerPixel | undefined {
  const unit = [undefined, EMU_PER_INCH, EMU_PER_METRE / 100][view.getUint8(segment + 11)]
  return unit === undefined
    ? undefined
    : { x: unit / view.getUint16(segment + 12), y: unit / view.getUint16(segment + 14) }
}

function gifSize(view: DataView): ImageSize | undefined {
  return atDpi96(view.getUint16(6, true), view.getUint16(8, true))
}

export function bmpSize(view: DataView): ImageSize | undefined {
  if (view.getUint32(14, true) < 40)
    return atDpi96(view.getUint16(18, true), view.getUint16(20, true))
  return atEmuPerPixel(
    view.getInt32(18, true),
    // Negative for a picture that begins with its top line.
    Math.abs(view.getInt32(22, true)),
    EMU_PER_METRE / view.getInt32(38, true),
    EMU_PER_METRE / view.getInt32(42, true)
  )
}

/** A resolution of 0 or less is none. */
export function atEmuPerPixel(
  width: number,
  height: number,
  x: number,
  y: number
): ImageSize | undefined {
  if (!(x > 0 && y > 0 && Number.isFinite(x + y))) return atDpi96(width, height)
  return width > 0 && height > 0 ? { width: width * x, height: height * y } : undefined
}

function atDpi96(width: number, height: number): ImageSize | undefined {
  return width > 0 && height > 0
    ? { width: width * EMU_PER_PIXEL, height: height * EMU_PER_PIXEL }
    : undefined
}
