/*
 * Scales a decoded bitmap into the block of device pixels it covers. The placement is snapped
 * first, then inverted, and the inverse leads each device pixel back to a place in the image,
 * around which a kernel weighs the neighbouring pixels. Without rotation or skew the weights are
 * found once per column and row and applied in two passes; otherwise both axes are weighed
 * together for each pixel. Both ways sum colours times alpha and end in writeStraight, which
 * divides alpha out again.
 */
import { inv, mapPoint, type Matrix } from "../../geometry/Matrix.ts"
import { axisFilter, type AxisFilter } from "./axisFilter.ts"
import { hqReductionTaps, type TapList } from "./hqReductionTaps.ts"
import type { ImageEdge, ResampleSpec } from "./ResampleSpec.ts"
import { snapOriginKeepCorners, snapToDeviceGrid, unitCopyOffset } from "./snapPlacement.ts"
import { OUTSIDE_CLAMP, OUTSIDE_TRANSPARENT, wrapTap } from "./wrapTap.ts"

/** Straight-alpha pixels for a place on the device. */
export interface ResampledBlock {
  /**
   * Already cut to the device, so the block can start inside the image when that begins left of or
   * above the surface.
   */
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
  readonly rgba: Uint8ClampedArray<ArrayBuffer>
}

interface Size {
  readonly w: number
  readonly h: number
}

type Pixels = Uint8Array | Uint8ClampedArray

/**
 * The device pixels of an image as GDI+ scales it, cut to the device; null when it covers none. Upright
 * images are scaled along one axis after the other, all others pixel by pixel.
 */
export function resampleImage(
  rgba: Pixels,
  width: number,
  height: number,
  spec: ResampleSpec,
  size: Size
): ResampledBlock | null {
  // This has to come before any weights are built: it bounds how many taps one output pixel can
  // need.
  if (!isWithinReach(width, height, spec)) return null
  // Positions come from the snapped matrix from here on, while the kernels still take their scale
  // from spec.toDevice.
  const placed = spec.pointsForm ? snapOriginKeepCorners(spec) : snapToDeviceGrid(spec)
  const back = inv(placed)
  const block = back && coveredBlock(placed, spec, size)
  if (!block) return null
  const image: SampledImage = { rgba, width, height, edge: spec.edge }
  const isUpright = placed[1] === 0 && placed[2] === 0
  return {
    ...block,
    rgba: isUpright ? scaleAxes(image, spec, back, block) : sampleEach(image, spec, back, block)
  }
}

/** Refuses places far from the image, and sizes that would weigh more pixels for one than it has. */
function isWithinReach(width: number, height: number, spec: ResampleSpec): boolean {
  const { srcX, srcY, srcW, srcH, toDevice } = spec
  const [a, b, c, d] = toDevice
  // The source may reach one image size past either side: for a width of 2 it may run from -2 to
  // 4. A NaN in the source fails its comparison and is refused as well.
  return (
    toDevice.every((value) => Number.isFinite(value)) &&
    srcW > 0 &&
    srcH > 0 &&
    srcX >= -width &&
    srcY >= -height &&
    srcX + srcW <= 2 * width &&
    srcY + srcH <= 2 * height &&
    Math.hypot(a, b) * width >= 0.5 &&
    Math.hypot(c, d) * height >= 0.5
  )
}

interface SampledImage {
  readonly rgba: Pixels
  readonly width: number
  readonly height: number
  readonly edge: ImageEdge | undefined
}

type Block = Omit<ResampledBlock, "rgba">

function coveredBlock(placed: Matrix, spec: ResampleSpec, { w, h }: Size): Block | null {
  const { srcX, srcY, srcW, srcH } = spec
  const corners = [
    mapPoint(placed, srcX, srcY),
    mapPoint(placed, srcX + srcW, srcY),
    mapPoint(placed, srcX, srcY + srcH),
    mapPoint(placed, srcX + srcW, srcY + srcH)
  ]
  // A device pixel k belongs to the block when k + middle lies from the lower edge up to, but not
  // including, the upper one. Edges at 10 and 50 with middle 0.5 give ceil(9.5) = 10 and
  // ceil(49.5) = 50, thus 40 pixels.
  const middle = spec.halfPixelOffset ? 0.5 : 0
  const firstIn = (values: readonly number[]) =>
    Math.max(0, Math.ceil(Math.min(...values) - middle))
  const endOf = (values: readonly number[], size: number) =>
    Math.min(size, Math.ceil(Math.max(...values) - middle))
  const [xs, ys] = [corners.map(({ x }) => x), corners.map(({ y }) => y)]
  const [x, y] = [firstIn(xs), firstIn(ys)]
  const block = { x, y, w: endOf(xs, w) - x, h: endOf(ys, h) - y }
  // An image wholly off the device gives an end before its start, so the size can be negative here
  // and not just zero.
  return block.w > 0 && block.h > 0 ? block : null
}

