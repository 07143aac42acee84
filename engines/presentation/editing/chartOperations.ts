/*
 * Gives a chart new data in two parts of the package: the chart's own XML and the workbook
 * embedded for it. The chart comes first, because that pass also finds the workbook's path and
 * learns how the old data stood in the sheet, and the sheet writer needs both.
 */
import { changePartBytes, changePartXml } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { withPackage } from "./changeDeck.ts"
import type { ChartData } from "./charts/ChartData.ts"
import { requireChartPartPath, requireWorkbookPartPath } from "./charts/locateChart.ts"
import { relationshipIdOf } from "./charts/relationshipIdOf.ts"
import { writeChartSeries, type ShownData } from "./charts/writeChartSeries.ts"
import { writeChartSheet } from "./charts/writeChartSheet.ts"

/** Gives a chart other data: what it shows, and the workbook that people open to edit them. */
export function setChartData(
  source: PptxSourceModel,
  handle: SourceHandle,
  data: ChartData
): PptxSourceModel {
  // Filled in while the chart's XML is open, and read only after that.
  const { packageGraph: graph } = source
  const chartPath = requireChartPartPath(source, handle)
  let shown: ShownData | undefined
  let workbookPath = ""
  const charted = changePartXml(graph, chartPath, (chartSpace) => {
    const link = chartSpace.child("externalData")
    // A chart that names no workbook gives undefined here and is refused before its series are
    // touched.
    workbookPath = requireWorkbookPartPath(graph, chartPath, link && relationshipIdOf(link))
    shown = writeChartSeries(chartSpace, data)
  })
  // Starts from the package with the changed chart, so that the result holds both changes.
  return withPackage(
    source,
    changePartBytes(charted, workbookPath, (workbook) => writeChartSheet(workbook, data, shown!))
  )
}
