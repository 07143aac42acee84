import type { BarSeriesOption, LineSeriesOption } from "echarts/charts"
import { isFiniteNumber, type ChartRow } from "../data/ChartRow.ts"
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
  chooseTickStep,
  createLabelMeasure,
  getCategoryLabelInterval,
  getCategoryLabelOverhang,
  getLabelStyle,
  getPossibleTicks,
  VERTICAL_LABEL_GAP_PX
} from "../labels/axisLabels.ts"
import { createTickWriter, getUnitAffixes } from "../labels/chartValues.ts"
import { cutName } from "../labels/cutName.ts"
import { makeTimeTicks } from "../labels/makeTimeTicks.ts"
import { LEAST_WRAPPED_WIDTH, wrapName } from "../labels/wrapName.ts"
import type { ChartOption } from "../renderer/chartLibrary.ts"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"

export interface CartesianDrawing extends ChartDrawing {
  readonly variant: "bar" | "line"
  readonly rows: readonly ChartRow[]
  readonly yAxisKeys: readonly string[]
  readonly names: readonly string[]
  /** The x value of a row in words. */
  readonly getCategory: (rowIndex: number) => string
  /** The time of each row, for an axis on which distances mean time. */
  readonly times: readonly (number | undefined)[]
  /** All rows are days without a time, which are the same everywhere. */
  readonly hasDays: boolean
  readonly segments: readonly (readonly StackSegment[])[] | undefined
  readonly referenceLines: readonly ChartReferenceLine[]
  readonly valueRange: readonly [min: number, max: number] | undefined
  readonly locale: string
  readonly unit: string | undefined
  /** Values are parts of their row's whole, in percent. */
  readonly isShare: boolean
  readonly getDisplayValue: (sourceKey: string, rowIndex: number) => string | undefined
}

const sideRoom = 8
/** Names of categories may be as wide, however many there are. */
const leastLabelWidth = 120
const fewestDots = 40
/** Beside each tick, a longer unit would take the chart's room: it stands once, above the axis. */
const longestUnit = 6

