/**
 * Estimates from a CSS colour how light it is, so that a readable text colour can be chosen for
 * it. A few names at either end count as plain black or white; other texts have to be hexadecimal,
 * rgb or hsl, which become channels from which one weighted sum is taken. Other colour names give
 * undefined.
 */
const darkest = new Set([
  "black",
  "navy",
  "midnightblue",
  "darkblue",
  "darkslategray",
  "indigo",
  "maroon"
])
const lightest = new Set([
  "white",
  "snow",
  "ivory",
  "azure",
  "ghostwhite",
  "floralwhite",
  "mintcream"
])

const hexadecimal = /^#(?:[\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/
const functional = /^(rgba?|hsla?)\(([^()]*)\)$/

/** How light a colour is, from 0 to 1, and how opaque. Nothing for a text that is no known colour. */
export function parseColorBrightness(
  text: string
): readonly [brightness: number, alpha: number] | undefined {
  const color = text.trim().toLowerCase()
  const word = color.replace("grey", "gray")
  if (darkest.has(word)) return [0, 1]
  if (lightest.has(word)) return [1, 1]
  const channels = hexadecimal.test(color) ? readHexadecimal(color) : readFunction(color)
  if (!channels) return undefined
  const [red, green, blue, alpha] = channels
  // As the eye weighs them.
  const brightness = 0.299 * red + 0.587 * green + 0.114 * blue
  // Parts that are no numbers come through the arithmetic as NaN and are turned away here.
  return Number.isNaN(brightness) || Number.isNaN(alpha) ? undefined : [brightness, alpha]
}

type Channels = readonly [red: number, green: number, blue: number, alpha: number]

function readHexadecimal(color: string): Channels {
  // Short forms double each digit: "#000d" becomes "000000dd", with an alpha of 221 / 255.
  const digits = color.length < 6 ? color.slice(1).replaceAll(/./g, "$&$&") : color.slice(1)
  const channel = (at: number) => Number.parseInt(digits.slice(at, at + 2), 16) / 255
  return [channel(0), channel(2), channel(4), digits.length === 8 ? channel(6) : 1]
}

const fraction = (part: string, whole: number): number =>
  part.endsWith("%") ? Number(part.slice(0, -1)) / 100 : Number(part) / whole

function readFunction(color: string): Channels | undefined {
  const [, name, list = ""] = functional.exec(color) ?? []
  const parts = list.split(/[\s,/]+/).filter(Boolean)
  if (!name || parts.length < 3 || parts.length > 4) return undefined
  const alpha = parts[3] === undefined ? 1 : fraction(parts[3], 1)
  if (!name.startsWith("hsl")) {
    const [red, green, blue] = parts.map((part) => fraction(part, 255))
    return [red!, green!, blue!, alpha]
  }
  const degrees = Number(parts[0]!.replace(/deg$/, ""))
  // In steps of 30 degrees, from 0 up to 12. The second remainder brings negative angles round:
  // -30 becomes 330, so 11.
  const hue = (((degrees % 360) + 360) % 360) / 30
  const [saturation, lightness] = [fraction(parts[1]!, 100), fraction(parts[2]!, 100)]
  const reach = saturation * Math.min(lightness, 1 - lightness)
  // Each channel runs the same curve from another starting point. For hsl(120 100% 50%) the hue is
  // 4 and the reach 0.5: red and blue come to 0, green to 1.
  const channel = (n: number) => {
    const k = (n + hue) % 12
    return lightness - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1))
  }
  return [channel(0), channel(8), channel(4), alpha]
}
