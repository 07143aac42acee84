/**
 * Mixes colours into pixels that follow each other, all of them premultiplied, from 0 to 255. `step` is how
 * far the colour of the next pixel is: 4, or 0 where one colour is for all. `weight` is how much of each
 * pixel the drawing covers.
 */
export type CompositeRow = (
  data: Uint8ClampedArray,
  at: number,
  count: number,
  colors: Float64Array,
  step: 0 | 4,
  weight: number
) => void

/** The composite operations of a canvas by their names; unknown ones count as "source-over". */
export function compositeRowOf(operation: string): CompositeRow {
  // The name is looked up once here, and the function returned then runs for whole rows without
  // asking again.
  const porter = porters[operation]
  if (porter) return porterRow(porter)
  const blend = blends[operation]
  if (blend) return blendRow(blend)
  const colorBlend = colorBlends[operation]
  return colorBlend ? colorBlendRow(colorBlend) : sourceOverRow
}

const sourceOverRow: CompositeRow = (data, at, count, colors, step, weight) => {
  const end = at + count * 4
  // With step 0 `from` stays on the one colour while `at` moves on.
  for (let from = 0; at < end; at += 4, from += step) {
    const alpha = colors[from + 3]! * weight
    // A premultiplied colour with alpha 0 is all zero, so the pixel would stay as it is.
    if (alpha === 0) continue
    // The weight is already in alpha: 128 at weight 0.5 gives 64 and keeps about 0.75 of what was
    // there.
    const keep = 1 - alpha / 255
    data[at] = colors[from]! * weight + data[at]! * keep
    data[at + 1] = colors[from + 1]! * weight + data[at + 1]! * keep
    data[at + 2] = colors[from + 2]! * weight + data[at + 2]! * keep
    data[at + 3] = alpha + data[at + 3]! * keep
  }
}

/** How much of source and destination stays, by their alphas. */
interface Porter {
  /**
   * Both factors are from 0 to 1 and apply to premultiplied channels, alpha included.
   */
  readonly source: (sourceAlpha: number, destinationAlpha: number) => number
  readonly destination: (sourceAlpha: number, destinationAlpha: number) => number
}

const none = () => 0
const all = () => 1
const inSource = (s: number) => s
const outOfSource = (s: number) => 1 - s
const inDestination = (_: number, d: number) => d
const outOfDestination = (_: number, d: number) => 1 - d

const porters: Partial<Record<string, Porter>> = {
  copy: { source: all, destination: none },
  "source-in": { source: inDestination, destination: none },
  "source-out": { source: outOfDestination, destination: none },
  "source-atop": { source: inDestination, destination: outOfSource },
  "destination-over": { source: outOfDestination, destination: all },
  "destination-in": { source: none, destination: inSource },
  "destination-out": { source: none, destination: outOfSource },
  "destination-atop": { source: outOfDestination, destination: inSource },
  xor: { source: outOfDestination, destination: outOfSource },
  lighter: { source: all, destination: all }
}

function porterRow({ source, destination }: Porter): CompositeRow {
  // Clear source pixels are not skipped here, because operations such as "copy" and
  // "destination-in" change the pixel even then.
  return (data, at, count, colors, step, weight) => {
    const end = at + count * 4
    for (let from = 0; at < end; at += 4, from += step) {
      const s = colors[from + 3]! / 255
      const d = data[at + 3]! / 255
      // Both factors are settled before the loop, which overwrites the destination's alpha as its
      // last channel.
      const keepSource = source(s, d)
      const keepDestination = destination(s, d)
      for (let channel = 0; channel < 4; channel++) {
        const before = data[at + channel]!
        // The limit has to come before the weight. Under "lighter", 200 on 100 is cut to 255 and
        // at weight 0.5 gives 178; uncut it would give 200.
        const value = Math.min(255, colors[from + channel]! * keepSource + before * keepDestination)
        data[at + channel] = before + (value - before) * weight
      }
    }
  }
}

/** One channel of a blend, both colours from 0 to 1. */
type Blend = (source: number, destination: number) => number

const multiply: Blend = (s, d) => s * d
const screen: Blend = (s, d) => s + d - s * d
/**
 * A source of 0.25 on 0.5 gives 0.25, one of 0.75 gives 0.75, and one of 0.5 leaves the
 * destination alone.
 */
const hardLight: Blend = (s, d) => (s <= 0.5 ? multiply(2 * s, d) : screen(2 * s - 1, d))

const blends: Partial<Record<string, Blend>> = {
  multiply,
  screen,
  // The same rule with the roles swapped: the destination decides between darkening and
  // lightening.
  overlay: (s, d) => hardLight(d, s),
  darken: Math.min,
  lighten: Math.max,
  "color-dodge": (s, d) => (d === 0 ? 0 : s >= 1 ? 1 : Math.min(1, d / (1 - s))),
  "color-burn": (s, d) => (d >= 1 ? 1 : s === 0 ? 0 : 1 - Math.min(1, (1 - d) / s)),
  "hard-light": hardLight,
  "soft-light": (s, d) => {
    // The darker half of the source lowers d, the lighter half raises it towards `root`; at 0.5
    // nothing changes.
    if (s <= 0.5) return d - (1 - 2 * s) * d * (1 - d)
    const root = d <= 0.25 ? ((16 * d - 12) * d + 4) * d : Math.sqrt(d)
    return d + (2 * s - 1) * (root - d)
  },
  difference: (s, d) => Math.abs(s - d),
  exclusion: (s, d) => s + d - 2 * s * d
}