/** Where the weights of each output pixel along an axis begin, and the image pixels they belong to. */
interface AxisTaps {
  /**
   * Holds one entry more than there are output pixels: the taps of pixel k run from starts[k] up
   * to starts[k + 1].
   */
  readonly starts: Int32Array
  readonly sources: readonly number[]
  readonly weights: readonly number[]
}

function scaleAxes(
  image: SampledImage,
  spec: ResampleSpec,
  back: Matrix,
  { x, y, w, h }: Block
): Uint8ClampedArray<ArrayBuffer> {
  // Taken before snapping, so that a scale of exactly 1 is recognised as a possible plain copy.
  const [a, , , d, e, f] = spec.toDevice
  const { wrap } = image.edge ?? {}
  const both = wrap === "tile-flip-xy"
  const across = resolveTaps(
    tapsAlong(spec, a, a === 1 && unitCopyOffset(e, f, spec), back[0], back[4], x, w),
    image.width,
    both || wrap === "tile-flip-x",
    image.edge
  )
  const down = resolveTaps(
    tapsAlong(spec, d, d === 1 && unitCopyOffset(f, e, spec), back[3], back[5], y, h),
    image.height,
    both || wrap === "tile-flip-y",
    image.edge
  )
  const out = new Uint8ClampedArray(w * h * 4)
  // Rows beyond a clamped image have one colour throughout and need no filtering across.
  const outside = clampRow(image.edge, w)
  let rows = new Map<number, Float64Array>()
  const sum = new Float64Array(w * 4)
  for (let row = 0; row < h; row++) {
    const used = new Map<number, Float64Array>()
    sum.fill(0)
    for (let tap = down.starts[row]!; tap < down.starts[row + 1]!; tap++) {
      const source = down.sources[tap]!
      // The marker for clamping is tested first because it is no row number. The rows of this
      // output row come next, since tiling or mirroring can bring the same source row up twice.
      let line = source === OUTSIDE_CLAMP ? outside : (used.get(source) ?? rows.get(source))
      line ??= filterRow(image, source, across, w)
      used.set(source, line)
      const weight = down.weights[tap]!
      for (let i = 0; i < sum.length; i++) sum[i]! += line[i]! * weight
    }
    // Neighbouring output rows share most rows of the image; others are not needed again.
    rows = used
    for (let i = 0; i < w; i++) {
      const at = i * 4
      writeStraight(out, row * w * 4 + at, sum[at]!, sum[at + 1]!, sum[at + 2]!, sum[at + 3]!)
    }
  }
  return out
}

/** The taps for `count` device pixels from `from` on. `step` and `start` lead back to the image. */
function tapsAlong(
  spec: ResampleSpec,
  scale: number,
  copy: boolean,
  step: number,
  start: number,
  from: number,
  count: number
): readonly TapList[] {
  const { kernel, halfPixelOffset } = spec
  const middle = halfPixelOffset ? 0.5 : 0
  // Taking the middle off again puts image pixel i around the number i, as the filters expect.
  // With middle 0.5, step 0.05 and start -0.5, device pixel 10 gives 10.5 * 0.05 - 0.5 - 0.5 =
  // -0.475, which the nearest kernel takes to pixel 0.
  const centre = (k: number) => (from + k + middle) * step + start - middle
  const isHq = kernel === "hq-bilinear" || kernel === "hq-bicubic"
  // Only reductions go through the fixed-point taps; at scale 1 or above the high-quality kernels
  // use axisFilter like the others.
  if (isHq && Math.abs(scale) < 1) {
    // Counting from a whole pixel near the first sample keeps the 16.16 offsets small, and the
    // taps are moved back by the same origin.
    const origin = Math.floor(centre(0))
    return hqReductionTaps(
      kernel === "hq-bicubic",
      Math.abs(scale),
      Math.round(0x10000 / Math.abs(scale)),
      (k) => Math.round((centre(k) - origin) * 0x10000),
      origin,
      0,
      count - 1
    )
  }
  const filter = axisFilter(kernel, scale, copy)
  return Array.from({ length: count }, (_, k) => weigh(filter, centre(k), kernel === "bicubic"))
}

