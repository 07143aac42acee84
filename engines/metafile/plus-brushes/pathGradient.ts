import { writeArgb } from "../colour/writeRgb.ts"
import { mapPoint, type Matrix, type Point } from "../geometry/Matrix.ts"
import { down32 } from "../geometry/singlePrecision.ts"
import type { PathGradientShape } from "../plus-objects/PlusBrush.ts"
import type { PlusRect } from "../plus/plusMatrices.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import type { BrushSampler } from "./BrushSampler.ts"
import {
  lerpArgb,
  mixColors,
  piecewise,
  presetsAt,
  straightArgb,
  type PremultipliedColor
} from "./rampColors.ts"

/** More steps than there are colours between any two. */
const MOST_STEPS = 4096
/** Edge pixels that a shape covers in part may have their middle outside the boundary. */
const MARGIN = 1
/** What an edge costs by itself, and in the search of a copy, in pixels. */
const EDGE_COST = 16
const SEARCH_COST = 3

/** A path gradient where it lies among the pixels to be written. */
interface PreparedGradient {
  readonly center: Point
  /** Relative to the centre. */
  readonly vertices: readonly Point[]
  /** Of each vertex, with that of the centre, when the vertices differ. */
  readonly vertexColors: readonly PremultipliedColor[] | null
  readonly centerColor: PremultipliedColor
  /** Straight RGBA for each step from the centre to the boundary. */
  readonly steps: Uint8Array
  readonly focus: Point
}

/**
 * A path gradient is a stack of copies of its boundary, scaled about its centre, each a step further in
 * colour. So a pixel's colour says how far it lies on the way from the centre to the boundary. `toPixels`
 * maps brush units; `offset` is where in a pixel its colour is taken. What lies outside the boundary is
 * left as it is.
 */
export function pathGradientSampler(
  shape: PathGradientShape,
  toPixels: Matrix,
  offset: number,
  budget: ConversionBudget
): BrushSampler {
  const gradient = prepare(shape, toPixels)
  return (x0, y0, w, h, out) => {
    const ways = new Float32Array(w * h).fill(Infinity)
    const { center, vertices } = gradient
    const left = x0 + offset - center.x
    const top = y0 + offset - center.y
    for (const [index, a] of vertices.entries()) {
      const next = (index + 1) % vertices.length
      const b = vertices[next]!
      const visited = eachInWedge(a, b, left, top, w, h, (pixel, toA, toB) => {
        const way = toA + toB
        // Where copies of the boundary lie on each other, the innermost is on top.
        if (!(way < ways[pixel]!)) return
        ways[pixel] = way
        if (gradient.vertexColors) {
          writeMixed(gradient, index, next, toA, toB, out, pixel * 4)
          return
        }
        const x = left + (pixel % w)
        const y = top + Math.floor(pixel / w)
        writeStep(gradient.steps, wayBehindFocus(gradient, way, x, y, budget), out, pixel * 4)
      })
      if (!budget.takePixels(visited)) return
    }
  }
}

function prepare(shape: PathGradientShape, toPixels: Matrix): PreparedGradient {
  const wanted = pathGradientQuantum(shape.boundary, toPixels)
  const quantum = Math.min(MOST_STEPS, Math.max(1, wanted))
  const center = mapPoint(toPixels, shape.center.x, shape.center.y)
  const steps = new Uint8Array((quantum + 1) * 4)
  for (let step = 0; step <= quantum; step++) {
    writeArgb(steps, step * 4, pathGradientStepColor(shape, quantum - step, quantum))
  }
  const { boundary, boundaryArgb, centerArgb, preset, blend } = shape
  const isShaded =
    !preset &&
    !blend &&
    boundaryArgb.length >= boundary.length &&
    boundaryArgb.some((argb) => argb !== boundaryArgb[0])
  return {
    center,
    vertices: boundary.map(({ x, y }) => {
      const point = mapPoint(toPixels, x, y)
      return { x: point.x - center.x, y: point.y - center.y }
    }),
    vertexColors: isShaded ? boundaryArgb.map((argb) => mixColors(argb, argb, 0, false)) : null,
    centerColor: mixColors(centerArgb, centerArgb, 0, false),
    steps,
    focus: shape.focusScales ?? { x: 0, y: 0 }
  }
}

