/*
 * Reads the high-low lines and the up and down bars of a line chart, with their formatting.
 */
import { getChild, withoutUndefined, type XmlNode } from "../../../office-files/index.ts"
import { parseChartAreaStyle, parseChartLine } from "./chartAreas.ts"
import type { ChartModel, ChartUpDownBars } from "./ChartModel.ts"
import { childNumber } from "./chartNumbers.ts"
import type { ChartColorContext } from "./chartStyles.ts"

/**
 * An empty object says that the lines exist without a line style of their own; undefined says that
 * there are none.
 */
export function parseHighLowLines(
  lineChart: XmlNode | undefined,
  context: ChartColorContext
): ChartModel["highLowLines"] {
  const lines = getChild(lineChart, "hiLowLines")
  if (lines === undefined) return undefined
  const line = parseChartLine(getChild(getChild(lines, "spPr"), "ln"), context)
  return line ? { line } : {}
}

/**
 * Bars that are there but say nothing still give an object, so its presence alone means that the
 * chart has them.
 */
export function parseUpDownBars(
  lineChart: XmlNode | undefined,
  context: ChartColorContext
): ChartUpDownBars | undefined {
  const bars = getChild(lineChart, "upDownBars")
  if (bars === undefined) return undefined
  const area = (name: string) =>
    parseChartAreaStyle(getChild(getChild(bars, name), "spPr"), context)
  return withoutUndefined({
    gapWidth: childNumber(bars, "gapWidth"),
    up: area("upBars"),
    down: area("downBars")
  })
}
