/*
 * Turns glyphs from their compact form into the "glyf" and "loca" tables of TrueType. One reader
 * runs through the input and one writer through the output, glyph by glyph, so each branch must
 * consume exactly what belongs to its glyph or all later ones are misread. Points arrive as flags
 * with packed steps, are held as differences in x and y, and leave as TrueType flags and deltas.
 */
import { viewOf } from "../files/fontTables.ts"
import { EotDecodeError } from "./EotDecodeError.ts"
import { Reader } from "./Reader.ts"
import { TRIPLET_ENCODINGS } from "./tripletEncodings.ts"
import { Writer } from "./Writer.ts"

/** Instead of the number of contours: the glyph's bounds are given. */
const EXPLICIT_BOUNDS = 0x7fff
const COMPOSITE = -1

const COMPONENT = {
  argsAreWords: 0x0001,
  hasScale: 0x0008,
  moreComponents: 0x0020,
  hasXAndYScale: 0x0040,
  hasTwoByTwo: 0x0080,
  hasInstructions: 0x0100
} as const

const POINT = {
  onCurve: 0x01,
  xShort: 0x02,
  yShort: 0x04,
  xSameOrPositive: 0x10,
  ySameOrPositive: 0x20
} as const

const OFF_CURVE = 0x80
const ENCODING = 0x7f

type Bounds = readonly [xMin: number, yMin: number, xMax: number, yMax: number]

/** The glyphs as TrueType stores them, without the programs that fit them to pixels. */
export function rebuildGlyphs(
  ctfGlyphs: Uint8Array,
  glyphCount: number
): { readonly glyf: Uint8Array; readonly loca: Uint8Array } {
  const reader = new Reader(ctfGlyphs)
  // The output can outgrow the input: computed bounds add eight bytes, and an end point of one
  // byte becomes two.
  const writer = new Writer(ctfGlyphs.length * 3)
  const loca = new Uint8Array(4 * (glyphCount + 1))
  const places = viewOf(loca)
  for (let glyph = 0; glyph < glyphCount; glyph++) {
    // A glyph without contours writes nothing, so its place equals the next one, which is how
    // TrueType marks an empty glyph.
    places.setUint32(glyph * 4, writer.length)
    const contourCount = reader.int16()
    if (contourCount < 0) copyCompositeGlyph(reader, writer)
    else if (contourCount === EXPLICIT_BOUNDS) {
      const realCount = reader.int16()
      const bounds = [reader.int16(), reader.int16(), reader.int16(), reader.int16()] as const
      writeSimpleGlyph(reader, writer, realCount, bounds)
    } else if (contourCount > 0) writeSimpleGlyph(reader, writer, contourCount)
    writer.padTo4()
  }
  // One place more than there are glyphs, since the length of the last is found from where it
  // ends.
  places.setUint32(glyphCount * 4, writer.length)
  return { glyf: writer.bytes(), loca }
}

function copyCompositeGlyph(reader: Reader, writer: Writer): void {
  writer.int16(COMPOSITE)
  writer.copy(reader, 8)
  let flags: number
  do {
    flags = reader.uint16()
    // The bit is cleared because no instructions are written after the components. The variable
    // keeps it, as the check after the loop needs it.
    writer.uint16(flags & ~COMPONENT.hasInstructions)
    // Two bytes of glyph number, then two arguments of one or two bytes each.
    const glyphAndArguments = flags & COMPONENT.argsAreWords ? 6 : 4
    writer.copy(reader, glyphAndArguments + transformBytes(flags))
  } while (flags & COMPONENT.moreComponents)
  if (flags & COMPONENT.hasInstructions) skipHinting(reader)
}

/**
 * Two bytes for each number of the transformation: one scale, two scales or a matrix of four.
 */
function transformBytes(flags: number): number {
  if (flags & COMPONENT.hasScale) return 2
  if (flags & COMPONENT.hasXAndYScale) return 4
  return flags & COMPONENT.hasTwoByTwo ? 8 : 0
}

/** Two sizes. What they are the sizes of lies in other blocks. */
function skipHinting(reader: Reader): void {
  reader.uint255()
  reader.uint255()
}