/**
 * Visits the pixels between the centre and one edge of the boundary, from (left, top) on. A place is
 * `toA` times the way to the one end of the edge and `toB` times that to the other. Answers what it cost.
 */
function eachInWedge(
  a: Point,
  b: Point,
  left: number,
  top: number,
  w: number,
  h: number,
  visit: (pixel: number, toA: number, toB: number) => void
): number {
  const det = a.x * b.y - a.y * b.x
  if (det === 0 || !Number.isFinite(det)) return EDGE_COST
  const most = 1 + (MARGIN * Math.hypot(b.x - a.x, b.y - a.y)) / Math.abs(det)
  const [ax, ay, bx, by] = [b.y / det, -b.x / det, -a.y / det, a.x / det]
  const ys = [0, a.y * most, b.y * most]
  const firstRow = Math.max(0, Math.ceil(Math.min(...ys) - top))
  const lastRow = Math.min(h - 1, Math.floor(Math.max(...ys) - top))
  let visited = EDGE_COST
  for (let row = firstRow; row <= lastRow; row++) {
    const y = top + row
    // Each condition is a line, and the pixels of the row between them are those of the wedge.
    let from = 0
    let to = w - 1
    const keep = (slope: number, atLeft: number) => {
      if (slope > 0) from = Math.max(from, Math.ceil(-atLeft / slope - 1e-9))
      else if (slope < 0) to = Math.min(to, Math.floor(-atLeft / slope + 1e-9))
      else if (atLeft < 0) to = -1
    }
    const startA = ax * left + ay * y
    const startB = bx * left + by * y
    keep(ax, startA)
    keep(bx, startB)
    keep(-ax - bx, most - startA - startB)
    for (let x = from; x <= to; x++) visit(row * w + x, startA + ax * x, startB + bx * x)
    visited += Math.max(1, to - from + 1)
  }
  return visited
}

function writeStep(
  steps: Uint8Array,
  way: number,
  out: Uint8Array | Uint8ClampedArray,
  o: number
): void {
  const quantum = steps.length / 4 - 1
  const step = Math.min(quantum, Math.floor(quantum * way + 0.5)) * 4
  for (let channel = 0; channel < 4; channel++) out[o + channel] = steps[step + channel]!
}

/** Each vertex has a colour of its own, and the edge between two mixes theirs. */
function writeMixed(
  { vertexColors, centerColor }: PreparedGradient,
  a: number,
  b: number,
  toA: number,
  toB: number,
  out: Uint8Array | Uint8ClampedArray,
  o: number
): void {
  const whole = Math.max(1, toA + toB)
  const mix = (channel: 0 | 1 | 2 | 3) => {
    const center = centerColor[channel]
    const ofA = (vertexColors![a]![channel] - center) * toA
    const ofB = (vertexColors![b]![channel] - center) * toB
    return center + (ofA + ofB) / whole
  }
  writeArgb(out, o, straightArgb([mix(0), mix(1), mix(2), mix(3)]))
}

/** The way to the boundary from the copy of it that the centre's colour fills. */
function wayBehindFocus(
  { focus, vertices, steps }: PreparedGradient,
  way: number,
  x: number,
  y: number,
  budget: ConversionBudget
): number {
  if (focus.x === focus.y) {
    return focus.x < 1 ? Math.max(0, (way - focus.x) / (1 - focus.x)) : 0
  }
  // The copies have other proportions than the boundary, so the smallest one around the pixel is sought.
  if (!budget.takePixels(vertices.length * SEARCH_COST)) return way
  let from = 0
  let to = steps.length / 4 - 1
  while (from < to) {
    const middle = (from + to) >> 1
    const along = middle / (steps.length / 4 - 1)
    const scaleX = focus.x + (1 - focus.x) * along
    const scaleY = focus.y + (1 - focus.y) * along
    if (insideCopy(vertices, scaleX, scaleY, x, y)) to = middle
    else from = middle + 1
  }
  return from / (steps.length / 4 - 1)
}

