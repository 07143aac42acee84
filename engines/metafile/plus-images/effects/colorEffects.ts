type Pixels = Uint8Array | Uint8ClampedArray

/** Transforms red, green, blue and alpha by five rows of five: one a channel, the last is added. */
export function applyColorMatrix(
  src: Pixels,
  m: ArrayLike<number>
): Uint8ClampedArray<ArrayBuffer> {
  const out = new Uint8ClampedArray(src.length)
  for (let at = 0; at < src.length; at += 4) {
    const r = src[at]! / 255
    const g = src[at + 1]! / 255
    const b = src[at + 2]! / 255
    const a = src[at + 3]! / 255
    for (let j = 0; j < 4; j++) {
      const value = r * m[j]! + g * m[5 + j]! + b * m[10 + j]! + a * m[15 + j]! + m[20 + j]!
      out[at + j] = Math.round(Math.min(1, Math.max(0, value)) * 255)
    }
  }
  return out
}

/** Replaces the levels of red, green, blue and alpha; a missing table keeps them. */
export function applyChannelTables(
  src: Pixels,
  channels: readonly (Uint8Array | null)[]
): Uint8ClampedArray<ArrayBuffer> {
  const out = new Uint8ClampedArray(src)
  for (const [channel, table] of channels.entries()) {
    if (!table) continue
    for (let at = channel; at < out.length; at += 4) out[at] = table[out[at]!]!
  }
  return out
}

/** Turns the hue by degrees; saturation and lightness go from -100 to 100. */
export function applyHueSaturationLightness(
  src: Pixels,
  hue: number,
  saturation: number,
  lightness: number
): Uint8ClampedArray<ArrayBuffer> {
  const out = new Uint8ClampedArray(src)
  for (let at = 0; at < src.length; at += 4) {
    const [r, g, b] = [src[at]! / 255, src[at + 1]! / 255, src[at + 2]! / 255]
    const [max, min] = [Math.max(r, g, b), Math.min(r, g, b)]
    const light = lighten((max + min) / 2, lightness)
    const range = max - min
    const pure = range === 0 ? 0 : range / (1 - Math.abs(max + min - 1))
    const saturated = Math.min(1, pure * (1 + saturation / 100))
    const turned = hueOf(r, g, b, range) + hue / 60
    const strength = saturated * (1 - Math.abs(2 * light - 1))
    for (let channel = 0; channel < 3; channel++) {
      const level = light + strength * (hueLevel(turned, channel) - 0.5)
      out[at + channel] = Math.round(level * 255)
    }
  }
  return out
}

/** A part of 1, moved by `percent` of the way to 1 or to 0. */
function lighten(part: number, percent: number): number {
  return percent > 0 ? part + ((1 - part) * percent) / 100 : part * (1 + percent / 100)
}

/** In sixths of the colour circle, from red over green to blue. */
function hueOf(r: number, g: number, b: number, range: number): number {
  if (range === 0) return 0
  if (r >= g && r >= b) return (g - b) / range
  return g >= b ? 2 + (b - r) / range : 4 + (r - g) / range
}

/** How much of a channel the pure colour of a hue has, from 0 to 1. */
export function hueLevel(hue: number, channel: number): number {
  const away = (((hue - channel * 2) % 6) + 6) % 6
  return Math.min(1, Math.max(0, 2 - Math.min(away, 6 - away)))
}
