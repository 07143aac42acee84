import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { CHART_AXIS_LABEL_STYLE, chooseTickStep, getPossibleTicks } from "../labels/axisLabels.ts"
import { createTickWriter, createValueWriter } from "../labels/chartValues.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { createHoverSquareRenderer } from "../renderer/createHoverSquareRenderer.ts"
import { makeTooltipOption, renderTooltip } from "../renderer/makeTooltip.ts"
import { measureBox } from "./quartiles.ts"

export interface BoxPlotGroup {
  readonly name: string
  readonly values: readonly number[]
}

export interface SivoBoxPlotChartProps {
  readonly data: readonly BoxPlotGroup[]
  readonly showLegend?: boolean | undefined
  readonly title?: string | undefined
  readonly className?: string | undefined
}

const parts = ["high", "q3", "median", "q1", "low"] as const

/** How values spread: the middle half as a box, the rest as lines, and what lies far out as points. */
export function SivoBoxPlotChart({ data, showLegend, title, className }: SivoBoxPlotChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const groups = useMemo(
    () =>
      data.flatMap(({ name, values }) => {
        const box = measureBox(values)
        return box ? [{ name, box }] : []
      }),
    [data]
  )
  const write = useMemo(
    () => createValueWriter(() => data.flatMap(({ values }) => values), { locale }),
    [data, locale]
  )
  const makeOption = useCallback(
    ({ theme }: ChartDrawing) => {
      const label = { color: theme.muted, fontSize: CHART_AXIS_LABEL_STYLE.fontSize }
      const colorOf = (index: number) => theme.series[index % theme.series.length]!
      const ends = groups.flatMap(({ box: { low, high, outliers: far } }) => [low, high, ...far])
      const [least, most] = [
        ends.reduce((a, b) => Math.min(a, b)),
        ends.reduce((a, b) => Math.max(a, b))
      ]
      const writeTick = createTickWriter(
        getPossibleTicks(least, most),
        chooseTickStep(most - least),
        { locale }
      )
      const outliers = groups.flatMap(({ box }, group) =>
        box.outliers.map((value) => ({ group, value }))
      )
      return {
        grid: {
          left: 12,
          right: 12,
          top: 12,
          bottom: 8,
          outerBoundsMode: "same",
          outerBoundsContain: "axisLabel"
        },
        xAxis: {
          type: "category",
          data: groups.map(({ name }) => name),
          axisLabel: { ...label, hideOverlap: true, overflow: "truncate", width: 120 },
          axisTick: { show: false },
          axisLine: { lineStyle: { color: theme.border } }
        },
        yAxis: {
          type: "value",
          scale: true,
          splitNumber: 4,
          splitLine: { lineStyle: { color: theme.border } },
          axisLabel: {
            ...label,
            formatter: writeTick
          }
        },
        tooltip: {
          ...makeTooltipOption(theme),
          trigger: "item",
          formatter: ({ seriesType, dataIndex }: { seriesType: string; dataIndex: number }) => {
            if (seriesType !== "boxplot") {
              const { group, value } = outliers[dataIndex]!
              const { name } = groups[group]!
              const line = { color: colorOf(group), name: t("outlier"), value: write(value) }
              return renderTooltip({ title: name, lines: [line] })
            }
            const { name, box } = groups[dataIndex]!
            const lines = parts.map((part) => {
              return { color: colorOf(dataIndex), name: t(part), value: write(box[part]) }
            })
            return renderTooltip({ title: name, lines })
          }
        },
        series: [
          {
            type: "boxplot",
            boxWidth: [12, 48],
            data: groups.map(({ box: { low, q1, median, q3, high } }, index) => ({
              value: [low, q1, median, q3, high],
              itemStyle: { color: theme.ground, borderColor: colorOf(index), borderWidth: 1.5 }
            }))
          },
          {
            type: "line",
            lineStyle: { width: 0 },
            symbol: "circle",
            symbolSize: 5,
            showAllSymbol: true,
            data: outliers.map(({ group, value }) => ({
              value: [group, value],
              itemStyle: { color: colorOf(group) }
            }))
          },
          {
            type: "custom",
            data: outliers.map(({ group, value }) => [group, value]),
            renderItem: createHoverSquareRenderer(
              outliers.map(({ group }) => ({
                fillColor: colorOf(group),
                strokeColor: theme.ground,
                opacity: 0.35
              }))
            )
          }
        ]
      }
    },
    [groups, locale, t, write]
  )
  const names = useMemo(() => groups.map(({ name }) => name), [groups])
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={showLegend ? names : undefined}
      hasData={groups.length > 0}
      table={{
        head: ["", ...parts.map((part) => t(part))],
        getRows: () =>
          groups.map(({ name, box }) => [name, ...parts.map((part) => write(box[part]))])
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: groups.length,
          seriesCount: 1,
          describe: (row: number) => {
            const { name, box } = groups[row]!
            return [name, ...parts.map((part) => `${t(part)} ${write(box[part])}`)].join(", ")
          }
        }),
        [groups, t, write]
      )}
    />
  )
}
