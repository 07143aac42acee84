/*
 * Works out the hexadecimal colour of a fill in a drawing. The base colour, written out or named
 * through the theme, is resolved first; the transforms of the source then run over it one after
 * another. A colour that can't be resolved gives undefined.
 */
import {
  type ColorScheme,
  hexToHsl,
  hexToRgb,
  hslToHex,
  parseColorElement,
  resolveColor,
  rgbToHex,
  type SourceColor,
  type XmlNode
} from "../../office-files/index.ts"

/** What the colours of a drawing refer to. */
export interface DrawingColors {
  readonly theme?: ColorScheme
}

/** Names that stand for a colour of the theme. */
const COLOR_MAP = { bg1: "lt1", tx1: "dk1", bg2: "lt2", tx2: "dk2" }

/** The colour within an element such as "solidFill". Nothing for one that the workbook doesn't have. */
export function drawingMlFillColor(
  fill: XmlNode | undefined,
  colors: DrawingColors
): string | undefined {
  const source = parseColorElement(fill)
  if (!source) return undefined
  // Transforms are taken off so that the base is resolved without them and they are applied once,
  // below.
  const { transforms = [], ...base } = source
  const hex = drawingMlBaseColor(base, colors)
  return hex === undefined ? undefined : applyDrawingMlTransforms(hex, transforms)
}

function drawingMlBaseColor(base: SourceColor, { theme }: DrawingColors): string | undefined {
  const written = base.kind === "srgb" ? base.hex : base.kind === "system" ? base.lastColor : ""
  // Written colours need six hexadecimal digits; a system colour without a last colour fails here.
  if (written !== "" && !/^[\da-f]{6}$/i.test(written ?? "")) return undefined
  const context = { colorMap: COLOR_MAP, ...(theme && { theme: { colorScheme: theme } }) }
  return resolveColor(context, base)?.hex
}

/** Each changes what the one before has left. Opacity is never kept. */
export function applyDrawingMlTransforms(
  hex: string,
  transforms: NonNullable<SourceColor["transforms"]>
): string {
  // Order matters: from lightness 0.5, "lumMod" 75000 and then "lumOff" 25000 give about 0.625;
  // the other way round gives about 0.5625.
  return transforms.reduce((color, { kind, value }) => {
    const part = value / 100_000
    switch (kind) {
      case "lumMod":
        return withLightness(color, (lightness) => lightness * limit(part, 0, 10))
      case "lumOff":
        return withLightness(color, (lightness) => lightness + limit(part, -1, 1))
      case "shade":
        return withChannels(color, (channel) => channel * limit(part, 0, 1))
      case "tint": {
        const kept = limit(part, 0, 1)
        // At 40000 a channel of 100 becomes 100 × 0.4 + 255 × 0.6 = 193.
        return withChannels(color, (channel) => channel * kept + 255 * (1 - kept))
      }
      default:
        return color
    }
  }, hex)
}

const limit = (value: number, least: number, most: number): number =>
  Math.max(least, Math.min(value, most))

function withLightness(hex: string, change: (lightness: number) => number): string {
  const { h, s, l } = hexToHsl(hex)
  // A change may leave the range, as lightness 0.6 doubled does, so the result is cut to 0 to 1.
  return hslToHex(h, s, limit(change(l), 0, 1))
}

function withChannels(hex: string, change: (channel: number) => number): string {
  const [red, green, blue] = hexToRgb(hex)
  return rgbToHex([change(red), change(green), change(blue)])
}
