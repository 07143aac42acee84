/** Each from 0 to 1; half a turn of hue is 0.5. */
export interface Hsl {
  readonly h: number
  readonly s: number
  readonly l: number
}

/** Three bytes. */
export type Rgb = readonly [red: number, green: number, blue: number]

export function hexToRgb(hex: string): Rgb {
  // The "#" must be there: from "4F81BD" this would cut off the 4.
  const value = Number.parseInt(hex.slice(1), 16)
  return [value >> 16, (value >> 8) & 255, value & 255]
}

/** Halves are rounded up. */
export function rgbToHex([red, green, blue]: Rgb): string {
  // Clamped before the shifts, so that no channel spills into its neighbour.
  const value = (toByte(red) << 16) | (toByte(green) << 8) | toByte(blue)
  return `#${value.toString(16).toUpperCase().padStart(6, "0")}`
}

const toByte = (channel: number): number => Math.min(255, Math.max(0, Math.round(channel)))

export function hexToHsl(hex: string): Hsl {
  const rgb = hexToRgb(hex)
  const red = rgb[0] / 255
  const green = rgb[1] / 255
  const blue = rgb[2] / 255
  const max = Math.max(red, green, blue)
  const min = Math.min(red, green, blue)
  const l = (max + min) / 2
  // Greys end here, as a range of 0 would be divided by below.
  if (max === min) return { h: 0, s: 0, l }
  const range = max - min
  const s = l > 0.5 ? range / (2 - max - min) : range / (max + min)
  // Counted in sixths of a turn. The 6 keeps hues between magenta and red from being negative:
  // #FF0080 gives (-0.502 + 6) / 6, about 0.916.
  if (max === red) return { h: ((green - blue) / range + (green < blue ? 6 : 0)) / 6, s, l }
  if (max === green) return { h: ((blue - red) / range + 2) / 6, s, l }
  return { h: ((red - green) / range + 4) / 6, s, l }
}

export function hslToHex(h: number, s: number, l: number): string {
  if (s === 0) return rgbToHex([l * 255, l * 255, l * 255])
  const q = l < 0.5 ? l * (1 + s) : l + s - l * s
  // q is the highest channel and p the lowest: s 1 and l 0.5 give 1 and 0.
  const p = 2 * l - q
  const channel = (turn: number) => {
    // A third more or less leaves the range by less than a turn, so one step brings it back.
    const t = turn < 0 ? turn + 1 : turn > 1 ? turn - 1 : turn
    if (t < 1 / 6) return p + (q - p) * 6 * t
    if (t < 1 / 2) return q
    if (t < 2 / 3) return p + (q - p) * (2 / 3 - t) * 6
    return p
  }
  return rgbToHex([channel(h + 1 / 3) * 255, channel(h) * 255, channel(h - 1 / 3) * 255])
}
