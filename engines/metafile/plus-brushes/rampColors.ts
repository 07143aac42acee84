import { truncF32 } from "../geometry/singlePrecision.ts"
import type { LinearRamp, PlusGradient, PresetColors } from "../plus-objects/PlusBrush.ts"

/** Each from 0 to 255; the colours times alpha. */
export type PremultipliedColor = readonly [r: number, g: number, b: number, a: number]

const GAMMA = 2.2

/** The colour at a place from 0 to 1 along the axis. */
export function rampColorAt(ramp: LinearRamp, t: number): PremultipliedColor {
  const { startArgb, endArgb, preset, blend, gammaCorrected } = ramp
  if (preset && preset.positions.length > 0)
    return mixColors(...presetsAt(preset, t), gammaCorrected)
  const f = !blend
    ? t
    : gammaCorrected
      ? piecewise(blend.positions, blend.factors, t)
      : blendFactor(blend.positions, blend.factors, t)
  return mixColors(startArgb, endArgb, f, gammaCorrected)
}

/** The preset colours on both sides of a place, and how far it is on the way between them. */
export function presetsAt(
  { positions, argb }: PresetColors,
  t: number
): readonly [from: number, to: number, way: number] {
  const count = Math.min(positions.length, argb.length)
  const next = positions.findIndex((position, index) => index < count && t <= position)
  if (next <= 0 || count === 1) {
    const only = argb[next === 0 || count === 1 ? 0 : count - 1]!
    return [only, only, 0]
  }
  const before = positions[next - 1]!
  const span = positions[next]! - before
  return [argb[next - 1]!, argb[next]!, span > 0 ? (t - before) / span : 1]
}

/** Each of the four channels by itself. */
export function lerpArgb(from: number, to: number, t: number): number {
  const channel = (shift: number) => {
    const [a, b] = [(from >>> shift) & 255, (to >>> shift) & 255]
    return Math.round(a + (b - a) * t) << shift
  }
  return (channel(24) | channel(16) | channel(8) | channel(0)) >>> 0
}

/** Colours are mixed by their alpha and, where the brush asks for it, as light. */
export function mixColors(
  from: number,
  to: number,
  t: number,
  gammaCorrected: boolean
): PremultipliedColor {
  const mix = (a: number, b: number) => a + (b - a) * t
  const [fromAlpha, toAlpha] = [from >>> 24, to >>> 24]
  const alpha = mix(fromAlpha, toAlpha)
  if (alpha <= 0) return [0, 0, 0, 0]
  const channel = (shift: number) => {
    const [a, b] = [(from >>> shift) & 255, (to >>> shift) & 255]
    if (!gammaCorrected) return mix(a * fromAlpha, b * toAlpha) / 255
    const light = mix((a / 255) ** GAMMA * fromAlpha, (b / 255) ** GAMMA * toAlpha) / alpha
    return Math.max(0, light) ** (1 / GAMMA) * alpha
  }
  return [channel(16), channel(8), channel(0), alpha]
}

/** The straight colour, as a number. */
export function straightArgb([r, g, b, a]: PremultipliedColor): number {
  const alpha = Math.min(255, Math.round(a))
  if (alpha === 0) return 0
  const channel = (value: number) => Math.min(255, Math.max(0, Math.round((value * 255) / a)))
  return ((alpha << 24) | (channel(r) << 16) | (channel(g) << 8) | channel(b)) >>> 0
}

/** Looks up `x` between the points of a line; beyond its ends the value stays. */
export function piecewise(xs: readonly number[], ys: readonly number[], x: number): number {
  return lookUp(xs, ys, x, (value) => value)
}

/** The same in the steps of single precision. */
export function blendFactor(
  positions: readonly number[],
  factors: readonly number[],
  t: number
): number {
  return lookUp(positions, factors, t, truncF32)
}

function lookUp(
  xs: readonly number[],
  ys: readonly number[],
  x: number,
  round: (value: number) => number
): number {
  const count = Math.min(xs.length, ys.length)
  if (count === 0) return x
  if (x <= xs[0]!) return ys[0]!
  for (let i = 1; i < count; i++) {
    if (!(x <= xs[i]!)) continue
    const span = round(xs[i]! - xs[i - 1]!)
    const f = span > 0 ? round(round(x - xs[i - 1]!) / span) : 1
    return round(ys[i - 1]! + round(round(ys[i]! - ys[i - 1]!) * f))
  }
  return ys[count - 1]!
}

/** What a gradient says about its colours; one of two plain stops says it by them. */
export function linearRampOf({ ramp, stops }: PlusGradient): LinearRamp | null {
  if (ramp) return ramp
  const [start, end] = stops
  if (stops.length !== 2 || start?.offset !== 0 || end?.offset !== 1) return null
  if (start.argb === undefined || end.argb === undefined) return null
  return {
    startArgb: start.argb,
    endArgb: end.argb,
    preset: null,
    blend: null,
    gammaCorrected: false
  }
}
