/*
 * Reads the fill and line of a chart element into flat, resolved colours. Area and line styles
 * share one colour reader, so null means "none" in both, while undefined means that nothing usable
 * was written.
 */
import {
  asEmu,
  type ColorContext,
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  parseColorElement,
  resolveColor,
  type ResolvedColor,
  type SourceColor,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { ChartAreaStyle, ChartLine } from "./ChartModel.ts"
import { toNumber } from "./chartNumbers.ts"

const WHITE: ResolvedColor = { hex: "#ffffff", alpha: 1 }

export function parseChartAreaStyle(
  spPr: XmlNode | undefined,
  colorContext: ColorContext
): ChartAreaStyle | undefined {
  // A picture has no single colour to read, so white stands in for it.
  const fill = hasChild(spPr, "blipFill") ? WHITE : parseChartFillColor(spPr, colorContext)
  const line = parseChartLine(getChild(spPr, "ln"), colorContext)
  // A null fill still makes a style: "none" must not be lost as if it were unsaid.
  return fill === undefined && !line ? undefined : withoutUndefined({ fill, line })
}

/** Charts are painted in flat colours: gradients and patterns give one of theirs. Null is "none". */
export function parseChartFillColor(
  parent: XmlNode | undefined,
  colorContext: ColorContext
): ResolvedColor | null | undefined {
  if (hasChild(parent, "noFill")) return null
  const pattern = getChild(parent, "pattFill")
  const color =
    parseColorElement(getChild(parent, "solidFill")) ??
    firstGradientStopColor(getChild(parent, "gradFill")) ??
    parseColorElement(getChild(pattern, "bgClr")) ??
    parseColorElement(getChild(pattern, "fgClr"))
  return color && resolveColor(colorContext, color)
}

/**
 * Takes the stop with the lowest position, not the first in the file: of 100000, 0 and 50000 it is
 * the one at 0. Stops without a readable position count as last, yet one is taken if there is
 * nothing better, and on a tie the earlier one stays.
 */
export function firstGradientStopColor(gradFill: XmlNode | undefined): SourceColor | undefined {
  let first: XmlNode | undefined
  let firstPosition = Infinity
  for (const stop of getChildArray(getChild(gradFill, "gsLst"), "gs")) {
    const position = toNumber(getAttr(stop, "pos")?.replace(/%$/, "")) ?? Infinity
    if (first !== undefined && position >= firstPosition) continue
    first = stop
    firstPosition = position
  }
  return parseColorElement(first)
}

export function parseChartLine(
  ln: XmlNode | undefined,
  colorContext: ColorContext
): ChartLine | undefined {
  const color = parseChartFillColor(ln, colorContext)
  const width = toNumber(getAttr(ln, "w"))
  const hasWidth = width !== undefined && width >= 0
  const dashStyle = getAttr(getChild(ln, "prstDash"), "val")
  // "solid" counts as no dash, so a line that says only this gives undefined.
  const isDashed = dashStyle !== undefined && dashStyle !== "solid"
  if (color === undefined && !hasWidth && !isDashed) return undefined
  return withoutUndefined({
    color,
    width: hasWidth ? asEmu(width) : undefined,
    dashStyle: isDashed ? dashStyle : undefined
  })
}
