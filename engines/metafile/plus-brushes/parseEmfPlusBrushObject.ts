import { argbToCss } from "../colour/cssColors.ts"
import { IDENTITY, type Matrix, type Point } from "../geometry/Matrix.ts"
import { parsePlusPath } from "../plus/parsePlusPath.ts"
import type {
  BlendFactors,
  PlusBrush,
  PlusGradient,
  PlusGradientStop,
  PresetColors,
  WrapMode
} from "./PlusBrush.ts"

const BRUSH = { solid: 0, hatch: 1, texture: 2, pathGradient: 3, linearGradient: 4 } as const
const HAS = {
  path: 0x01,
  transform: 0x02,
  presetColors: 0x04,
  blendFactors: 0x08 | 0x10,
  focusScales: 0x40,
  gamma: 0x80
} as const
const MAX_GRADIENT_ELEMENTS = 65_536
const wrapModes: readonly WrapMode[] = [
  "tile",
  "tile-flip-x",
  "tile-flip-y",
  "tile-flip-xy",
  "clamp"
]

/** The brush object between two places, or null when it cannot be read. */
export function parseEmfPlusBrushObject(
  view: DataView,
  off: number,
  end: number
): PlusBrush | null {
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
    default:
      // A texture that cannot be shown is a mid grey.
      return { kind: "plus-brush", color: "rgba(128,128,128,1)" }
  }
}

function readLinear(view: DataView, data: number, end: number): PlusBrush | null {
  if (data + 40 > end) return null
  const flags = view.getUint32(data, true)
  const float = (offset: number) => view.getFloat32(data + offset, true)
  const startArgb = view.getUint32(data + 24, true)
  const endArgb = view.getUint32(data + 28, true)
  const { transform, preset, blend } = readOptional(view, data + 40, end, flags)
  const gradient: PlusGradient = {
    type: "linear",
    rect: { x: float(8), y: float(12), w: float(16), h: float(20) },
    stops: stopsOf(startArgb, endArgb, preset, blend),
    transform,
    wrapMode: wrapModes[view.getUint32(data + 4, true)] ?? "tile",
    ramp: { startArgb, endArgb, preset, blend, gammaCorrected: (flags & HAS.gamma) !== 0 }
  }
  return { kind: "plus-brush", color: argbToCss(startArgb), gradient }
}

function readPathGradient(view: DataView, data: number, end: number): PlusBrush | null {
  if (data + 24 > end) return null
  const flags = view.getUint32(data, true)
  const centerArgb = view.getUint32(data + 8, true)
  const center = { x: view.getFloat32(data + 12, true), y: view.getFloat32(data + 16, true) }
  const count = view.getUint32(data + 20, true)
  const behindColors = data + 24 + count * 4
  if (count > MAX_GRADIENT_ELEMENTS || behindColors + 4 > end) return null
  const boundaryArgb = Array.from({ length: count }, (_, index) =>
    view.getUint32(data + 24 + index * 4, true)
  )
  const boundary = readBoundary(view, behindColors, end, (flags & HAS.path) !== 0)
  if (!boundary || boundary.points.length < 3) return null
  const { transform, preset, blend, focusScales } = readOptional(view, boundary.next, end, flags)
  const outerArgb = boundaryArgb[0] ?? centerArgb
  const gradient: PlusGradient = {
    type: "radial",
    stops: stopsOf(outerArgb, centerArgb, preset, blend),
    transform,
    wrapMode: wrapModes[view.getUint32(data + 4, true)] ?? "clamp",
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
  const size = view.getUint32(at, true)
  const start = at + 4
  if (isPath) {
    const path = start + size <= end ? parsePlusPath(view, start, start + size) : null
    return path && { points: path.points, next: start + size }
  }
  if (start + size * 8 > end) return null
  const points = Array.from({ length: size }, (_, index) => ({
    x: view.getFloat32(start + index * 8, true),
    y: view.getFloat32(start + index * 8 + 4, true)
  }))
  return { points, next: start + size * 8 }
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
  let next = at
  let transform: Matrix | null = null
  let preset: PresetColors | null = null
  let blend: BlendFactors | null = null
  let focusScales: Point | null = null
  if (flags & HAS.transform && next + 24 <= end) {
    transform = readTransform(view, next)
    next += 24
  }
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
    focusScales = { x: view.getFloat32(next + 4, true), y: view.getFloat32(next + 8, true) }
  }
  return { transform, preset, blend, focusScales }
}

export function readTransform(view: DataView, at: number): Matrix {
  const float = (index: number) => view.getFloat32(at + index * 4, true)
  const matrix: Matrix = [float(0), float(1), float(2), float(3), float(4), float(5)]
  return matrix.every((value) => Number.isFinite(value)) ? matrix : IDENTITY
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
  blend: BlendFactors | null
): readonly PlusGradientStop[] {
  if (preset) return preset.positions.map((position, index) => stop(position, preset.argb[index]!))
  if (!blend) return [stop(0, startArgb), stop(1, endArgb)]
  return blend.positions.map((position, index) =>
    stop(position, lerpArgb(startArgb, endArgb, blend.factors[index]!))
  )
}

function stop(offset: number, argb: number): PlusGradientStop {
  return { offset, argb, color: argbToCss(argb) }
}

export function lerpArgb(from: number, to: number, t: number): number {
  const channel = (shift: number) => {
    const a = (from >>> shift) & 255
    return Math.round(a + (((to >>> shift) & 255) - a) * Math.min(1, Math.max(0, t)))
  }
  return ((channel(24) << 24) | (channel(16) << 16) | (channel(8) << 8) | channel(0)) >>> 0
}
