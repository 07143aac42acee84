/*
 * Turns the bytes of a brush object into a brush that the painting code can use, whichever of the
 * five kinds it is. The type word picks the reader, and each reader checks the length of its fixed
 * part before it reads. Both gradients then share the reading of optional parts, which lie one
 * behind the other, and the making of colour stops. A gradient keeps its raw colours and blends
 * beside the stops, so that a painter can work out colours by itself.
 */
import { argbToCss } from "../colour/cssColors.ts"
import { flattenSegments } from "../geometry/flattenSegments.ts"
import type { Matrix, Point } from "../geometry/Matrix.ts"
import { PathBuilder } from "../geometry/PathBuilder.ts"
import type {
  BlendFactors,
  PlusBrush,
  PlusGradient,
  PlusGradientStop,
  PresetColors
} from "../plus-objects/PlusBrush.ts"
import type { PlusPath } from "../plus-objects/PlusPath.ts"
import { parsePlusPath } from "../plus/parsePlusPath.ts"
import { replayEmfPlusPath } from "../plus/replayEmfPlusPath.ts"
import { parseTextureBrush, type TextureFileReader } from "./parseTextureBrush.ts"
import { mixColors, straightArgb } from "./rampColors.ts"
import { readTransform, readWrapMode } from "./readBrushData.ts"

const BRUSH = { solid: 0, hatch: 1, texture: 2, pathGradient: 3, linearGradient: 4 } as const
/**
 * Bits of the flags word. Either of the two blend bits announces factors, so they are tested
 * together as 0x18.
 */
const HAS = {
  path: 0x01,
  transform: 0x02,
  presetColors: 0x04,
  blendFactors: 0x08 | 0x10,
  focusScales: 0x40,
  gamma: 0x80
} as const
const CURVE = 3
const MAX_GRADIENT_ELEMENTS = 65_536

/** The brush object between two places, or null when it cannot be read. */
export function parseEmfPlusBrushObject(
  view: DataView,
  off: number,
  end: number,
  readTextureFile?: TextureFileReader
): PlusBrush | null {
  // Twelve bytes reach just past the first word of the data, which is all that a solid brush
  // reads.
  if (off + 12 > end) return null
  const data = off + 8
  switch (view.getUint32(off + 4, true)) {
    case BRUSH.solid:
      return { kind: "plus-brush", color: argbToCss(view.getUint32(data, true)) }
    case BRUSH.hatch: {
      if (data + 12 > end) return null
      const fore = view.getUint32(data + 4, true)
      const back = view.getUint32(data + 8, true)
      const hatch = { style: view.getUint32(data, true), fore, back }
      return { kind: "plus-brush", color: argbToCss(fore), hatch }
    }
    case BRUSH.linearGradient:
      return readLinear(view, data, end)
    case BRUSH.pathGradient:
      return readPathGradient(view, data, end)
    case BRUSH.texture:
      return parseTextureBrush(view, data, end, readTextureFile)
    default:
      return null
  }
}

function readLinear(view: DataView, data: number, end: number): PlusBrush | null {
  // The fixed part has the flags at 0, the wrap mode at 4, the rectangle at 8 to 23 and the two
  // colours at 24 and 28. The bytes from 32 to 39 are passed over, and the optional parts begin at
  // 40.
  if (data + 40 > end) return null
  const flags = view.getUint32(data, true)
  const float = (offset: number) => view.getFloat32(data + offset, true)
  const startArgb = view.getUint32(data + 24, true)
  const endArgb = view.getUint32(data + 28, true)
  const { transform, preset, blend } = readOptional(view, data + 40, end, flags)
  const gammaCorrected = (flags & HAS.gamma) !== 0
  const gradient: PlusGradient = {
    type: "linear",
    rect: { x: float(8), y: float(12), w: float(16), h: float(20) },
    stops: stopsOf(startArgb, endArgb, preset, blend, gammaCorrected),
    transform,
    wrapMode: readWrapMode(view, data + 4),
    ramp: { startArgb, endArgb, preset, blend, gammaCorrected }
  }
  return { kind: "plus-brush", color: argbToCss(startArgb), gradient }
}

function readPathGradient(view: DataView, data: number, end: number): PlusBrush | null {
  if (data + 24 > end) return null
  const flags = view.getUint32(data, true)
  const centerArgb = view.getUint32(data + 8, true)
  const center = { x: view.getFloat32(data + 12, true), y: view.getFloat32(data + 16, true) }
  const count = view.getUint32(data + 20, true)
  // The count comes from the file, so it is checked before an array of that length is made. With
  // three colours the boundary begins at data + 36, and the four further bytes asked for are the
  // size word that readBoundary reads without a check of its own.
  const behindColors = data + 24 + count * 4
  if (count > MAX_GRADIENT_ELEMENTS || behindColors + 4 > end) return null
  const boundaryArgb = Array.from({ length: count }, (_, index) =>
    view.getUint32(data + 24 + index * 4, true)
  )
  const boundary = readBoundary(view, behindColors, end, (flags & HAS.path) !== 0)
  // Fewer than three points enclose no area.
  if (!boundary || boundary.points.length < 3) return null
  const { transform, preset, blend, focusScales } = readOptional(view, boundary.next, end, flags)
  // The stops know one outer colour only, the first of the boundary, or the centre's if there is
  // none. They run from the boundary at 0 to the centre at 1, while the shape keeps the colours of
  // all the points.
  const outerArgb = boundaryArgb[0] ?? centerArgb
  const gradient: PlusGradient = {
    type: "radial",
    stops: stopsOf(outerArgb, centerArgb, preset, blend),
    transform,
    wrapMode: readWrapMode(view, data + 4),
    shape: {
      boundary: boundary.points,
      center,
      centerArgb,
      boundaryArgb,
      preset,
      blend,
      transform,
      ...(focusScales && { focusScales })
    }
  }
  return { kind: "plus-brush", color: argbToCss(centerArgb), gradient }
}

