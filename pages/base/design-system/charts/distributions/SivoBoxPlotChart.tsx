/*
 * Sums up named lists of numbers as box plots, with outliers as points. `getBoxPlotSummary`
 * condenses each list; a list without a finite number drops out, so the drawing, legend, table and
 * navigation all count positions in `groups`, not in `data`. The component prepares the translated
 * words and one number writer, and `createBoxPlotChartOption` turns them into the chart option
 * without using hooks itself. Tooltip and navigation share `describe`, which keeps their wording
 * the same.
 */
import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { createValueWriter } from "../labels/chartValues.ts"
import { makeNameAxis, makeNumberAxis, PLOT_GRID } from "../labels/plotAxes.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createHoverSquareRenderer } from "../renderer/createHoverSquareRenderer.ts"
import {
  type ChartTooltipItem,
  createChartTooltipDom,
  makeTooltipOption
} from "../renderer/makeTooltip.ts"
import { type BoxPlotSummary, getBoxPlotSummary } from "./getBoxPlotSummary.ts"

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

/** Of a box, in words: from the top to the bottom, as it is drawn. */
const SUMMARY_KEYS = ["max", "q3", "median", "q1", "min", "mean"] as const
/**
 * Translation keys for the figures. "high" and "low" name the ends of the lines, which are not the
 * extremes of the data where outliers lie beyond them.
 */
const labels = {
  max: "high",
  min: "low",
  q1: "q1",
  median: "median",
  q3: "q3",
  mean: "mean"
} as const
const MAX_LISTED_OUTLIERS = 5

/** How values spread: the middle half as a box, the rest as lines, and what lies far out as points. */
export function SivoBoxPlotChart({ data, showLegend, title, className }: SivoBoxPlotChartProps) {
  const t = useUiTranslations("Ui.components.chart")
  const locale = useUiLocale()
  const groups = useMemo(
    () =>
      data.flatMap(({ name, values }) => {
        const box = getBoxPlotSummary(values)
        return box ? [{ name, box }] : []
      }),
    [data]
  )
  // Shared by all groups, so that one limit of decimals holds for the whole chart. The values are
  // looked through at the first call, not while rendering.
  const write = useMemo(
    () => createValueWriter(() => data.flatMap(({ values }) => values), { locale }),
    [data, locale]
  )
  const describe = useCallback(
    (box: BoxPlotSummary) => {
      const rows = SUMMARY_KEYS.map((key) => ({ label: t(labels[key]), value: write(box[key]) }))
      if (box.outliers.length === 0) return rows
      // Outliers come in ascending order, so the smallest five are listed and the rest only
      // counted: seven of them end in "+2", while five leave `others` at 0 and add nothing.
      const listed = box.outliers.slice(0, MAX_LISTED_OUTLIERS).map(write).join(", ")
      const others = box.outliers.length - MAX_LISTED_OUTLIERS
      const value = others > 0 ? `${listed} +${others}` : listed
      return [...rows, { label: t("outlier"), value }]
    },
    [t, write]
  )
  const makeOption = useCallback(
    (drawing: ChartDrawing) =>
      createBoxPlotChartOption(drawing, {
        groups,
        locale,
        outlierLabel: t("outlier"),
        describe,
        write
      }),
    [describe, groups, locale, t, write]
  )
  const names = useMemo(() => groups.map(({ name }) => name), [groups])
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={showLegend ? names : undefined}
      hasData={groups.length > 0}
      table={{
        head: ["", ...SUMMARY_KEYS.map((key) => t(labels[key]))],
        getRows: () =>
          groups.map(({ name, box }) => [name, ...SUMMARY_KEYS.map((key) => write(box[key]))])
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: groups.length,
          seriesCount: 1,
          // `row` is a position in `groups`, within `rowCount`. The outliers are part of this
          // text, whereas the table rows hold the six figures alone.
          describe: (row: number) => {
            const { name, box } = groups[row]!
            return [name, ...describe(box).map((part) => `${part.label} ${part.value}`)].join(", ")
          }
        }),
        [describe, groups]
      )}
    />
  )
}

interface BoxPlotContent {
  readonly groups: readonly { readonly name: string; readonly box: BoxPlotSummary }[]
  readonly locale: string
  readonly outlierLabel: string
  readonly describe: (summary: BoxPlotSummary) => readonly ChartTooltipItem[]
  readonly write: (value: number) => string
}

/**
 * Needs at least one group, because `reduce` without a start value throws on an empty list.
 */
function createBoxPlotChartOption(
  { theme, width }: ChartDrawing,
  { groups, locale, outlierLabel, describe, write }: BoxPlotContent
) {
  const colorOf = (index: number) => seriesColorAt(theme, index)
  // Outliers count as ends too, or the value axis could stop short of them. Reducing pair by pair
  // avoids a call with one argument for each value, of which there may be too many.
  const ends = groups.flatMap(({ box: { min, max, outliers: far } }) => [min, max, ...far])
  const [least, most] = [
    ends.reduce((a, b) => Math.min(a, b)),
    ends.reduce((a, b) => Math.max(a, b))
  ]
  // One flat list for both outlier series, so that their `dataIndex` means the same point. If the
  // first group has outliers 1 and 9 and the second has 4, index 2 is `{ group: 1, value: 4 }`.
  const outliers = groups.flatMap(({ box }, group) =>
    box.outliers.map((value) => ({ group, value }))
  )
  // For a box `dataIndex` counts groups, for the other two series it counts `outliers`. The series
  // type has to be checked before either list is read.
  const formatTooltip = ({ seriesType, dataIndex }: { seriesType: string; dataIndex: number }) => {
    if (seriesType !== "boxplot") {
      const { group, value } = outliers[dataIndex]!
      const item = { label: outlierLabel, value: write(value) }
      return createChartTooltipDom({
        title: groups[group]!.name,
        titleColor: colorOf(group),
        items: [item]
      })
    }
    const { name, box } = groups[dataIndex]!
    return createChartTooltipDom({
      title: name,
      titleColor: colorOf(dataIndex),
      items: describe(box)
    })
  }
  // The five numbers of a box must keep this order, which ECharts expects. `scale` lets the axis
  // leave out zero, so boxes far from it are not squashed. The line series has no visible line and
  // serves for its points only; the custom series gives the same points their hover squares, and
  // its styles are matched to the points by position.
  return {
    grid: PLOT_GRID,
    xAxis: makeNameAxis(
      theme,
      groups.map(({ name }) => name),
      width
    ),
    yAxis: { ...makeNumberAxis(theme, { min: least, max: most, locale }), scale: true },
    tooltip: {
      ...makeTooltipOption(theme),
      trigger: "item",
      formatter: formatTooltip
    },
    series: [
      {
        type: "boxplot",
        boxWidth: [12, 48],
        data: groups.map(({ box: { min, q1, median, q3, max } }, index) => ({
          value: [min, q1, median, q3, max],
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
}