/** The weights around a sample; whole 65536ths when asked. */
function weigh(filter: AxisFilter, centre: number, isWhole: boolean): TapList {
  // Both ends are included. A bilinear sample at 3.25 has radius 1 and takes pixels 3 and 4 with
  // weights 0.75 and 0.25.
  const first = Math.ceil(centre - filter.radius)
  const last = Math.floor(centre + filter.radius)
  const weights: number[] = []
  for (let i = first; i <= last; i++) {
    const weight = filter.weight(i, centre)
    weights.push(isWhole ? Math.round(weight * 0x10000) / 0x10000 : weight)
  }
  return { first, weights }
}

function resolveTaps(
  lists: readonly TapList[],
  size: number,
  mirror: boolean,
  edge: ImageEdge | undefined
): AxisTaps {
  const starts = new Int32Array(lists.length + 1)
  const sources: number[] = []
  const weights: number[] = []
  for (const [index, { first, weights: own }] of lists.entries()) {
    for (let i = 0; i < own.length; i++) {
      const source = wrapTap(first + i, 0, size, mirror, edge)
      // Weights that fall on transparent surroundings are dropped and not shared out among the
      // rest, so alpha fades at the border. A bilinear sample at -0.475 keeps only 0.525 of an
      // opaque pixel 0.
      if (own[i] === 0 || source === OUTSIDE_TRANSPARENT) continue
      sources.push(source)
      weights.push(own[i]!)
    }
    starts[index + 1] = sources.length
  }
  return { starts, sources, weights }
}

/** A row of the image at its new width, with colours times alpha. */
function filterRow(
  { rgba, width, edge }: SampledImage,
  row: number,
  { starts, sources, weights }: AxisTaps,
  w: number
): Float64Array {
  const line = new Float64Array(w * 4)
  for (let x = 0; x < w; x++) {
    const to = x * 4
    for (let tap = starts[x]!; tap < starts[x + 1]!; tap++) {
      const source = sources[tap]!
      // The assertion relies on wrapTap giving the clamp marker only when there is an edge.
      const pixels = source === OUTSIDE_CLAMP ? edge!.clampColor : rgba
      const at = source === OUTSIDE_CLAMP ? 0 : (row * width + source) * 4
      // Alpha goes into the weight so that the colour of transparent pixels does not bleed into
      // their neighbours.
      const weight = weights[tap]! * pixels[at + 3]!
      line[to]! += pixels[at]! * weight
      line[to + 1]! += pixels[at + 1]! * weight
      line[to + 2]! += pixels[at + 2]! * weight
      line[to + 3]! += weight
    }
  }
  return line
}

function clampRow(edge: ImageEdge | undefined, w: number): Float64Array {
  const [r, g, b, a] = edge?.clampColor ?? [0, 0, 0, 0]
  // Must match the scale of filterRow: alpha from 0 to 255 and colours multiplied by it, so 128 at
  // full alpha becomes 32640.
  const pixel = [r * a, g * a, b * a, a]
  return Float64Array.from({ length: w * 4 }, (_, i) => pixel[i & 3]!)
}

