import { readSpreadsheetChartText, type SpreadsheetChart } from "#engines/spreadsheet/index.ts"

/** What the author wrote over the chart. */
export const getOwnChartTitle = ({
  displayModel: { title }
}: Pick<SpreadsheetChart, "displayModel">): string | undefined =>
  readSpreadsheetChartText(title, "") || undefined

/** A chart without a title goes by its only series, or by its type. */
export function getSpreadsheetChartTitle(
  chart: Pick<SpreadsheetChart, "displayModel">,
  typeLabel = getSpreadsheetChartTypeLabel(chart)
): string {
  const { series } = chart.displayModel
  const [only] = series.length === 1 ? series : []
  return getOwnChartTitle(chart) ?? readSpreadsheetChartText(only?.name, typeLabel)
}

const TYPE_LABELS: Readonly<Record<SpreadsheetChart["displayModel"]["type"], string>> = {
  column: "Column chart",
  bar: "Bar chart",
  line: "Line chart",
  area: "Area chart",
  combined: "Combined chart",
  pie: "Pie chart",
  doughnut: "Doughnut chart",
  scatter: "Scatter chart",
  bubble: "Bubble chart",
  radar: "Radar chart",
  stock: "Stock chart",
  boxPlot: "Box plot",
  funnel: "Funnel chart",
  histogram: "Histogram",
  treemap: "Treemap",
  waterfall: "Waterfall chart"
}

/** For the assistant, in its language. */
export const getSpreadsheetChartTypeLabel = ({
  displayModel
}: Pick<SpreadsheetChart, "displayModel">): string => TYPE_LABELS[displayModel.type]
