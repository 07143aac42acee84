import { namedColors } from "./namedColors.ts"

/** Parts of the whole, from 0 to 1. */
export interface Color {
  readonly red: number
  readonly green: number
  readonly blue: number
  readonly alpha: number
}

const hexadecimal = /^#(?:[\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/
const functional = /^(rgba?|hsla?)\(([^()]*)\)$/

/** How light a colour is, from 0 to 1, and how opaque. Nothing for a text that is no known colour. */
export function parseColorBrightness(
  text: string
): readonly [brightness: number, alpha: number] | undefined {
  const color = parseColor(text)
  if (!color) return undefined
  const { red, green, blue, alpha } = color
  // As the eye weighs the light of each, and not its number: equal steps of grey are equal steps here.
  const brightness = Math.sqrt(0.2126 * red ** 2 + 0.7152 * green ** 2 + 0.0722 * blue ** 2)
  return Number.isNaN(brightness) || Number.isNaN(alpha) ? undefined : [brightness, alpha]
}

/** Reads names, hexadecimal digits, and `rgb()` and `hsl()`. */
export function parseColor(text: string): Color | undefined {
  const color = text.trim().toLowerCase()
  const named = namedColors.get(color.replace("grey", "gray"))
  if (named) return readHexadecimal(named)
  return hexadecimal.test(color) ? readHexadecimal(color.slice(1)) : readFunction(color)
}

function readHexadecimal(written: string): Color {
  const digits = written.length < 6 ? written.replaceAll(/./g, "$&$&") : written
  const channel = (at: number) => Number.parseInt(digits.slice(at, at + 2), 16) / 255
  const alpha = digits.length === 8 ? channel(6) : 1
  return { red: channel(0), green: channel(2), blue: channel(4), alpha }
}

const fraction = (part: string, whole: number): number =>
  part.endsWith("%") ? Number(part.slice(0, -1)) / 100 : Number(part) / whole

function readFunction(color: string): Color | undefined {
  const [, name, list = ""] = functional.exec(color) ?? []
  const parts = list.split(/[\s,/]+/).filter(Boolean)
  if (!name || parts.length < 3 || parts.length > 4) return undefined
  const alpha = parts[3] === undefined ? 1 : fraction(parts[3], 1)
  if (!name.startsWith("hsl")) {
    const [red, green, blue] = parts.map((part) => fraction(part, 255))
    return { red: red!, green: green!, blue: blue!, alpha }
  }
  const degrees = Number(parts[0]!.replace(/deg$/, ""))
  const hue = (((degrees % 360) + 360) % 360) / 30
  const [saturation, lightness] = [fraction(parts[1]!, 100), fraction(parts[2]!, 100)]
  const reach = saturation * Math.min(lightness, 1 - lightness)
  const channel = (n: number) => {
    const k = (n + hue) % 12
    return lightness - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1))
  }
  return { red: channel(0), green: channel(8), blue: channel(4), alpha }
}
