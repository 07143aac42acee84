import {
  type ColorScheme,
  hexToHsl,
  hslToHex,
  resolveColor,
  type SourceColor
} from "../../office-files/index.ts"
import { type ChartSeries, isCategorySeries } from "../charts/SpreadsheetChart.ts"

/** Which colour of a series its shapes have: lines that of the line or of their marks, all others that of the fill. */
export type PreferredSeriesColor = "fill" | "line"

const COLOR_MAP = { bg1: "lt1", tx1: "dk1", bg2: "lt2", tx2: "dk2" }
const ACCENTS = 6
/** From the seventh series on the accents come again, darker first and then lighter. */
const SHADES: readonly SourceColor["transforms"][] = [
  undefined,
  [{ kind: "lumMod", value: 60_000 }],
  [
    { kind: "lumMod", value: 80_000 },
    { kind: "lumOff", value: 20_000 }
  ]
]

/** A colour for style sheets. Nothing for one that the file leaves to the application. */
export function getSupportedSeriesColor(
  { style: { fill, line } }: Pick<ChartSeries, "style">,
  preferredColor: PreferredSeriesColor,
  theme: ColorScheme | undefined
): string | undefined {
  const color = preferredColor === "fill" ? fill : (line ?? fill)
  return color && toCssColor(color, theme)
}

/** The colour that the application gives to what has none, by its place. */
export function getAutomaticSeriesColor(
  place: number,
  theme: ColorScheme | undefined
): string | undefined {
  const transforms = SHADES[Math.floor(place / ACCENTS) % SHADES.length]
  const scheme = `accent${(place % ACCENTS) + 1}`
  return toCssColor({ kind: "scheme", scheme, ...(transforms && { transforms }) }, theme)
}

/** Of points that have a colour of their own, by index. */
export function getPointColors(
  series: ChartSeries,
  theme: ColorScheme | undefined
): ReadonlyMap<number, string> {
  if (!isCategorySeries(series)) return new Map()
  const { plot, pointFills, values } = series
  const places = plot?.hasManyColors ? (values?.levels[0]?.points ?? []) : []
  const colors = [
    ...places.map(({ index }) => [index, getAutomaticSeriesColor(index, theme)] as const),
    ...Array.from(pointFills ?? [], ([index, fill]) => [index, toCssColor(fill, theme)] as const)
  ]
  return new Map(
    colors.flatMap(([index, color]) => (color === undefined ? [] : [[index, color] as const]))
  )
}

/** On a dark page, what is almost black and what is almost white change places, as they do in cells. */
export function getColorOnDark(color: string): string {
  const { h, s, l } = hexToHsl(color.slice(0, 7))
  const isSeen = l > 0.35 && l < 0.8
  // White becomes the ground itself, since it may be there to hide something.
  return isSeen ? color : `${hslToHex(h, s, 1 - 0.86 * l)}${color.slice(7)}`
}

function toCssColor(color: SourceColor, theme: ColorScheme | undefined): string | undefined {
  const context = { colorMap: COLOR_MAP, ...(theme && { theme: { colorScheme: theme } }) }
  const resolved = resolveColor(context, color)
  if (!resolved) return undefined
  const alpha = Math.round(255 * Math.max(0, Math.min(1, resolved.alpha)))
  return alpha === 255 ? resolved.hex : `${resolved.hex}${alpha.toString(16).padStart(2, "0")}`
}