export function makeCartesianOption(drawing: CartesianDrawing): ChartOption {
  const { theme, rows, names, getCategory, yAxisKeys, times, variant, width } = drawing
  const hasTimes = variant === "line" && times.length > 1 && !times.includes(undefined)
  const value = makeValueAxis(drawing)
  const besidePlot = 2 * sideRoom + value.labelWidth + CHART_AXIS_LABEL_STYLE.margin
  const plotWidth = Math.max(0, width - besidePlot)
  const categories = hasTimes ? undefined : rows.map((_, row) => getCategory(row))
  // Longer names end in "…"; the tooltip and the spoken table have them whole.
  const widestLabel = Math.max(leastLabelWidth, plotWidth / rows.length - VERTICAL_LABEL_GAP_PX)
  const labelWidths =
    categories?.map((text) => Math.min(widestLabel, value.measure(text))) ??
    // Dates are all about as long.
    Array.from<number>({ length: rows.length }).fill(value.measure(getCategory(0)))
  const overhang = getCategoryLabelOverhang({
    interval: getCategoryLabelInterval({ labelWidths, plotWidth }),
    labelWidths,
    plotWidth,
    valueLabelWidth: value.labelWidth
  })
  // What stands over takes room from the labels themselves.
  const interval = getCategoryLabelInterval({
    labelWidths,
    plotWidth: plotWidth - overhang.left - overhang.right
  })
  // A bar without a name says nothing: before names are left out, they take a second line.
  const slotWidth = plotWidth / rows.length - VERTICAL_LABEL_GAP_PX
  const hasNames = categories !== undefined && times.includes(undefined)
  const isWrapped = interval > 0 && hasNames && slotWidth >= LEAST_WRAPPED_WIDTH
  const beyond = isWrapped ? { left: 0, right: 0 } : overhang
  const text = getLabelStyle(theme)
  const { lineHeight } = CHART_AXIS_LABEL_STYLE
  const ticks =
    hasTimes && makeTimeTicks(times.at(-1)! - times[0]!, drawing.hasDays, drawing.locale)
  return {
    useUTC: drawing.hasDays,
    grid: {
      left: sideRoom + value.labelWidth + CHART_AXIS_LABEL_STYLE.margin + beyond.left,
      right: sideRoom + beyond.right,
      top: value.axis.name ? 32 : 12,
      bottom: isWrapped ? 28 + lineHeight : 28
    },
    xAxis: {
      type: hasTimes ? "time" : "category",
      // The chart itself could shorten them, but then takes all for as wide as the widest may be.
      data: categories?.map((name, index) => {
        if (isWrapped) return wrapName(name, slotWidth, value.measure).join("\n")
        const isCut = index % (interval + 1) === 0 && labelWidths[index]! >= widestLabel
        return isCut ? cutName(name, widestLabel, value.measure) : name
      }),
      axisTick: { show: false },
      axisLine: { lineStyle: { color: theme.border } },
      splitLine: { show: false },
      axisPointer: { lineStyle: { color: theme.muted, type: "solid" }, label: { show: false } },
      ...(ticks
        ? {
            minInterval: ticks.minInterval,
            axisLabel: { ...text, hideOverlap: true, formatter: ticks.format }
          }
        : {
            axisLabel: {
              ...text,
              interval: isWrapped ? 0 : interval,
              lineHeight
            }
          })
    },
    yAxis: value.axis,
    tooltip: {
      ...makeTooltipOption(theme, drawing.getTooltipCursor),
      trigger: "axis",
      axisPointer: { type: variant === "bar" ? "shadow" : "line" },
      formatter: (params: readonly { readonly dataIndex: number }[]) => {
        const row = params[0]?.dataIndex ?? 0
        return createChartTooltipDom({
          title: getCategory(row),
          items: yAxisKeys.flatMap((key, index) => {
            const shown = drawing.getDisplayValue(key, row)
            const color = seriesColorAt(theme, index)
            return shown === undefined ? [] : [{ color, label: names[index]!, value: shown }]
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
  const color = seriesColorAt(theme, index)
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
  // Without a dot, nothing would be seen of a value between two gaps.
  const isAlone = (at: number) =>
    data[at] !== null && !isFiniteNumber(data[at - 1]) && !isFiniteNumber(data[at + 1])
  const hasDots = rows.length < fewestDots
  const hasOnlyLonelyDots = !hasDots && data.some((_, at) => isAlone(at))
  return {
    ...common,
    type: "line",
    ...(hasTimes
      ? { data: pairUp(times as readonly number[], data), dimensions: ["time", "value"] }
      : { data }),
    lineStyle: { width: 2 },
    ...(hasOnlyLonelyDots
      ? {
          symbol: (_, { dataIndex }) => (isAlone(dataIndex) ? "circle" : "none"),
          showAllSymbol: true
        }
      : { symbol: "circle", showSymbol: hasDots }),
    symbolSize: 6,
    ...(segments && { areaStyle: { opacity: 0.25 } }),
    emphasis: { lineStyle: { width: 2 } }
  }
}

/** Time and value in turn. As bare numbers, thousands of points need no objects of their own. */
function pairUp(times: readonly number[], values: readonly (number | null)[]) {
  const pairs = new Float64Array(2 * times.length)
  for (const [at, time] of times.entries()) {
    pairs[2 * at] = time
    pairs[2 * at + 1] = values[at] ?? Number.NaN
  }
  // The library reads them, though its types don't say so.
  return pairs as unknown as NonNullable<LineSeriesOption["data"]>
}

function makeValueAxis(drawing: CartesianDrawing) {
  const { theme, referenceLines, locale, unit } = drawing
  const isBar = drawing.variant === "bar" || drawing.segments !== undefined
  const [least, most] = findValueEnds(drawing, isBar)
  const range = drawing.valueRange ?? findFixedRange(drawing, [least, most])
  const [min, max] = includeReferenceLines(range ?? [least, most], referenceLines) as Range
  const { prefix, suffix } = getUnitAffixes(unit)
  const isLong = suffix.length > longestUnit
  const ticks = getPossibleTicks(min, max)
  const write = createTickWriter(ticks, chooseTickStep(max - min), {
    locale,
    prefix,
    suffix: isLong ? "" : suffix
  })
  const measure = createLabelMeasure(theme)
  const labelWidth = ticks.reduce((widest, tick) => Math.max(widest, measure(write(tick))), 0)
  const lines = referenceLines.map(({ value }) => value)
  return {
    measure,
    labelWidth: Math.ceil(labelWidth),
    axis: {
      type: "value",
      name: isLong ? suffix : undefined,
      nameLocation: "end",
      nameGap: 12,
      nameTextStyle: {
        ...getLabelStyle(theme),
        align: "left",
        padding: [0, 0, 0, -Math.ceil(labelWidth) - CHART_AXIS_LABEL_STYLE.margin]
      },
      nameTruncate: { maxWidth: drawing.width - 2 * sideRoom, ellipsis: "…" },
      // Lines show changes: their axis need not begin at 0.
      scale: !isBar,
      min: range ? min : lines.length > 0 ? getReferenceLineBound("auto", lines, "min") : undefined,
      max: range ? max : lines.length > 0 ? getReferenceLineBound("auto", lines, "max") : undefined,
      splitNumber: 4,
      ...(range && lines.length === 0 && { interval: (max - min) / 4 }),
      splitLine: { lineStyle: { color: theme.border } },
      axisLabel: {
        ...getLabelStyle(theme),
        margin: CHART_AXIS_LABEL_STYLE.margin,
        formatter: write
      }
    }
  }
}

type Range = readonly [min: number, max: number]

function findValueEnds({ rows, yAxisKeys, segments }: CartesianDrawing, isBar: boolean): Range {
  const bounds = segments ? getChartStackBounds(segments) : getNumericDataBounds(rows, yAxisKeys)
  const { min, max } = bounds ?? { min: 0, max: 1 }
  return isBar ? [Math.min(0, min), Math.max(0, max)] : [min, max]
}

/** Where the chart's own choice of ends would mislead. */
function findFixedRange({ isShare }: CartesianDrawing, [least, most]: Range): Range | undefined {
  // Shares end at the whole, not at the next round number.
  if (isShare) return [least < 0 ? -100 : 0, most > 0 || least === 0 ? 100 : 0]
  const size = Math.max(Math.abs(least), Math.abs(most))
  // 0.3 and 0.30000000000000004 are the same to everybody but a computer.
  const isFlat = least < most && most - least < size * 1e-14
  return isFlat ? [least - size / 2, most + size / 2] : undefined
}
