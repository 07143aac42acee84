/*
 * Works out colour, size, weight, slant, capitals and font for the texts of a chart by laying
 * written run properties over a base style. parseChartSpaceText makes the base for the whole
 * chart, and parseChartText takes it to style the title, legend and axes. Both go through
 * textStyleOver, where a property that is missing or unusable leaves the value of the base. The
 * chart's own text properties are read in both steps, so both need the same chart space.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  parseColorElement,
  resolveColor,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { ChartText, ChartTextStyle } from "./ChartModel.ts"
import { toFlag, toNumber } from "./chartNumbers.ts"
import type { ChartColorContext } from "./chartStyles.ts"

type TextContext = Omit<ChartColorContext, "style" | "text" | "maxSeriesIndex">

/** Where the texts of a chart get their looks from. */
export interface ChartTextElements {
  readonly title?: XmlNode | undefined
  readonly legend?: XmlNode | undefined
  readonly categoryAxis?: XmlNode | undefined
  readonly valueAxis?: XmlNode | undefined
}

/** In points. */
const TITLE_SIZE = 18
const BASE_SIZE = 10

/** What all texts of the chart begin with. The last styles have a dark ground. */
export function parseChartSpaceText(
  chartSpace: XmlNode | undefined,
  style: number,
  colorContext: TextContext
): ChartTextStyle | undefined {
  // Styles up to 40 write in the theme's tx1 and those above in lt1. If that can't be resolved
  // there is no base, and the caller then leaves out the texts' styles altogether.
  const color = resolveColor(colorContext, { kind: "scheme", scheme: style <= 40 ? "tx1" : "lt1" })
  if (!color) return undefined
  const fontFamily = colorContext.theme?.fontScheme?.minorLatin || undefined
  const base = withoutUndefined({ color, size: BASE_SIZE, bold: false, fontFamily })
  return textStyleOver(defaultRunProperties(getChild(chartSpace, "txPr")), base, colorContext)
}

export function parseChartText(
  chartSpace: XmlNode | undefined,
  chartText: ChartTextStyle,
  { title, legend, categoryAxis, valueAxis }: ChartTextElements,
  colorContext: TextContext
): Required<ChartText> {
  // The merged style no longer tells a written size from the default one, so the raw properties
  // are read again.
  const own = defaultRunProperties(getChild(chartSpace, "txPr"))
  const hasOwnSize = (toNumber(getAttr(own, "sz")) ?? 0) > 0
  // A written chart size scales the title: sz="1000" is 10 points, which makes a title of 12.
  // Without one the title has 18 points. It is bold unless the chart itself writes b, whose value
  // then counts.
  const titleBase = {
    ...chartText,
    size: hasOwnSize ? chartText.size * 1.2 : TITLE_SIZE,
    bold: getAttr(own, "b") === undefined || chartText.bold
  }
  const styleOf = (element: XmlNode | undefined) =>
    textStyleOver(defaultRunProperties(getChild(element, "txPr")), chartText, colorContext)
  return {
    title: titleTextStyle(title, titleBase, colorContext),
    legend: styleOf(legend),
    categoryAxis: styleOf(categoryAxis),
    valueAxis: styleOf(valueAxis)
  }
}

export function titleTextStyle(
  titleNode: XmlNode | undefined,
  base: ChartTextStyle,
  colorContext: TextContext
): ChartTextStyle {
  const rich = getChild(getChild(titleNode, "tx"), "rich")
  const firstRun = getChild(getChild(rich, "p"), "r")
  // Later entries win: first the title's txPr, then the defaults of its rich text, then the first
  // run of its first paragraph. Runs after that one have no say.
  return [
    defaultRunProperties(getChild(titleNode, "txPr")),
    defaultRunProperties(rich),
    getChild(firstRun, "rPr")
  ].reduce((style: ChartTextStyle, own) => textStyleOver(own, style, colorContext), base)
}

/** The first paragraph that has any counts. */
export function defaultRunProperties(textBody: XmlNode | undefined): XmlNode | undefined {
  // A paragraph without defRPr is passed over, not taken as an answer.
  for (const paragraph of getChildArray(textBody, "p")) {
    const properties = getChild(getChild(paragraph, "pPr"), "defRPr")
    if (properties !== undefined) return properties
  }
  return undefined
}

export function textStyleOver(
  properties: XmlNode | undefined,
  base: ChartTextStyle,
  colorContext: TextContext
): ChartTextStyle {
  if (properties === undefined) return base
  const color = parseColorElement(getChild(properties, "solidFill"))
  // Written in hundredths of a point, so 1200 becomes 12. A missing or unreadable size becomes 0,
  // which the check below turns into the size of the base.
  const size = (toNumber(getAttr(properties, "sz")) ?? 0) / 100
  const flag = (name: string) => {
    const text = getAttr(properties, name)
    return text === undefined ? undefined : toFlag(text)
  }
  const cap = getAttr(properties, "cap")
  // A written cap of any other value than these two clears the capitals of the base. Small
  // capitals count as full ones.
  const caps = cap === undefined ? base.caps : cap === "all" || cap === "small"
  return withoutUndefined({
    color: (color && resolveColor(colorContext, color)) ?? base.color,
    size: size > 0 ? size : base.size,
    bold: flag("b") ?? base.bold,
    italic: (flag("i") ?? base.italic) ? (true as const) : undefined,
    caps: caps ? (true as const) : undefined,
    fontFamily: latinTypeface(getChild(properties, "latin"), colorContext) ?? base.fontFamily
  })
}

export function latinTypeface(
  latin: XmlNode | undefined,
  { theme }: TextContext
): string | undefined {
  const typeface = getAttr(latin, "typeface")
  if (typeface === "+mj-lt") return theme?.fontScheme?.majorLatin || undefined
  if (typeface === "+mn-lt") return theme?.fontScheme?.minorLatin || undefined
  // Signs with a plus that aren't known here give nothing, as does an empty name, so the caller
  // keeps its base font instead of asking for a font called "+xx".
  return typeface === "" || typeface?.startsWith("+") ? undefined : typeface
}
