import type { BarSeriesOption, LineSeriesOption } from "echarts/charts"
import type { ChartRow } from "../data/ChartRow.ts"
import {
  createReferenceLineSeries,
  getReferenceLineBound,
  includeReferenceLines,
  type ChartReferenceLine
} from "../data/referenceLines.ts"
import {
  getChartStackBounds,
  getNumericDataBounds,
  type StackSegment
} from "../data/stackChartData.ts"
import {
  CHART_AXIS_LABEL_STYLE,
  getCategoryLabelInterval,
  getCategoryLabelOverhang,
  getPossibleTicks
} from "../labels/axisLabels.ts"
import { formatChartAxisTick, getUnitAffixes } from "../labels/chartValues.ts"
import type { ChartOption } from "../renderer/chartLibrary.ts"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { makeTooltipOption, renderTooltip } from "../renderer/makeTooltip.ts"

export interface CartesianDrawing extends ChartDrawing {
  readonly variant: "bar" | "line"
  readonly rows: readonly ChartRow[]
  readonly yAxisKeys: readonly string[]
  readonly names: readonly string[]
  /** The x value of a row in words. */
  readonly getCategory: (rowIndex: number) => string
  /** The time of each row, for an axis on which distances mean time. */
  readonly times: readonly (number | undefined)[]
  readonly segments: readonly (readonly StackSegment[])[] | undefined
  readonly referenceLines: readonly ChartReferenceLine[]
  readonly valueRange: readonly [min: number, max: number] | undefined
  readonly locale: string
  readonly unit: string | undefined
  readonly getDisplayValue: (sourceKey: string, rowIndex: number) => string | undefined
}

const sideRoom = 8
const fewestDots = 40

export function makeCartesianOption(drawing: CartesianDrawing): ChartOption {
  const { theme, rows, names, getCategory, yAxisKeys, times, variant, width } = drawing
  const hasTimes = variant === "line" && times.length > 1 && !times.includes(undefined)
  const value = makeValueAxis(drawing)
  const plotWidth = Math.max(0, width - 2 * sideRoom - value.labelWidth)
  const categories = hasTimes ? undefined : rows.map((_, row) => getCategory(row))
  const labelWidths =
    categories?.map((text) => value.measure(text)) ??
    // Dates are all about as long.
    Array.from<number>({ length: rows.length }).fill(value.measure(getCategory(0)))
  const interval = getCategoryLabelInterval({ labelWidths, plotWidth })
  const overhang = getCategoryLabelOverhang({
    interval,
    labelWidths,
    plotWidth,
    valueLabelWidth: value.labelWidth
  })
  const text = { color: theme.muted, fontSize: CHART_AXIS_LABEL_STYLE.fontSize }
  return {
    useUTC: true,
    grid: {
      left: sideRoom + value.labelWidth + CHART_AXIS_LABEL_STYLE.margin + overhang.left,
      right: sideRoom + overhang.right,
      top: 12,
      bottom: 28
    },
    xAxis: {
      type: hasTimes ? "time" : "category",
      data: categories,
      axisTick: { show: false },
      axisLine: { lineStyle: { color: theme.border } },
      splitLine: { show: false },
      axisPointer: { lineStyle: { color: theme.muted, type: "solid" }, label: { show: false } },
      axisLabel: hasTimes
        ? { ...text, hideOverlap: true, formatter: makeTimeFormatter(drawing) }
        : { ...text, interval }
    },
    yAxis: value.axis,
    tooltip: {
      ...makeTooltipOption(theme, drawing.getTooltipCursor),
      trigger: "axis",
      axisPointer: { type: variant === "bar" ? "shadow" : "line" },
      formatter: (params: readonly { readonly dataIndex: number }[]) => {
        const row = params[0]?.dataIndex ?? 0
        return renderTooltip({
          title: getCategory(row),
          lines: yAxisKeys.flatMap((key, index) => {
            const shown = drawing.getDisplayValue(key, row)
            const color = theme.series[index % theme.series.length]!
            return shown === undefined ? [] : [{ color, name: names[index]!, value: shown }]
          })
        })
      }
    },
    series: [
      ...yAxisKeys.map((key, index) => makeSeries(drawing, key, index, hasTimes)),
      ...createReferenceLineSeries(drawing.referenceLines, "y", theme.muted)
    ],
    animationDurationUpdate: rows.length > 500 ? 0 : 160
  }
}

