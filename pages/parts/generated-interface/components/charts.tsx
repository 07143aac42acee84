/*
 * Fits two kinds of chart to what a model writes: one picks bars or lines, the other gives pie
 * slices their ids.
 */
import { useMemo } from "react"
import {
  SivoBarChart,
  SivoLineChart,
  SivoPieChart,
  type CartesianChartProps,
  type SivoPieChartProps
} from "../../../base/design-system/index.ts"

interface LLMChartProps extends CartesianChartProps {
  readonly variant?: string | undefined
}

export function LLMChart({ variant, ...chartProps }: LLMChartProps) {
  // Anything but "bar" draws lines, a missing variant too.
  const Chart = variant === "bar" ? SivoBarChart : SivoLineChart
  return <Chart {...chartProps} data-llm-ui-fluid />
}

interface LLMPieChartProps extends Omit<SivoPieChartProps, "data"> {
  readonly data: readonly { readonly name: string; readonly value: number }[]
}

export function LLMPieChart({ data, ...chartProps }: LLMPieChartProps) {
  // The place in the list is the id, so two slices with the same name stay apart.
  const slices = useMemo(
    () => data.map((slice, index) => ({ ...slice, id: String(index) })),
    [data]
  )
  return (
    <div data-llm-ui-fluid className="min-w-0">
      <SivoPieChart {...chartProps} data={slices} />
    </div>
  )
}
