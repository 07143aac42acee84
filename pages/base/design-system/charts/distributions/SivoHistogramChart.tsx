import { useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { SivoBarChart } from "../cartesian/SivoBarChart.tsx"
import { createTickWriter } from "../labels/chartValues.ts"
import { findLeastDistance } from "../labels/fractionDigits.ts"
import { countBins } from "./countBins.ts"

export interface SivoHistogramChartProps {
  readonly values: readonly number[]
  readonly title?: string | undefined
  readonly className?: string | undefined
}

const series = ["count"]

/** How many values lie in which range. */
export function SivoHistogramChart({ values, title, className }: SivoHistogramChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const data = useMemo(() => {
    const bins = countBins(values)
    const edges = bins.flatMap(({ from, to }) => [from, to])
    const write = createTickWriter(edges, findLeastDistance(edges), { locale })
    return bins.map(({ from, to, count }) => ({
      range: from === to ? write(from) : `${write(from)}–${write(to)}`,
      count
    }))
  }, [values, locale])
  const seriesNames = useMemo(() => ({ count: t("count") }), [t])
  return (
    <SivoBarChart
      data={data}
      xAxis="range"
      yAxisKeys={series}
      seriesNames={seriesNames}
      title={title}
      className={className}
      preserveDataOrder
    />
  )
}