function makeSeries(
  { variant, rows, segments, theme, names, times }: CartesianDrawing,
  key: string,
  index: number,
  hasTimes: boolean
): BarSeriesOption | LineSeriesOption {
  const color = theme.series[index % theme.series.length]!
  // Stacks are drawn by their values; the chart adds them up as we do.
  const values = rows.map((row, at) => segments?.[index]?.[at]?.value ?? row[key])
  const data = values.map((value) => (typeof value === "number" ? value : null))
  const common = {
    name: names[index]!,
    color,
    ...(segments && { stack: "all", stackStrategy: "samesign" as const })
  }
  if (variant === "bar") {
    const radius = segments ? 0 : 2
    return {
      ...common,
      type: "bar",
      data,
      barMaxWidth: 48,
      itemStyle: { borderRadius: [radius, radius, 0, 0] },
      emphasis: { itemStyle: { color } }
    }
  }
  return {
    ...common,
    type: "line",
    data: hasTimes ? data.map((value, at) => [times[at]!, value]) : data,
    lineStyle: { width: 2 },
    symbol: "circle",
    symbolSize: 6,
    showSymbol: rows.length < fewestDots,
    ...(segments && { areaStyle: { opacity: 0.25 } }),
    emphasis: { lineStyle: { width: 2 } }
  }
}

function makeValueAxis(drawing: CartesianDrawing) {
  const { theme, rows, yAxisKeys, segments, referenceLines, valueRange, locale, unit } = drawing
  const bounds = segments ? getChartStackBounds(segments) : getNumericDataBounds(rows, yAxisKeys)
  const isBar = drawing.variant === "bar" || segments !== undefined
  const [least = 0, most = 1] = valueRange ?? [bounds?.min, bounds?.max]
  const [min, max] = includeReferenceLines(
    isBar && !valueRange ? [Math.min(0, least), Math.max(0, most)] : [least, most],
    referenceLines
  ) as readonly [number, number]
  const write = (value: number) => formatChartAxisTick(value, { locale, ...getUnitAffixes(unit) })
  const context = document.createElement("canvas").getContext("2d")
  if (context) context.font = `${CHART_AXIS_LABEL_STYLE.fontSize}px ${theme.fontFamily}`
  const measure = (text: string) => context?.measureText(text).width ?? text.length * 7
  const labelWidth = getPossibleTicks(min, max).reduce(
    (widest, tick) => Math.max(widest, measure(write(tick))),
    0
  )
  const lines = referenceLines.map(({ value }) => value)
  return {
    measure,
    labelWidth: Math.ceil(labelWidth),
    axis: {
      type: "value",
      // Lines show changes: their axis need not begin at 0.
      scale: !isBar,
      min:
        valueRange?.[0] ??
        (lines.length > 0 ? getReferenceLineBound("auto", lines, "min") : undefined),
      max:
        valueRange?.[1] ??
        (lines.length > 0 ? getReferenceLineBound("auto", lines, "max") : undefined),
      splitNumber: 4,
      splitLine: { lineStyle: { color: theme.border } },
      axisLabel: {
        color: theme.muted,
        fontSize: CHART_AXIS_LABEL_STYLE.fontSize,
        margin: CHART_AXIS_LABEL_STYLE.margin,
        formatter: write
      }
    }
  }
}

/** Ticks lie between the rows, so they are written by the same rules as these. */
function makeTimeFormatter({ times, locale }: CartesianDrawing): (time: number) => string {
  const known = times as readonly number[]
  const span = known.at(-1)! - known[0]!
  const day = 86_400_000
  const parts: Intl.DateTimeFormatOptions =
    span < 2 * day
      ? { hour: "numeric", minute: "2-digit" }
      : span < 300 * day
        ? { day: "numeric", month: "short" }
        : span < 2200 * day
          ? { month: "short", year: "numeric" }
          : { year: "numeric" }
  const hasDays = known.every((time) => time % day === 0)
  const format = new Intl.DateTimeFormat(locale, { ...parts, ...(hasDays && { timeZone: "UTC" }) })
  return (time) => format.format(time)
}
