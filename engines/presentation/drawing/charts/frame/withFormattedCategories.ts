/*
 * Formats the categories with the chart's number format. Blank ones stay as they are, since Number
 * would turn them into 0, and so do those the formatter has no result for.
 */
import { formatNumberCode } from "../../../base/number-formats/formatNumberCode.ts"
import type { RendererChart } from "../../model/RendererChart.ts"

/** Years, dates and other numbers as the chart shows them. */
export function withFormattedCategories(chart: RendererChart): RendererChart {
  const { categoryFormatCode, categories, date1904 } = chart
  if (categoryFormatCode === undefined) return chart
  return {
    ...chart,
    categories: categories.map((category) =>
      category.trim() === ""
        ? category
        : (formatNumberCode(Number(category), categoryFormatCode, date1904) ?? category)
    )
  }
}
