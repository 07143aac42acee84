import type { GlyphBitmap } from "../scan/scanGlyph.ts"

/** A face of fixed size, as old systems have them for their screens. */
export interface BitmapFace {
  readonly family: string
  /** Of the cell, in pixels. */
  readonly pixHeight: number
  readonly points: number
  readonly weight: number
  readonly italic: boolean
  /** Pixels of the cell above the letters. */
  readonly internalLeading: number
  readonly ascent: number
  readonly avgWidth: number
  readonly firstChar: number
  readonly lastChar: number
  /** Shown for characters that are missing, counted from the first. */
  readonly defaultChar: number
  /** The glyph of a character between the first and the last. */
  glyph(char: number): GlyphBitmap
}

const FONT_RESOURCE = 0x8008
const VECTOR_FONT = 1
const VERSION = { two: 0x200, three: 0x300 } as const

/** The faces of a font library or of a single font resource; none when it is damaged or another file. */
export function parseRasterFonts(data: ArrayBuffer | ArrayBufferView): readonly BitmapFace[] {
  const view = ArrayBuffer.isView(data)
    ? new DataView(data.buffer, data.byteOffset, data.byteLength)
    : new DataView(data)
  try {
    return fontResources(view).flatMap((offset) => readFont(view, offset) ?? [])
  } catch (error) {
    if (error instanceof RangeError) return []
    throw error
  }
}

/** Libraries are programs without code; their fonts stand among the resources. */
function fontResources(view: DataView): readonly number[] {
  if (view.byteLength < 2 || view.getUint16(0) !== 0x4d5a) return [0]
  const header = view.getUint32(0x3c, true)
  if (view.getUint16(header) !== 0x4e45) return []
  const table = header + view.getUint16(header + 0x24, true)
  const shift = view.getUint16(table, true)
  const offsets: number[] = []
  for (let at = table + 2; view.getUint16(at, true) !== 0;) {
    const type = view.getUint16(at, true)
    const count = view.getUint16(at + 2, true)
    if (type === FONT_RESOURCE) {
      for (let i = 0; i < count; i++) {
        offsets.push(view.getUint16(at + 8 + i * 12, true) * 2 ** shift)
      }
    }
    at += 8 + count * 12
  }
  return offsets
}

function readFont(view: DataView, start: number): BitmapFace | null {
  if (start + 118 > view.byteLength) return null
  const word = (at: number) => view.getUint16(start + at, true)
  const byte = (at: number) => view.getUint8(start + at)
  const version = word(0)
  if (version !== VERSION.two && version !== VERSION.three) return null
  if (word(66) & VECTOR_FONT) return null
  const pixHeight = word(88)
  const firstChar = byte(95)
  const lastChar = byte(96)
  if (pixHeight === 0 || lastChar < firstChar) return null
  const isLong = version === VERSION.three
  const entry = (char: number) => (isLong ? 148 + char * 6 : 118 + char * 4)
  const glyph = (char: number): GlyphBitmap => {
    const at = entry(char - firstChar)
    const bits = start + (isLong ? view.getUint32(start + at + 2, true) : word(at + 2))
    return readBits(view, bits, word(at), pixHeight, word(74))
  }
  // A table that is cut refuses the face here, rather than a letter later.
  glyph(lastChar)
  return {
    family: readName(view, start + view.getUint32(start + 105, true)),
    pixHeight,
    points: word(68),
    weight: word(83),
    italic: byte(80) !== 0,
    internalLeading: word(76),
    ascent: word(74),
    avgWidth: word(91),
    firstChar,
    lastChar,
    defaultChar: byte(97),
    glyph
  }
}

/** Eight columns of pixels lie together, one byte a row. */
function readBits(
  view: DataView,
  start: number,
  width: number,
  height: number,
  top: number
): GlyphBitmap {
  const data = new Uint8Array(width * height)
  for (let x = 0; x < width; x++) {
    const column = start + (x >> 3) * height
    for (let row = 0; row < height && column + row < view.byteLength; row++) {
      data[row * width + x] = (view.getUint8(column + row) >> (7 - (x & 7))) & 1
    }
  }
  return { width, height, left: 0, top, data }
}

function readName(view: DataView, start: number): string {
  let name = ""
  for (let at = start; at < view.byteLength && view.getUint8(at) !== 0; at++) {
    name += String.fromCharCode(view.getUint8(at))
  }
  return name
}
