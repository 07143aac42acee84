/*
 * Builds the zone of a glyph, scales it and runs the glyph's program on it. A simple glyph goes
 * straight from font units to scaled places. A composite loads its parts recursively through
 * joinParts, which gathers their fitted points into one zone, and then runs its own program over
 * the whole. All levels work on the same size object, so gs is read from it right after the
 * glyph's own program.
 */
import type { GlyphPart } from "../files/readGlyph.ts"
import { DEEPEST_GLYPH, MOST_POINTS } from "../scaleGlyph.ts"
import { mulFix } from "./fixedPoint.ts"
import type { GraphicsState } from "./GraphicsState.ts"
import type { HintedSize } from "./HintedSize.ts"
import { TAG, Zone } from "./Zone.ts"

/** A fitted glyph. Its zone ends with four points that stand for its edges. */
interface LoadedGlyph {
  readonly zone: Zone
  /** In font units. */
  readonly advance: number
  /** As its own program left it. */
  readonly gs: GraphicsState
}

const EDGES = 4

/** Scales a glyph, with the glyphs that it is made of, and runs their programs. */
export function loadGlyph(size: HintedSize, index: number, depth = 0): LoadedGlyph {
  const { face } = size
  // Past the depth limit a glyph counts as empty, which ends the recursion for parts that contain
  // each other. Its zone then holds just the edges.
  const glyph = depth > DEEPEST_GLYPH ? null : face.glyph(index)
  const { advance, leftSideBearing } = face.hMetrics(index)
  // The left edge is where the pen stands: with xMin 20 and a bearing of 5 it lies at 15, and an
  // advance of 150 puts the right edge at 165.
  const left = (glyph?.xMin ?? 0) - leftSideBearing
  const edges = {
    xs: [left, left + advance, 0, 0],
    ys: [0, 0, face.hheaAscender, face.hheaDescender]
  }
  if (glyph?.kind === "composite") {
    const { zone, metricsOf } = joinParts(size, glyph.parts, depth)
    const first = zone.n - EDGES
    for (let i = 0; i < EDGES; i++) {
      // Edges taken over from a part are already scaled and fitted, so only the glyph's own need
      // the scale.
      zone.orgX[first + i] = metricsOf?.orgX[i] ?? mulFix(edges.xs[i]!, size.xScale)
      zone.orgY[first + i] = metricsOf?.orgY[i] ?? mulFix(edges.ys[i]!, size.yScale)
    }
    zone.curX.set(zone.orgX.subarray(first), first)
    zone.curY.set(zone.orgY.subarray(first), first)
    // The places of the fitted parts are the units of this glyph.
    zone.orusX.set(zone.curX)
    zone.orusY.set(zone.curY)
    // joinParts fills only the current places, so the others are copied from them. This comes
    // before roundEdges, so that the original edges stay unrounded.
    zone.orgX.set(zone.curX)
    zone.orgY.set(zone.curY)
    roundEdges(zone)
    size.runGlyphProgram(zone, glyph.instructions, true)
    return { zone, advance, gs: size.gs }
  }
  const count = glyph?.xs.length ?? 0
  const zone = new Zone(count + EDGES)
  if (glyph) {
    zone.orusX.set(glyph.xs)
    zone.orusY.set(glyph.ys)
    zone.tags.set(glyph.onCurve)
    zone.endPts = Array.from(glyph.endPts)
  }
  zone.orusX.set(edges.xs, count)
  zone.orusY.set(edges.ys, count)
  for (let i = 0; i < zone.n; i++) {
    zone.orgX[i] = mulFix(zone.orusX[i]!, size.xScale)
    zone.orgY[i] = mulFix(zone.orusY[i]!, size.yScale)
  }
  zone.curX.set(zone.orgX)
  zone.curY.set(zone.orgY)
  roundEdges(zone)
  size.runGlyphProgram(zone, glyph?.instructions ?? new Uint8Array(), false)
  return { zone, advance, gs: size.gs }
}

