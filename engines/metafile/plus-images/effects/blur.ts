type Pixels = Uint8Array | Uint8ClampedArray

/** A part of one axis to blur. `pad` counts samples that are read on both sides of it. */
interface AxisSpan {
  readonly start: number
  readonly size: number
  readonly pad: number
  /** Else the first and the last sample go on outside. */
  readonly zeroOutside: boolean
}

export interface BlurRegion {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

const f32 = Math.fround

/** Weights of the pixels around one, which together are 1. */
export function blurKernel(radius: number): Float32Array {
  const taps = Math.ceil(radius)
  if (taps <= 0) return Float32Array.of(1)
  const kernel = new Float32Array(2 * taps + 1)
  const step = f32(1.4 / radius)
  let offset = 0
  let sum = 1
  kernel[taps] = 1
  for (let i = 1; i <= taps; i++) {
    offset = f32(offset + step)
    const weight = f32(Math.exp(-f32(offset * offset)))
    kernel[taps - i] = kernel[taps + i] = weight
    sum = f32(sum + 2 * weight)
  }
  const scale = f32(256 / sum)
  return kernel.map((weight) => f32(weight * scale) / 256)
}

/** Wide blurs work on fewer samples, which their softness hides. */
function blurReduction(radius: number): number {
  let factor = 1
  while (radius / factor > 8) factor *= 2
  return factor
}

/**
 * Blurs a block of premultiplied pixels, or a region of it, along its rows and then along its columns.
 * `expanded` says that the block has a margin for the soft edges, so that nothing lies outside.
 */
export function effectBlur(
  src: Pixels,
  width: number,
  height: number,
  radius: number,
  region: BlurRegion | null,
  expanded: boolean
): Float32Array {
  const factor = blurReduction(radius)
  const kernel = blurKernel(radius / factor)
  const pad = Math.ceil(Math.ceil(radius) / factor)
  const spanOf = (start: number, end: number, length: number): AxisSpan =>
    region
      ? { start, size: end - start, pad, zeroOutside: true }
      : { start: 0, size: length, pad: 0, zeroOutside: expanded }
  const rows = new Uint8ClampedArray(src.length)
  const out = new Float32Array(src.length)
  const across = spanOf(region?.left ?? 0, region?.right ?? 0, width)
  const down = spanOf(region?.top ?? 0, region?.bottom ?? 0, height)
  blurAxis(src, rows, height, width * 4, width, 4, kernel, factor, across)
  blurAxis(rows, out, width, 4, height, width * 4, kernel, factor, down)
  return out
}

/** Blurs `lines` lines that begin `lineStep` apart, each of `length` pixels that are `step` apart. */
function blurAxis(
  src: Pixels,
  out: Float32Array | Uint8ClampedArray,
  lines: number,
  lineStep: number,
  length: number,
  step: number,
  kernel: Float32Array,
  factor: number,
  { start, size, pad, zeroOutside }: AxisSpan
): void {
  const from = start - pad * factor
  const count = Math.ceil(size / factor) + 2 * pad
  const taps = (kernel.length - 1) / 2
  const samples = new Float64Array(count + 2 * taps)
  const blurred = new Float64Array(count)
  for (let line = 0; line < lines; line++) {
    for (let channel = 0; channel < 4; channel++) {
      const first = line * lineStep + channel
      for (let i = 0; i < count; i++) {
        let sum = 0
        for (let part = 0; part < factor; part++) {
          const at = from + i * factor + part
          const inside = Math.min(length - 1, Math.max(0, at))
          if (at === inside || !zeroOutside) sum += src[first + inside * step]!
        }
        samples[taps + i] = sum / factor
      }
      samples.fill(zeroOutside ? 0 : samples[taps]!, 0, taps)
      samples.fill(zeroOutside ? 0 : samples[taps + count - 1]!, taps + count)
      for (let i = 0; i < count; i++) {
        let sum = 0
        for (let tap = 0; tap < kernel.length; tap++) sum += samples[i + tap]! * kernel[tap]!
        blurred[i] = sum
      }
      for (let at = start; at < start + size; at++) {
        const place = Math.min(count - 1, Math.max(0, (at - from + 0.5) / factor - 0.5))
        const left = Math.floor(place)
        const value = blurred[left]!
        const next = blurred[Math.min(count - 1, left + 1)]!
        out[first + at * step] = value + (next - value) * (place - left)
      }
    }
  }
}

/** Adds what a blur takes away from premultiplied pixels. `amount` is in hundredths. */
export function applySharpen(
  src: Pixels,
  w: number,
  h: number,
  radius: number,
  amount: number
): Uint8ClampedArray<ArrayBuffer> {
  const blurred = effectBlur(src, w, h, radius, null, false)
  const out = new Uint8ClampedArray(src.length)
  const gain = amount / 100
  for (let at = 0; at < src.length; at += 4) {
    let alpha = src[at + 3]!
    for (let i = at; i < at + 3; i++) {
      out[i] = Math.round(src[i]! + gain * (src[i]! - Math.round(blurred[i]!)))
      alpha = Math.max(alpha, out[i]!)
    }
    out[at + 3] = alpha
  }
  return out
}