function sampleEach(
  image: SampledImage,
  spec: ResampleSpec,
  back: Matrix,
  { x, y, w, h }: Block
): Uint8ClampedArray<ArrayBuffer> {
  const { srcX, srcY, srcW, srcH, toDevice, kernel, halfPixelOffset } = spec
  const middle = halfPixelOffset ? 0.5 : 0
  const isWhole = kernel === "bicubic"
  // The length of the image's x axis on the device stands for its scale, as a turned image has no
  // single factor for it.
  const across = weighPhases(
    axisFilter(kernel, Math.hypot(toDevice[0], toDevice[1]), false),
    isWhole
  )
  const down = weighPhases(axisFilter(kernel, Math.hypot(toDevice[2], toDevice[3]), false), isWhole)
  const out = new Uint8ClampedArray(w * h * 4)
  const sampleAt = (cu: number, cv: number, to: number) => {
    // Splits a place into a whole pixel and one of 256 phases: 3.3 becomes 845, which is pixel 3
    // and phase 77. Negative places work too, since floor and the mask agree: -0.3 becomes -77,
    // which is pixel -1 and phase 179. The mask needs PHASES to be a power of two.
    const u = Math.round(cu * PHASES)
    const v = Math.round(cv * PHASES)
    const us = across[u & (PHASES - 1)]!
    const vs = down[v & (PHASES - 1)]!
    const left = Math.floor(u / PHASES) + us.first
    const top = Math.floor(v / PHASES) + vs.first
    blendSeparable(image, left, us.weights, top, vs.weights, out, to)
  }
  for (let row = 0; row < h; row++) {
    for (let column = 0; column < w; column++) {
      const u = back[0] * (x + column + middle) + back[2] * (y + row + middle) + back[4]
      const v = back[1] * (x + column + middle) + back[3] * (y + row + middle) + back[5]
      // The block is only the bounding box of the turned image, so pixels in its corners can miss
      // the source; they keep the zeros of the new array. The test uses the place before middle is
      // taken off, as the source rectangle is measured from pixel edges.
      const isInside = u >= srcX && u < srcX + srcW && v >= srcY && v < srcY + srcH
      if (isInside) sampleAt(u - middle, v - middle, (row * w + column) * 4)
    }
  }
  return out
}

/** Places between two pixels that samples are moved to, so that their weights need not be found each time. */
const PHASES = 256

function weighPhases(filter: AxisFilter, isWhole: boolean): readonly TapList[] {
  // Each list is found for a sample between pixels 0 and 1, so its first is an offset to add to
  // the whole pixel.
  return Array.from({ length: PHASES }, (_, phase) => weigh(filter, phase / PHASES, isWhole))
}

/** Writes the weighted sum of the pixels from (left, top) on. */
function blendSeparable(
  { rgba, width, height, edge }: SampledImage,
  left: number,
  us: readonly number[],
  top: number,
  vs: readonly number[],
  out: Uint8ClampedArray,
  to: number
): void {
  const both = edge?.wrap === "tile-flip-xy"
  const flipsX = both || edge?.wrap === "tile-flip-x"
  const flipsY = both || edge?.wrap === "tile-flip-y"
  // When the whole window lies in the image, the wrapping of every tap can be skipped.
  const isInside = left >= 0 && top >= 0 && left + us.length <= width && top + vs.length <= height
  let r = 0
  let g = 0
  let b = 0
  let a = 0
  for (let j = 0; j < vs.length; j++) {
    const row = isInside ? top + j : wrapTap(top + j, 0, height, flipsY, edge)
    if (row === OUTSIDE_TRANSPARENT || vs[j] === 0) continue
    for (let i = 0; i < us.length; i++) {
      const column = isInside ? left + i : wrapTap(left + i, 0, width, flipsX, edge)
      if (column === OUTSIDE_TRANSPARENT) continue
      // One axis beyond a clamped image is enough to take the edge colour; the other index is then
      // not used.
      const isClamped = row === OUTSIDE_CLAMP || column === OUTSIDE_CLAMP
      const pixels = isClamped ? edge!.clampColor : rgba
      const at = isClamped ? 0 : (row * width + column) * 4
      const weight = us[i]! * vs[j]! * pixels[at + 3]!
      r += pixels[at]! * weight
      g += pixels[at + 1]! * weight
      b += pixels[at + 2]! * weight
      a += weight
    }
  }
  writeStraight(out, to, r, g, b, a)
}

/** Colours are times alpha; sharp kernels may have pushed them past it. */
function writeStraight(
  out: Uint8ClampedArray,
  to: number,
  r: number,
  g: number,
  b: number,
  a: number
): void {
  // Leaves the pixel transparent where alpha would round to 0, which also keeps zero and negative
  // sums out of the division.
  if (a < 0.5) return
  // Colours may not outshine alpha, so what lies above it is cut off before the division.
  const alpha = Math.min(255, a)
  // The clamped array rounds, and cuts to 0 to 255, what negative kernel weights have pushed out
  // of range: a colour sum below zero is stored as 0.
  out[to] = r / alpha
  out[to + 1] = g / alpha
  out[to + 2] = b / alpha
  out[to + 3] = alpha
}