function writeSimpleGlyph(
  reader: Reader,
  writer: Writer,
  contourCount: number,
  storedBounds?: Bounds
): void {
  const endPoints: number[] = []
  // The first is stored as it is, the others as steps from the one before: 3 and 4 give the end
  // points 3 and 7, hence eight points.
  for (let i = 0; i < contourCount; i++) endPoints.push((endPoints[i - 1] ?? 0) + reader.uint255())
  const flags = reader.take(endPoints.length > 0 ? endPoints.at(-1)! + 1 : 0)
  const dx = new Int32Array(flags.length)
  const dy = new Int32Array(flags.length)
  // All flags stand before the data of the first point, so they are taken as a whole and the data
  // is read in the same order.
  for (const [point, flag] of flags.entries()) readTriplet(reader, flag, dx, dy, point)
  // Nothing uses the sizes, but the next glyph starts behind them.
  skipHinting(reader)

  writer.int16(contourCount)
  for (const bound of storedBounds ?? boundsOf(dx, dy)) writer.int16(bound)
  for (const endPoint of endPoints) writer.uint16(endPoint)
  writer.uint16(0)
  for (const [point, flag] of flags.entries()) {
    // The stored bit means off the curve, TrueType's means on it, so it is turned round.
    writer.uint8(
      (flag & OFF_CURVE ? 0 : POINT.onCurve) |
        deltaFlags(dx[point]!, POINT.xShort, POINT.xSameOrPositive) |
        deltaFlags(dy[point]!, POINT.yShort, POINT.ySameOrPositive)
    )
  }
  writeDeltas(writer, dx)
  writeDeltas(writer, dy)
}

function readTriplet(
  reader: Reader,
  flag: number,
  dx: Int32Array,
  dy: Int32Array,
  point: number
): void {
  const encoding = TRIPLET_ENCODINGS[flag & ENCODING]
  if (!encoding) throw new EotDecodeError("Unknown point encoding.")
  let data = 0
  for (const byte of reader.take(encoding.bytes)) data = data * 256 + byte
  // The upper bits are x and the lower ones y. Flag 84 with the bytes 1 and 2 gives 258, so x is 1
  // + 1 and y is 1 + 2, both negative. Division is used because four bytes can exceed what bit
  // operations hold as a positive number.
  const x = encoding.xBase + Math.floor(data / 2 ** (8 * encoding.bytes - encoding.xBits))
  const y = encoding.yBase + (data % 2 ** encoding.yBits)
  dx[point] = encoding.isXPositive ? x : -x
  dy[point] = encoding.isYPositive ? y : -y
}

/** The points go from one to the next, the first from the origin. */
function boundsOf(dx: Int32Array, dy: Int32Array): Bounds {
  let [x, y] = [0, 0]
  let [xMin, yMin, xMax, yMax] = [Infinity, Infinity, -Infinity, -Infinity]
  for (let i = 0; i < dx.length; i++) {
    x += dx[i]!
    y += dy[i]!
    xMin = Math.min(xMin, x)
    yMin = Math.min(yMin, y)
    xMax = Math.max(xMax, x)
    yMax = Math.max(yMax, y)
  }
  // Without points the limits would still be infinite.
  return dx.length > 0 ? [xMin, yMin, xMax, yMax] : [0, 0, 0, 0]
}

function isShort(delta: number): boolean {
  return delta !== 0 && Math.abs(delta) < 256
}

/**
 * With the short bit the other bit is the sign; without it, it means that nothing moved. So 5 sets
 * both, -5 the short one, 0 the other, and 300 neither.
 */
function deltaFlags(delta: number, short: number, sameOrPositive: number): number {
  if (delta === 0) return sameOrPositive
  return isShort(delta) ? short | (delta > 0 ? sameOrPositive : 0) : 0
}

/**
 * Must choose sizes just as deltaFlags does, or a reader loses its place. A zero takes no byte.
 */
function writeDeltas(writer: Writer, deltas: Int32Array): void {
  for (const delta of deltas) {
    if (isShort(delta)) writer.uint8(Math.abs(delta))
    else if (delta !== 0) writer.int16(delta)
  }
}
