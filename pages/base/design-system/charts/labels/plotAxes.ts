import type { ChartTheme } from "../renderer/chartTheme.ts"
import {
  CHART_AXIS_LABEL_STYLE,
  chooseTickStep,
  createLabelMeasure,
  getCategoryLabelInterval,
  getLabelStyle,
  getPossibleTicks,
  VERTICAL_LABEL_GAP_PX
} from "./axisLabels.ts"
import { createTickWriter, getUnitAffixes } from "./chartValues.ts"
import { createDayWriter } from "./chooseDateParts.ts"
import { cutName } from "./cutName.ts"
import { LEAST_WRAPPED_WIDTH, wrapName } from "./wrapName.ts"

/** Axes take the room that their labels need. */
export const PLOT_GRID = {
  left: 12,
  right: 12,
  top: 12,
  bottom: 8,
  outerBoundsMode: "same",
  outerBoundsContain: "axisLabel"
} as const

/** Names of axes need room, too. */
export const NAMED_PLOT_GRID = { ...PLOT_GRID, outerBoundsContain: "all" } as const

/** What an axis measures, along it. */
export const makeAxisName = (theme: ChartTheme, name: string | undefined) =>
  name === undefined
    ? {}
    : {
        name,
        nameLocation: "middle",
        nameTextStyle: { ...getLabelStyle(theme), overflow: "truncate" }
      }

/** About as wide as the numbers at an axis are, with the room around them. */
const VALUE_LABEL_WIDTH = 48
const WIDEST_NAME = 120
/** Of more names few are seen, and measuring them all would take longer than the drawing. */
const MOST_MEASURED_NAMES = 1000

/**
 * Names below a chart of this width, between so many axes with numbers. They take a second line before any is left out;
 * the chart itself would take all for as wide as the widest may be.
 */
export function makeNameAxis(
  theme: ChartTheme,
  names: readonly string[],
  chartWidth: number,
  valueAxisCount = 1
) {
  if (names.length > MOST_MEASURED_NAMES) return makeCategoryAxis(theme, names)
  const plotWidth = chartWidth - valueAxisCount * VALUE_LABEL_WIDTH
  const measure = createLabelMeasure(theme)
  const cut = names.map((name) => cutName(name, WIDEST_NAME, measure))
  const interval = getCategoryLabelInterval({ labelWidths: cut.map(measure), plotWidth })
  const slotWidth = plotWidth / names.length - VERTICAL_LABEL_GAP_PX
  // A single word or number has no second line, and half of it says nothing.
  const hasLines = slotWidth >= LEAST_WRAPPED_WIDTH && names.some((name) => name.includes(" "))
  return interval === 0 || !hasLines
    ? makeCategoryAxis(theme, cut, interval)
    : makeCategoryAxis(
        theme,
        names.map((name) => wrapName(name, slotWidth, measure).join("\n")),
        0
      )
}

/** Names beside bars that lie leave more than half of the chart to those. */
export function makeSideNameAxis(theme: ChartTheme, names: readonly string[], chartWidth: number) {
  const room = Math.max(WIDEST_NAME, 0.4 * chartWidth)
  const measure = createLabelMeasure(theme)
  return makeCategoryAxis(
    theme,
    names.map((name) => cutName(name, room, measure))
  )
}

const makeCategoryAxis = (theme: ChartTheme, names: readonly string[], interval?: number) => ({
  type: "category",
  data: names,
  axisLabel: {
    ...getLabelStyle(theme),
    hideOverlap: true,
    lineHeight: CHART_AXIS_LABEL_STYLE.lineHeight,
    ...(interval !== undefined && { interval })
  },
  axisTick: { show: false },
  axisLine: { lineStyle: { color: theme.border } }
})

export interface NumberAxis {
  readonly min: number
  readonly max: number
  readonly locale: string
  readonly unit?: string | undefined
}

/** `min` and `max` are those of the values; the axis ends at round numbers. */
export const makeNumberAxis = (theme: ChartTheme, { min, max, locale, unit }: NumberAxis) => ({
  type: "value",
  splitNumber: 4,
  splitLine: { lineStyle: { color: theme.border } },
  axisLabel: {
    ...getLabelStyle(theme),
    hideOverlap: true,
    formatter: createTickWriter(getPossibleTicks(min, max), chooseTickStep(max - min), {
      locale,
      ...getUnitAffixes(unit)
    })
  }
})

/** Of days since 1970. */
export function makeDateAxis(theme: ChartTheme, range: Omit<NumberAxis, "unit">) {
  const axis = makeNumberAxis(theme, range)
  const formatter = createDayWriter(range.locale, range.max - range.min)
  return { ...axis, minInterval: 1, axisLabel: { ...axis.axisLabel, formatter } }
}

/** Whether an axis may begin above 0: only where the values would be a thin band far away from it. */
export const isFarFromZero = (min: number, max: number): boolean =>
  (min > 0 && min > (5 / 6) * max) || (max < 0 && max < (5 / 6) * min)
