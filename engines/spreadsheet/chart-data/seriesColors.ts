import { type ColorScheme, resolveColor, type SourceColor } from "../../office-files/index.ts"
import {
  type CategoryChartSeries,
  type ChartSeries,
  isCategorySeries
} from "../charts/SpreadsheetChart.ts"

/** Which colour of a series its shapes have: lines that of the line, all others that of the fill. */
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
  const color = preferredColor === "fill" ? (fill ?? line) : (line ?? fill)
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
  const fills: CategoryChartSeries["pointFills"] = isCategorySeries(series)
    ? series.pointFills
    : undefined
  return new Map(
    Array.from(fills ?? []).flatMap(([index, fill]) => {
      const color = toCssColor(fill, theme)
      return color === undefined ? [] : [[index, color] as const]
    })
  )
}

function toCssColor(color: SourceColor, theme: ColorScheme | undefined): string | undefined {
  const context = { colorMap: COLOR_MAP, ...(theme && { theme: { colorScheme: theme } }) }
  const resolved = resolveColor(context, color)
  if (!resolved) return undefined
  const alpha = Math.round(255 * Math.max(0, Math.min(1, resolved.alpha)))
  return alpha === 255 ? resolved.hex : `${resolved.hex}${alpha.toString(16).padStart(2, "0")}`
}
