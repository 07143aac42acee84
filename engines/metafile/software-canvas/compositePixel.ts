/**
 * Mixes one colour into one pixel under a composite operation given by name. compositePixel does
 * "source-over" directly on the bytes; other names go to composite, which works from 0 to 1 and
 * looks in porters, then blends, then colorBlends. A name found in none of them comes out as
 * "source-over". Colours are premultiplied except inside the blends, which get straight ones.
 */
type Rgb = readonly [r: number, g: number, b: number]

/** How much of source and destination stays, by their alphas. */
type Porter = (sourceAlpha: number, destinationAlpha: number) => readonly [number, number]

/**
 * Factors for the premultiplied source and destination: "destination-out" with a source alpha of
 * 0.25 keeps 0.75 of the destination.
 */
const porters: Partial<Record<string, Porter>> = {
  copy: () => [1, 0],
  "source-in": (_, d) => [d, 0],
  "source-out": (_, d) => [1 - d, 0],
  "source-atop": (s, d) => [d, 1 - s],
  "destination-over": (_, d) => [1 - d, 1],
  "destination-in": (s) => [0, s],
  "destination-out": (s) => [0, 1 - s],
  "destination-atop": (s, d) => [1 - d, s],
  xor: (s, d) => [1 - d, 1 - s],
  lighter: () => [1, 1]
}

/** One channel of a blend, both colours from 0 to 1. */
type Blend = (source: number, destination: number) => number

const multiply: Blend = (s, d) => s * d
const screen: Blend = (s, d) => s + d - s * d
/**
 * Both halves meet at s = 0.5, where each gives d.
 */
const hardLight: Blend = (s, d) => (s <= 0.5 ? multiply(2 * s, d) : screen(2 * s - 1, d))

const blends: Partial<Record<string, Blend>> = {
  multiply,
  screen,
  overlay: (s, d) => hardLight(d, s),
  darken: Math.min,
  lighten: Math.max,
  "color-dodge": (s, d) => (d === 0 ? 0 : s >= 1 ? 1 : Math.min(1, d / (1 - s))),
  "color-burn": (s, d) => (d >= 1 ? 1 : s === 0 ? 0 : 1 - Math.min(1, (1 - d) / s)),
  "hard-light": hardLight,
  "soft-light": (s, d) => {
    if (s <= 0.5) return d - (1 - 2 * s) * d * (1 - d)
    // The two curves meet at d = 0.25, where both give 0.5.
    const root = d <= 0.25 ? ((16 * d - 12) * d + 4) * d : Math.sqrt(d)
    return d + (2 * s - 1) * (root - d)
  },
  difference: (s, d) => Math.abs(s - d),
  exclusion: (s, d) => s + d - 2 * s * d
}

/** Blends that mix the channels. */
const colorBlends: Partial<Record<string, (source: Rgb, destination: Rgb) => Rgb>> = {
  hue: (s, d) => setLum(setSat(s, saturation(d)), lum(d)),
  saturation: (s, d) => setLum(setSat(d, saturation(s)), lum(d)),
  color: (s, d) => setLum(s, lum(d)),
  luminosity: (s, d) => setLum(d, lum(s))
}

/**
 * Writes one pixel under a composite operation. The colour is premultiplied, from 0 to 255; `weight` is how
 * much of the pixel the drawing covers.
 */
export function compositePixel(
  data: Uint8ClampedArray,
  index: number,
  r: number,
  g: number,
  b: number,
  a: number,
  weight: number,
  operator: string
): void {
  if (operator === "source-over") {
    // The clamped array rounds and limits what is stored, so no step here does.
    const keep = 1 - (a / 255) * weight
    data[index] = r * weight + data[index]! * keep
    data[index + 1] = g * weight + data[index + 1]! * keep
    data[index + 2] = b * weight + data[index + 2]! * keep
    data[index + 3] = a * weight + data[index + 3]! * keep
    return
  }
  const source = [r / 255, g / 255, b / 255, a / 255] as const
  const destination = [0, 1, 2, 3].map((channel) => data[index + channel]! / 255)
  const result = composite(source, destination as [number, number, number, number], operator)
  for (const [channel, value] of result.entries()) {
    const before = data[index + channel]!
    // The weight moves the pixel from its old value towards the full result, so a half covered one
    // goes half the way.
    data[index + channel] = before + (value * 255 - before) * weight
  }
}

type Rgba = readonly [r: number, g: number, b: number, a: number]

/** Premultiplied colours from 0 to 1. */
function composite(source: Rgba, destination: Rgba, operator: string): readonly number[] {
  const porter = porters[operator]
  const [s, d] = [source[3], destination[3]]
  if (porter) {
    const [fs, fd] = porter(s, d)
    // The limit matters for "lighter", where alphas of 0.75 and 0.75 add up to 1.5.
    return source.map((value, channel) => Math.min(1, value * fs + destination[channel]! * fd))
  }
  // A clear colour has no straight form; black avoids the division by zero.
  const straight = ([r, g, b, a]: Rgba): Rgb => (a > 0 ? [r / a, g / a, b / a] : [0, 0, 0])
  const [cs, cd] = [straight(source), straight(destination)]
  const blend = blends[operator]
  const mixed = blend
    ? cs.map((value, channel) => blend(value, cd[channel]!))
    : (colorBlends[operator]?.(cs, cd) ?? cs)
  // Three shares: source where the destination is clear, destination where the source is, and the
  // blend where both are.
  const colors = mixed.map(
    (value, channel) => source[channel]! * (1 - d) + destination[channel]! * (1 - s) + s * d * value
  )
  return [...colors, s + d - s * d]
}

function lum([r, g, b]: Rgb): number {
  return 0.3 * r + 0.59 * g + 0.11 * b
}

function setLum(color: Rgb, target: number): Rgb {
  // The weights of lum add up to 1, so adding the same amount to each channel moves the luminosity
  // by just that.
  const add = target - lum(color)
  return clipColor([color[0] + add, color[1] + add, color[2] + add])
}

function clipColor(color: Rgb): Rgb {
  const l = lum(color)
  const n = Math.min(...color)
  const x = Math.max(...color)
  // Pulls channels towards the luminosity, which stays: (1.2, 0.6, 0.6) with 0.78 becomes about
  // (1, 0.69, 0.69).
  return color.map((c) => {
    const raised = n < 0 ? l + ((c - l) * l) / (l - n) : c
    return x > 1 ? l + ((raised - l) * (1 - l)) / (x - l) : raised
  }) as unknown as Rgb
}

function saturation(color: Rgb): number {
  return Math.max(...color) - Math.min(...color)
}

function setSat(color: Rgb, target: number): Rgb {
  const least = Math.min(...color)
  const range = Math.max(...color) - least
  // (0.2, 0.4, 0.6) with target 0.8 becomes (0, 0.4, 0.8); a grey has no range and turns black.
  return color.map((c) => (range > 0 ? ((c - least) * target) / range : 0)) as unknown as Rgb
}