/** Whether a place relative to the centre lies between the outermost edges of a scaled copy. */
function insideCopy(
  vertices: readonly Point[],
  scaleX: number,
  scaleY: number,
  x: number,
  y: number
): boolean {
  let left = Infinity
  let right = -Infinity
  let a = vertices.at(-1)!
  for (const b of vertices) {
    const ay = a.y * scaleY
    const by = b.y * scaleY
    if (ay <= y !== by <= y) {
      const crossing = (a.x + ((b.x - a.x) * (y - ay)) / (by - ay)) * scaleX
      left = Math.min(left, crossing)
      right = Math.max(right, crossing)
    }
    a = b
  }
  return x >= left && x < right
}

/** How many steps of colour there are between boundary and centre. */
export function pathGradientQuantum(boundary: readonly Point[], matrix: Matrix): number {
  const box = boundaryBox(boundary)
  if (!box) return 0
  const [a, b, c, d] = matrix
  const diagonal = (w: number, h: number) => Math.hypot(a * w + c * h, b * w + d * h)
  const count = Math.ceil(diagonal(box.w, box.h) + diagonal(box.w, -box.h))
  return Number.isFinite(count) && count > 0 ? count : 0
}

/** The box of a boundary, or null when it encloses nothing. */
export function boundaryBox(points: readonly Point[]): PlusRect | null {
  if (points.length < 3) return null
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const { x, y } of points) {
    left = Math.min(left, x)
    top = Math.min(top, y)
    right = Math.max(right, x)
    bottom = Math.max(bottom, y)
  }
  const [w, h] = [right - left, bottom - top]
  return w > 0 && h > 0 && Number.isFinite(w + h) ? { x: left, y: top, w, h } : null
}

/** The colour of a step, counted from the boundary. */
export function pathGradientStepColor(
  { preset, blend, boundaryArgb, centerArgb }: PathGradientShape,
  k: number,
  quantum: number
): number {
  const way = k / quantum
  const surround = boundaryArgb[0] ?? centerArgb
  if (preset && preset.positions.length > 0) return lerpArgb(...presetsAt(preset, way))
  if (!blend) return centreWeightArgb(surround, centerArgb, k, quantum)
  const t = Math.min(1, Math.max(0, piecewise(blend.positions, blend.factors, way)))
  return straightArgb(mixColors(surround, centerArgb, t, false))
}

function centreWeightArgb(surround: number, centre: number, k: number, quantum: number): number {
  const weight = centreWeight(quantum, quantum - k)
  const mix = (s: number, c: number) => roundTowards(c + (s - c) * weight, c)
  const alpha = mix(surround >>> 24, centre >>> 24)
  if (alpha <= 0) return 0
  const channel = (shift: number) => {
    const of = (argb: number) => (((argb >>> shift) & 255) * (argb >>> 24)) / 255
    const straight = Math.round((mix(of(surround), of(centre)) * 255) / alpha)
    return Math.min(255, Math.max(0, straight))
  }
  return ((alpha << 24) | (channel(16) << 16) | (channel(8) << 8) | channel(0)) >>> 0
}

const MOST_WEIGHT_TABLES = 65
const weightTables = new Map<number, Float32Array>()

/** The share of the surround colour after `steps` of `quantum`, summed up as GDI+ does. */
export function centreWeight(quantum: number, steps: number): number {
  let weights = weightTables.get(quantum)
  if (!weights) {
    weights = new Float32Array(quantum + 1)
    const one = Math.fround(1 / quantum)
    for (let i = 1; i <= quantum; i++) weights[i] = down32(weights[i - 1]! + one)
    if (weightTables.size >= MOST_WEIGHT_TABLES) weightTables.clear()
    weightTables.set(quantum, weights)
  }
  return weights[steps]!
}

/** The nearest whole number; from halfway the one on the side of `c`. */
function roundTowards(v: number, c: number): number {
  return v > c ? Math.ceil(v - 0.5) : Math.floor(v + 0.5)
}