/** Programs start from edges that lie between pixels. */
function roundEdges(zone: Zone): void {
  for (let i = zone.n - EDGES; i < zone.n; i++) {
    // Goes to the nearest whole pixel: 150 + 32 = 182, and clearing the low six bits leaves 128.
    zone.curX[i] = (zone.curX[i]! + 32) & ~63
    zone.curY[i] = (zone.curY[i]! + 32) & ~63
  }
}

/**
 * Edge points of the part that gives the metrics. Despite the field names, joinParts fills them
 * from the part's current places.
 */
interface Edges {
  readonly orgX: Int32Array
  readonly orgY: Int32Array
}

function joinParts(
  size: HintedSize,
  parts: readonly GlyphPart[],
  depth: number
): { readonly zone: Zone; readonly metricsOf: Edges | null } {
  const xs: number[] = []
  const ys: number[] = []
  const tags: number[] = []
  const endPts: number[] = []
  let metricsOf: Edges | null = null
  for (const part of parts) {
    const { zone } = loadGlyph(size, part.glyph, depth + 1)
    const count = zone.n - EDGES
    const first = xs.length
    // A part that would exceed the limit is dropped with those after it; the earlier ones stay.
    if (first + count > MOST_POINTS) break
    const [a, b, c, d] = part.scale ?? [1, 0, 0, 1]
    for (let i = 0; i < count; i++) {
      const x = zone.curX[i]!
      const y = zone.curY[i]!
      // The matrix mixes both axes: [0, 1, -1, 0] takes (10, 0) to (0, 10).
      xs.push(part.scale ? Math.round(a * x + c * y) : x)
      ys.push(part.scale ? Math.round(b * x + d * y) : y)
      // Touched bits are dropped, or the composite's program would treat points as placed that
      // only a part's program had moved.
      tags.push(zone.tags[i]! & TAG.onCurve)
    }
    // Needs this part's points in the lists already, but not yet moved, because it may match one
    // of them to an earlier point.
    const move = partOffset(size, part, xs, ys, first)
    for (let i = first; i < xs.length; i++) {
      xs[i]! += move.x
      ys[i]! += move.y
    }
    for (const end of zone.endPts) endPts.push(first + end)
    if (part.givesMetrics) {
      // A later part with the flag replaces an earlier one. The offset of the part is not added to
      // these edges.
      metricsOf = { orgX: zone.curX.slice(count), orgY: zone.curY.slice(count) }
    }
  }
  const zone = new Zone(xs.length + EDGES)
  zone.curX.set(xs)
  zone.curY.set(ys)
  zone.tags.set(tags)
  zone.endPts = endPts
  return { zone, metricsOf }
}

function partOffset(
  size: HintedSize,
  part: GlyphPart,
  xs: readonly number[],
  ys: readonly number[],
  first: number
): { readonly x: number; readonly y: number } {
  const { arg1, arg2, scale } = part
  if (part.placedBy === "points") {
    const own = first + arg2
    // arg1 counts through the joined points and arg2 from the start of this part. If arg1 is not
    // from an earlier part, or arg2 runs past the end, the part stays in place.
    if (arg1 >= first || own >= xs.length) return { x: 0, y: 0 }
    return { x: xs[arg1]! - xs[own]!, y: ys[arg1]! - ys[own]! }
  }
  const [a, b, c, d] = scale && part.scalesOffset ? scale : [1, 0, 0, 1]
  // A scaled offset grows by the length of the matrix row: with [2, 0, 0, 2] an offset of 10 units
  // counts as 20.
  const x = mulFix(arg1 * Math.hypot(a, b), size.xScale)
  const y = mulFix(arg2 * Math.hypot(c, d), size.yScale)
  if (!part.roundsOffset) return { x, y }
  // Under ctCompat only y goes to the grid, so x keeps its fraction of a pixel.
  return { x: size.ctCompat ? x : (x + 32) & ~63, y: (y + 32) & ~63 }
}
