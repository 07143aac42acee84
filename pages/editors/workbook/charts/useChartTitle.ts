import type { SpreadsheetChart } from "#engines/spreadsheet/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getSpreadsheetChartTitle } from "./chartTexts.ts"

type TitledChart = Pick<SpreadsheetChart, "displayModel">

/** Names charts to whoever looks at them, in their language. */
export function useChartTitle(): (chart: TitledChart) => string {
  const t = useTranslations("Spreadsheet.charts")
  return (chart) => getSpreadsheetChartTitle(chart, t(chart.displayModel.type))
}
