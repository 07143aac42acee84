/** A glyph as its file has it, in font units. */
export type GlyphRecord = SimpleGlyph | CompositeGlyph

interface SimpleGlyph {
  readonly kind: "simple"
  readonly xMin: number
  readonly yMax: number
  /**
   * Absolute places, already summed from the differences that the file stores.
   */
  readonly xs: Int32Array
  readonly ys: Int32Array
  /** 1 for a point on the curve, 0 for one that only bends it. */
  readonly onCurve: Uint8Array
  /** The last point of each contour. */
  readonly endPts: Uint16Array
  readonly instructions: Uint8Array
}

interface CompositeGlyph {
  readonly kind: "composite"
  readonly xMin: number
  readonly yMax: number
  readonly parts: readonly GlyphPart[]
  readonly instructions: Uint8Array
}

export interface GlyphPart {
  readonly glyph: number
  /** A distance, or two points that come to lie on each other. */
  readonly placedBy: "offset" | "points"
  /**
   * Signed when it is a distance, unsigned when it is the number of a point.
   */
  readonly arg1: number
  readonly arg2: number
  /** Columns of the part's own matrix: x' = a x + c y, y' = b x + d y. */
  readonly scale: readonly [a: number, b: number, c: number, d: number] | null
  readonly scalesOffset: boolean
  readonly roundsOffset: boolean
  readonly givesMetrics: boolean
}

const POINT = { onCurve: 1, xShort: 2, yShort: 4, repeat: 8, xSame: 16, ySame: 32 } as const
const PART = {
  words: 1,
  offset: 2,
  round: 4,
  scale: 8,
  more: 0x20,
  twoScales: 0x40,
  matrix: 0x80,
  instructions: 0x100,
  metrics: 0x200,
  scaledOffset: 0x800
} as const

/** Reads the glyph that lies between two places; null for an empty or a damaged one. */
export function readGlyph(view: DataView, start: number, end: number): GlyphRecord | null {
  // The contour count and the box take ten bytes. An empty glyph, whose start is its end, also
  // leaves here.
  if (end - start < 10 || end > view.byteLength) return null
  try {
    // A view of the glyph alone, so that a damaged one cannot read its neighbours.
    const glyph = new DataView(view.buffer, view.byteOffset + start, end - start)
    // A negative contour count marks a glyph made of other glyphs.
    return glyph.getInt16(0) >= 0 ? readSimple(glyph) : readComposite(glyph)
  } catch (error) {
    // DataView throws this for a read past the glyph's end, so the readers below need no length
    // checks of their own.
    if (error instanceof RangeError) return null
    throw error
  }
}

function readSimple(view: DataView): SimpleGlyph | null {
  const contours = view.getInt16(0)
  const endPts = Uint16Array.from({ length: contours }, (_, i) => view.getUint16(10 + i * 2))
  // The last end point gives the number of points, so a falling one would make the contours
  // contradict that count.
  if (endPts.some((end, index) => index > 0 && end < endPts[index - 1]!)) return null
  // Ends of 3 and 7 make 8 points, as points count from 0.
  const count = contours === 0 ? 0 : endPts[contours - 1]! + 1
  const codeLength = contours === 0 ? 0 : view.getUint16(10 + contours * 2)
  // Ten bytes of header, two for each contour and two for the code's length: with two contours the
  // code starts at byte 16.
  const code = 12 + contours * 2
  const flags = new Uint8Array(count)
  let at = code + codeLength
  // The inner loop moves `i`, at least by one each time. A repeated flag is followed by the number
  // of further points that share it: at point 2, a repeat of 3 fills points 2 to 5. A run that is
  // too long stops at the last point.
  for (let i = 0; i < count;) {
    const flag = view.getUint8(at++)
    const last = flag & POINT.repeat ? i + view.getUint8(at++) : i
    while (i <= last && i < count) flags[i++] = flag
  }
  // Both axes take their bytes through the shared `at`, which the flags have left at the first x.
  const readAxis = (short: number, same: number) => {
    const values = new Int32Array(count)
    let value = 0
    for (let i = 0; i < count; i++) {
      const flag = flags[i]!
      // The `same` bit has two meanings. With a one-byte step it is the sign, set for plus;
      // otherwise, when set, the point stays where the last one was and takes no bytes. From 50, a
      // short step of 10 without the bit leads to 40.
      if (flag & short) value += flag & same ? view.getUint8(at++) : -view.getUint8(at++)
      else if (!(flag & same)) {
        value += view.getInt16(at)
        at += 2
      }
      values[i] = value
    }
    return values
  }
  // x must come before y, because the y values start where the x values end.
  const xs = readAxis(POINT.xShort, POINT.xSame)
  const ys = readAxis(POINT.yShort, POINT.ySame)
  return {
    kind: "simple",
    xMin: view.getInt16(2),
    yMax: view.getInt16(8),
    xs,
    ys,
    onCurve: flags.map((flag) => flag & POINT.onCurve),
    endPts,
    instructions: bytesOf(view, code, codeLength)
  }
}

function readComposite(view: DataView): CompositeGlyph {
  const parts: GlyphPart[] = []
  let at = 10
  // Declared outside the loop because its condition, and the check for instructions after it, need
  // the flags of the last part.
  let flags: number
  do {
    flags = view.getUint16(at)
    const glyph = view.getUint16(at + 2)
    const isOffset = (flags & PART.offset) !== 0
    at += 4
    const readArgument = () => {
      const isWord = (flags & PART.words) !== 0
      const place = at
      at += isWord ? 2 : 1
      // The same byte 0xFF is -1 as a distance and 255 as a point.
      if (isOffset) return isWord ? view.getInt16(place) : view.getInt8(place)
      return isWord ? view.getUint16(place) : view.getUint8(place)
    }
    const arg1 = readArgument()
    const arg2 = readArgument()
    const readScale = () => {
      at += 2
      // Two bits before the binary point and 14 after it: 24576 is 1.5.
      return view.getInt16(at - 2) / 16384
    }
    let scale: GlyphPart["scale"] = null
    if (flags & PART.scale) {
      const both = readScale()
      scale = [both, 0, 0, both]
    } else if (flags & PART.twoScales) {
      scale = [readScale(), 0, 0, readScale()]
    } else if (flags & PART.matrix) {
      // Elements are evaluated from left to right, which is the order a, b, c, d of the file.
      scale = [readScale(), readScale(), readScale(), readScale()]
    }
    parts.push({
      glyph,
      placedBy: isOffset ? "offset" : "points",
      arg1,
      arg2,
      scale,
      scalesOffset: (flags & PART.scaledOffset) !== 0,
      roundsOffset: (flags & PART.round) !== 0,
      givesMetrics: (flags & PART.metrics) !== 0
    })
  } while (flags & PART.more)
  const codeLength = flags & PART.instructions ? view.getUint16(at) : 0
  return {
    kind: "composite",
    xMin: view.getInt16(2),
    yMax: view.getInt16(8),
    parts,
    instructions: bytesOf(view, at + 2, codeLength)
  }
}

function bytesOf(view: DataView, at: number, length: number): Uint8Array {
  // Without code the place may lie past the end of the buffer, where even an empty window would
  // throw and cost the whole glyph.
  return length === 0 ? new Uint8Array() : new Uint8Array(view.buffer, view.byteOffset + at, length)
}
