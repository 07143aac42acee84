import { useCallback, useMemo } from "react"
import { formatChartTooltipValue } from "../labels/chartValues.ts"
import { getTooltipFractionDigits } from "../labels/fractionDigits.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { makeTooltipOption, renderTooltip } from "../renderer/makeTooltip.ts"
import { writeShare } from "./writeShare.ts"

export interface PieSlice {
  readonly id: string
  readonly name: string
  readonly value: number
}

export interface SivoPieChartProps {
  readonly data: readonly PieSlice[]
  readonly shape?: "pie" | "donut"
  readonly title?: string | undefined
  readonly unit?: string | undefined
  readonly className?: string | undefined
}

/** The parts of a whole. */
export function SivoPieChart({ data, shape = "pie", title, unit, className }: SivoPieChartProps) {
  const locale = document.documentElement.lang || "en"
  const slices = useMemo(() => data.filter(({ value }) => value > 0), [data])
  const write = useMemo(() => {
    const maximumFractionDigits = getTooltipFractionDigits(slices.map(({ value }) => value))
    return (value: number) =>
      formatChartTooltipValue(value, { locale, maximumFractionDigits, unit })
  }, [slices, locale, unit])
  const total = slices.reduce((sum, { value }) => sum + value, 0)
  const names = useMemo(() => slices.map(({ name }) => name), [slices])
  const makeOption = useCallback(
    ({ theme }: ChartDrawing) => ({
      tooltip: {
        ...makeTooltipOption(theme),
        trigger: "item",
        formatter: ({
          dataIndex,
          color
        }: {
          readonly dataIndex: number
          readonly color: string
        }) => {
          const { name, value } = slices[dataIndex]!
          const shown = `${write(value)} (${writeShare(value / total, locale)})`
          return renderTooltip({ title: "", lines: [{ color, name, value: shown }] })
        }
      },
      series: [
        {
          type: "pie",
          radius: shape === "donut" ? ["56%", "86%"] : "86%",
          // By itself the chart gives equal names equal colours.
          data: slices.map(({ name, value }, index) => ({
            name,
            value,
            itemStyle: { color: theme.series[index % theme.series.length]! }
          })),
          itemStyle: { borderColor: theme.ground, borderWidth: 2 },
          label: { show: false },
          emphasis: { scaleSize: 4 }
        }
      ]
    }),
    [slices, shape, total, locale, write]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={names}
      hasData={slices.length > 0}
      table={{
        head: ["", ""],
        getRows: () =>
          slices.map(({ name, value }) => [
            name,
            `${write(value)} (${writeShare(value / total, locale)})`
          ])
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: slices.length,
          seriesCount: 1,
          describe: (row: number) =>
            `${slices[row]!.name}, ${write(slices[row]!.value)}, ${writeShare(slices[row]!.value / total, locale)}`
        }),
        [slices, write, total, locale]
      )}
    />
  )
}
