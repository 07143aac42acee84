/*
 * Joins parsed chart parts with the drawings that place them on sheets. Parts are parsed first and
 * kept by path, and each reference then looks up its model, so several charts may share one model
 * object. Model and fallback start as the same object, and a chart starts out live only where it
 * has no formula to resolve.
 */
import type { SpreadsheetChartPart, SpreadsheetDrawings } from "../drawings/SpreadsheetDrawings.ts"
import { type ParsedChart, parseChartXmlForDisplay } from "./parseChartXmlForDisplay.ts"
import {
  type ChartDisplayModel,
  type ChartDisplayWarning,
  isCategorySeries,
  type SpreadsheetChart
} from "./SpreadsheetChart.ts"

/** The charts of a workbook, each part read once, however many drawings show it. */
export function createSpreadsheetChartsFromDisplayMetadata({
  chartBearingDrawings,
  chartParts,
  theme
}: Pick<SpreadsheetDrawings, "chartBearingDrawings" | "chartParts" | "theme">): {
  readonly charts: readonly SpreadsheetChart[]
  readonly warnings: readonly ChartDisplayWarning[]
} {
  const parsed = new Map<string, ParsedChart>(
    chartParts.map((part) => [part.partPath, parseXlsxChartForDisplay(part)])
  )
  const charts = chartBearingDrawings.flatMap(({ attachment, references }) =>
    references.flatMap(({ id, anchor, zIndex, chartPartPath }): readonly SpreadsheetChart[] => {
      const displayModel = parsed.get(chartPartPath)?.displayModel
      // A reference without a place on the sheet, or to a part that is absent or gave no model, is
      // left out without a warning of its own.
      if (!anchor || !displayModel) return []
      return [
        {
          id,
          anchor,
          zIndex,
          sheetName: attachment.worksheet.name,
          dataState: hasFormulaReferences(displayModel) ? "fallback" : "live",
          displayModel,
          fallbackDisplayModel: displayModel,
          ...(theme && { theme })
        }
      ]
    })
  )
  // Warnings come from the parts, so a part that two drawings show is reported once, and one that
  // none shows is still reported.
  return { charts, warnings: Array.from(parsed.values()).flatMap(({ warnings }) => warnings) }
}

const parseXlsxChartForDisplay = ({ partPath, xml }: SpreadsheetChartPart): ParsedChart =>
  parseChartXmlForDisplay(xml, partPath)

/** Whether anything in a chart comes out of cells. */
export function hasFormulaReferences({ title, series }: ChartDisplayModel): boolean {
  const parts = series.flatMap((one) =>
    isCategorySeries(one)
      ? [one.name, one.categories, one.values]
      : [one.name, one.xValues, one.yValues, one.bubbleSize]
  )
  return [title, ...parts].some((part) => part?.kind === "formula")
}
