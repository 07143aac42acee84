/*
 * Derives the default colours and outlines of series and points from a chart's style number.
 * parseChartStyle guarantees a whole number from 1 to 48, and the colour arithmetic here relies on
 * that range. A style gives a pattern of scheme colours, styleColor picks from it by index and
 * shades or tints it, and seriesOutline puts the series' own line over the style's outline.
 */
import {
  type ColorContext,
  type ColorTransform,
  getChild,
  resolveColor,
  type ResolvedColor,
  type SourceColor,
  type XmlNode
} from "../../../office-files/index.ts"
import type { Theme } from "../deck/Theme.ts"
import { parseChartLine } from "./chartAreas.ts"
import type { ChartLine, ChartTextStyle } from "./ChartModel.ts"
import { childNumber } from "./chartNumbers.ts"

/** What the colours and texts of one chart are resolved with. */
export interface ChartColorContext extends ColorContext {
  readonly theme?: Partial<Pick<Theme, "colorScheme" | "fontScheme" | "formatScheme">>
  /** 1 to 48. */
  readonly style: number
  /** What all texts of the chart begin with. */
  readonly text?: ChartTextStyle
  /** Colours that are used again get lighter up to here. */
  readonly maxSeriesIndex: number
}

/**
 * The order matters: styles pick an accent by its position here.
 */
const ACCENT_KEYS = ["accent1", "accent2", "accent3", "accent4", "accent5", "accent6"] as const
const GRAY_TINTS = [88500, 55000, 78000, 92500, 70000, 30000]
const STYLE_41_GRAY_TINTS = [5000, 55000, 78000, 15000, 70000, 30000]
const HALF_SHADE: ColorTransform = { kind: "shade", value: 50000 }
const FALLBACK_COLOR: ResolvedColor = { hex: "#4472c4", alpha: 1 }
const HAIRLINE = 9525
const DEFAULT_STYLE = 2

/** Newer programs write the number plus 100 beside it, for those that know. */
export function parseChartStyle(chartSpace: XmlNode | undefined): number {
  const alternates = getChild(chartSpace, "AlternateContent")
  // Zero and missing both fall through to the next source. A Choice of 102 gives 2, and a missing
  // one gives 100 - 100 = 0, so the Fallback is asked.
  const style =
    childNumber(chartSpace, "style") ||
    (childNumber(getChild(alternates, "Choice"), "style") ?? 100) - 100 ||
    childNumber(getChild(alternates, "Fallback"), "style")
  return style && Number.isInteger(style) && style >= 1 && style <= 48 ? style : DEFAULT_STYLE
}

/** The colours that a style takes in turn. */
export function styleColorPattern(style: number): readonly SourceColor[] {
  // Styles repeat in rows of eight: the first column is grey, the second takes all accents in
  // turn, and the other six take one accent each. Style 3 has column 2 and so accent1; style 8 has
  // column 7 and so accent6.
  const column = (style - 1) % 8
  if (column === 0) {
    const tints = style === 41 ? STYLE_41_GRAY_TINTS : GRAY_TINTS
    return tints.map((value) => schemeColor("dk1", { kind: "tint", value }))
  }
  if (column === 1) return ACCENT_KEYS.map((key) => schemeColor(key))
  return [schemeColor(ACCENT_KEYS[column - 2]!)]
}

function schemeColor(scheme: string, ...transforms: readonly ColorTransform[]): SourceColor {
  return { kind: "scheme", scheme, ...(transforms.length > 0 && { transforms }) }
}

/** Of a series or a point. Each turn through the pattern is lighter than the one before. */
export function styleColor(
  colorContext: ChartColorContext,
  index: number,
  maxIndex: number,
  pattern: readonly SourceColor[] = styleColorPattern(colorContext.style)
): ResolvedColor {
  const base = pattern[index % pattern.length]
  if (!base) return FALLBACK_COLOR
  // With six colours and a maxIndex of 11, index 0 is in turn 0 of 0 to 1: (1/3 * 1.4 - 0.7) *
  // 100000 gives -23332, a shade of 76668. Index 6 is in turn 1 and gets 23333, a tint of 76667.
  // When one turn is enough, the change is 0 and the colours stay as they are.
  const turn = Math.floor(index / pattern.length)
  // An index beyond maxIndex extends the range, which keeps turn from passing lastTurn.
  const lastTurn = Math.floor(Math.max(maxIndex, index) / pattern.length)
  const change = Math.trunc((((turn + 1) / (lastTurn + 2)) * 1.4 - 0.7) * 100000 + 0.5)
  const transforms: ColorTransform[] = [...(base.transforms ?? [])]
  if (change < 0) transforms.push({ kind: "shade", value: 100000 + change })
  if (change > 0) transforms.push({ kind: "tint", value: 100000 - change })
  return resolveColor(colorContext, { ...base, transforms }) ?? FALLBACK_COLOR
}

export function styleOutlineColor(
  colorContext: ChartColorContext,
  index: number
): ResolvedColor | undefined {
  const { style, maxSeriesIndex } = colorContext
  if (style >= 9 && style <= 16) return resolveColor(colorContext, schemeColor("lt1"))
  if (style === 33) return resolveColor(colorContext, schemeColor("dk1", HALF_SHADE))
  if (style === 34) {
    const pattern = ACCENT_KEYS.map((key) => schemeColor(key, HALF_SHADE))
    return styleColor(colorContext, index, maxSeriesIndex, pattern)
  }
  // Styles 35 to 40 take accent1 to accent6; for the styles left over the index misses the list
  // and there is no outline.
  const accent = ACCENT_KEYS[style - 35]
  return accent && resolveColor(colorContext, schemeColor(accent, HALF_SHADE))
}

/** What the series says itself lies over what its style says. */
export function seriesOutline(
  spPr: XmlNode | undefined,
  index: number,
  colorContext: ChartColorContext
): ChartLine | undefined {
  const own = parseChartLine(getChild(spPr, "ln"), colorContext)
  const color = styleOutlineColor(colorContext, index)
  // Without an outline colour from the style, the series has only the line it brings itself, if
  // any.
  if (!color) return own
  const width = colorContext.theme?.formatScheme?.lineStyles[0]?.width ?? HAIRLINE
  // The spread comes last so that the series' own fields replace the colour and width of the
  // style.
  return { color, width, ...own }
}