function blendRow(blend: Blend): CompositeRow {
  return (data, at, count, colors, step, weight) => {
    const end = at + count * 4
    for (let from = 0; at < end; at += 4, from += step) {
      const sourceAlpha = colors[from + 3]!
      // This also protects the division by sourceAlpha below.
      if (sourceAlpha === 0) continue
      const s = sourceAlpha / 255
      // Taken before any write, as all three colour channels need the old alpha.
      const d = data[at + 3]! / 255
      for (let channel = 0; channel < 3; channel++) {
        const source = colors[from + channel]!
        const before = data[at + channel]!
        // The blend wants straight colours, so both are divided by their alphas; a clear
        // destination has none and adds no mixed part. With both alphas at 0.5, multiplying 0.8 by
        // 0.5 gives 0.25 × 0.4 = 0.1.
        const mixed = d === 0 ? 0 : s * d * blend(source / sourceAlpha, before / (255 * d))
        const value = source * (1 - d) + before * (1 - s) + mixed * 255
        data[at + channel] = before + (value - before) * weight
      }
      const before = data[at + 3]!
      // At full weight this is s + d - s × d in bytes: 51 on 102 gives 102 + 51 - 20.4, stored as
      // 133.
      data[at + 3] = before + (sourceAlpha - before * s) * weight
    }
  }
}

type Rgb = readonly [r: number, g: number, b: number]

/** Blends that mix the channels. No record asks for them, so they may be slow. */
const colorBlends: Partial<Record<string, (source: Rgb, destination: Rgb) => Rgb>> = {
  // The saturation is set first, since setting it shifts the luminosity, which setLum then puts
  // right.
  hue: (s, d) => setLum(setSat(s, saturation(d)), lum(d)),
  saturation: (s, d) => setLum(setSat(d, saturation(s)), lum(d)),
  color: (s, d) => setLum(s, lum(d)),
  luminosity: (s, d) => setLum(d, lum(s))
}

function colorBlendRow(blend: (source: Rgb, destination: Rgb) => Rgb): CompositeRow {
  return (data, at, count, colors, step, weight) => {
    for (let from = 0, pixel = 0; pixel < count; pixel++, at += 4, from += step) {
      const source = straight(colors, from)
      const mixed = blend(source, straight(data, at))
      const d = data[at + 3]! / 255
      // The blend counts only as far as the destination is opaque; over a clear pixel the source
      // colour stays as it was.
      const color = mixed.map((value, channel) => source[channel]! * (1 - d) + value * d)
      const alpha = colors[from + 3]!
      // Premultiplied again, the blended colour can go through sourceOverRow, which adds the
      // destination's share, applies the weight and skips a clear source.
      const over = Float64Array.of(...color.map((value) => value * alpha), alpha)
      sourceOverRow(data, at, 1, over, 0, weight)
    }
  }
}

function straight(pixels: ArrayLike<number>, at: number): Rgb {
  // Channels and alpha share one scale, so the quotients run from 0 to 1. For a clear pixel,
  // dividing by 1 gives black instead of NaN.
  const alpha = pixels[at + 3]! || 1
  return [pixels[at]! / alpha, pixels[at + 1]! / alpha, pixels[at + 2]! / alpha]
}

function lum([r, g, b]: Rgb): number {
  return 0.3 * r + 0.59 * g + 0.11 * b
}

function setLum(color: Rgb, target: number): Rgb {
  const add = target - lum(color)
  // The shift can push channels below 0 or above 1, so the clipping must follow it.
  return clipColor([color[0] + add, color[1] + add, color[2] + add])
}

function clipColor(color: Rgb): Rgb {
  const l = lum(color)
  const n = Math.min(...color)
  const x = Math.max(...color)
  // Never both, since no colour spans more than 1.
  const shrink = n < 0 ? l / (l - n) : x > 1 ? (1 - l) / (x - l) : 1
  // One factor for all channels keeps the luminosity and the order of the channels: (-0.2, 0.3,
  // 0.3) has 0.15, shrinks by 3/7 and becomes about (0, 0.21, 0.21).
  return color.map((c) => l + (c - l) * shrink) as unknown as Rgb
}

function saturation(color: Rgb): number {
  return Math.max(...color) - Math.min(...color)
}

function setSat(color: Rgb, target: number): Rgb {
  const least = Math.min(...color)
  const range = Math.max(...color) - least
  // Stretches the channels so that the least is 0 and the greatest is the target. Equal channels
  // have no range to stretch and give 0.
  return color.map((c) => (range > 0 ? ((c - least) * target) / range : 0)) as unknown as Rgb
}