/** The points around a path gradient, with the place behind them. */
function readBoundary(
  view: DataView,
  at: number,
  end: number,
  isPath: boolean
): { readonly points: readonly Point[]; readonly next: number } | null {
  // This word means bytes for a path but points for a plain list, where each point takes eight
  // bytes.
  const size = view.getUint32(at, true)
  const start = at + 4
  if (isPath) {
    const path = start + size <= end ? parsePlusPath(view, start, start + size) : null
    return path && { points: outline(path), next: start + size }
  }
  if (start + size * 8 > end) return null
  const points = Array.from({ length: size }, (_, index) => ({
    x: view.getFloat32(start + index * 8, true),
    y: view.getFloat32(start + index * 8 + 4, true)
  }))
  return { points, next: start + size * 8 }
}

/** The corners of a path whose curves are made of straight pieces. */
function outline(path: PlusPath): readonly Point[] {
  // The low four bits of a type hold the kind of point. Without curves the points are the corners
  // already.
  if (!path.types.some((type) => (type & 0x0f) === CURVE)) return path.points
  const builder = new PathBuilder()
  replayEmfPlusPath(builder, path)
  // The tolerance grows with the largest coordinate: 8192 allows 2 units, 1024 a quarter. Where
  // all coordinates are 0 it would be 0, so 1 takes its place.
  const extent = Math.max(...path.points.map(({ x, y }) => Math.max(Math.abs(x), Math.abs(y))))
  return flattenSegments(builder.segs, extent / 4096 || 1).flatMap(({ pts }) =>
    Array.from({ length: pts.length / 2 }, (_, i) => ({ x: pts[i * 2]!, y: pts[i * 2 + 1]! }))
  )
}

interface OptionalGradientData {
  readonly transform: Matrix | null
  readonly preset: PresetColors | null
  readonly blend: BlendFactors | null
  readonly focusScales: Point | null
}

/** What the flags announce behind the fixed part. */
function readOptional(
  view: DataView,
  at: number,
  end: number,
  flags: number
): OptionalGradientData {
  // Each part begins where the one before it stopped, so the order of these reads is that of the
  // data.
  let next = at
  let transform: Matrix | null = null
  let preset: PresetColors | null = null
  let blend: BlendFactors | null = null
  let focusScales: Point | null = null
  if (flags & HAS.transform && next + 24 <= end) {
    transform = readTransform(view, next)
    next += 24
  }
  // Preset colours win over blend factors when both are announced. If the arrays can't be read,
  // their length is unknown, so the place jumps to the end and no focus scales are read from a
  // wrong spot.
  if (flags & HAS.presetColors) {
    const read = readArrays(view, next, end, true)
    preset = read && { positions: read.positions, argb: read.values }
    next = read?.next ?? end
  } else if (flags & HAS.blendFactors) {
    const read = readArrays(view, next, end, false)
    blend = read && { positions: read.positions, factors: read.values }
    next = read?.next ?? end
  }
  if (flags & HAS.focusScales && next + 12 <= end) {
    // The first four bytes of this part are skipped; the two scales follow them.
    focusScales = { x: view.getFloat32(next + 4, true), y: view.getFloat32(next + 8, true) }
  }
  return { transform, preset, blend, focusScales }
}

/** A count, as many positions, and as many colours or factors. */
function readArrays(
  view: DataView,
  at: number,
  end: number,
  areColors: boolean
): {
  readonly positions: readonly number[]
  readonly values: readonly number[]
  readonly next: number
} | null {
  if (at + 4 > end) return null
  const count = view.getUint32(at, true)
  // Positions and values take four bytes each. For a count of 2 the positions lie at 4 and 8, the
  // values at 12 and 16, and the next part begins at 20, all counted from the start.
  const next = at + 4 + count * 8
  if (count === 0 || count > MAX_GRADIENT_ELEMENTS || next > end) return null
  const values = at + 4 + count * 4
  return {
    positions: Array.from({ length: count }, (_, index) =>
      view.getFloat32(at + 4 + index * 4, true)
    ),
    values: Array.from({ length: count }, (_, index) =>
      areColors
        ? view.getUint32(values + index * 4, true)
        : view.getFloat32(values + index * 4, true)
    ),
    next
  }
}

/** The colours along the axis, from the start to the end. */
function stopsOf(
  startArgb: number,
  endArgb: number,
  preset: PresetColors | null,
  blend: BlendFactors | null,
  gammaCorrected = false
): readonly PlusGradientStop[] {
  // Preset colours replace both end colours altogether.
  if (preset) return preset.positions.map((position, index) => stop(position, preset.argb[index]!))
  if (!blend) return [stop(0, startArgb), stop(1, endArgb)]
  return blend.positions.map((position, index) =>
    stop(
      position,
      straightArgb(mixColors(startArgb, endArgb, blend.factors[index]!, gammaCorrected))
    )
  )
}

function stop(offset: number, argb: number): PlusGradientStop {
  return { offset, argb, color: argbToCss(argb) }
}
