/*
 * Builds a glyph's outline at a given size without fitting it. Points are first gathered in font
 * units, with composite glyphs followed into their parts, and only the finished outline is scaled
 * to 64ths of a pixel. Parts may be placed against points gathered before them, so their order
 * matters.
 */
import type { TrueTypeFace } from "./files/parseTrueTypeFace.ts"
import type { GlyphPart } from "./files/readGlyph.ts"
import type { GlyphOutline } from "./GlyphOutline.ts"

interface Points {
  readonly xs: number[]
  readonly ys: number[]
  readonly onCurve: number[]
  readonly endPts: number[]
}

/** Glyphs made of glyphs nest this deep. */
export const DEEPEST_GLYPH = 8
/** No outline has more points; parts that name each other could make millions. */
export const MOST_POINTS = 20_000

/** The outline as the face draws it, not fitted to the pixels. */
export function scaleGlyph(
  face: TrueTypeFace,
  glyph: number,
  ppemX: number,
  ppem: number
): GlyphOutline {
  const { xs, ys, onCurve, endPts } = collectPoints(face, glyph, 0)
  // At 1000 units per em and 20 pixels per em, one unit becomes 1.28 64ths of a pixel.
  const kx = (ppemX * 64) / face.unitsPerEm
  const ky = (ppem * 64) / face.unitsPerEm
  const { advance, leftSideBearing } = face.hMetrics(glyph)
  // Moves the glyph so that its xMin lands on the left side bearing: with 50 and 80, every point
  // goes 30 units right.
  const left = leftSideBearing - (face.glyph(glyph)?.xMin ?? 0)
  return {
    xs: xs.map((x) => (x + left) * kx),
    ys: ys.map((y) => y * ky),
    onCurve,
    endPts,
    advance: advance * kx,
    linearAdvance: advance * kx
  }
}

function collectPoints(face: TrueTypeFace, index: number, depth: number): Points {
  // Too deep a glyph counts as empty, which also ends parts that contain themselves.
  const glyph = depth > DEEPEST_GLYPH ? null : face.glyph(index)
  const points: Points = { xs: [], ys: [], onCurve: [], endPts: [] }
  if (glyph?.kind === "simple") {
    return {
      xs: Array.from(glyph.xs),
      ys: Array.from(glyph.ys),
      onCurve: Array.from(glyph.onCurve),
      endPts: Array.from(glyph.endPts)
    }
  }
  for (const part of glyph?.parts ?? []) {
    const added = collectPoints(face, part.glyph, depth + 1)
    // The limit is tested before adding, and the first part that would pass it ends the list.
    if (points.xs.length + added.xs.length > MOST_POINTS) break
    addPart(points, added, part)
  }
  return points
}

function addPart(points: Points, added: Points, part: GlyphPart): void {
  const [a, b, c, d] = part.scale ?? [1, 0, 0, 1]
  const xs = added.xs.map((x, index) => a * x + c * added.ys[index]!)
  const ys = added.ys.map((y, index) => b * added.xs[index]! + d * y)
  const byPoints = part.placedBy === "points"
  // Here the arguments are point numbers, one in the outline so far and one in the part after its
  // transform. The part moves until both meet: 100 and 30 give 70. A missing point counts as 0.
  const dx = byPoints ? (points.xs[part.arg1] ?? 0) - (xs[part.arg2] ?? 0) : part.arg1
  const dy = byPoints ? (points.ys[part.arg1] ?? 0) - (ys[part.arg2] ?? 0) : part.arg2
  const isScaled = part.scalesOffset && !byPoints
  // The offset grows with the part: with a = 2 and b = 0, an offset of 10 becomes 20.
  const moveX = isScaled ? dx * Math.hypot(a, b) : dx
  const moveY = isScaled ? dy * Math.hypot(c, d) : dy
  // Taken before the points are added, since the part's contour ends count from its own first
  // point: end 3 after 10 points becomes 13.
  const first = points.xs.length
  for (const [index, x] of xs.entries()) {
    points.xs.push(x + moveX)
    points.ys.push(ys[index]! + moveY)
    points.onCurve.push(added.onCurve[index]!)
  }
  for (const end of added.endPts) points.endPts.push(first + end)
}
