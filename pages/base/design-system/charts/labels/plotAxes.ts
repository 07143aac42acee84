import type { ChartTheme } from "../renderer/chartTheme.ts"
import { CHART_AXIS_LABEL_STYLE, chooseTickStep, getPossibleTicks } from "./axisLabels.ts"
import { createTickWriter, getUnitAffixes } from "./chartValues.ts"

/** Axes take the room that their labels need. */
export const PLOT_GRID = {
  left: 12,
  right: 12,
  top: 12,
  bottom: 8,
  outerBoundsMode: "same",
  outerBoundsContain: "axisLabel"
} as const

const labelOf = (theme: ChartTheme) => ({
  color: theme.muted,
  fontSize: CHART_AXIS_LABEL_STYLE.fontSize
})

export const makeNameAxis = (theme: ChartTheme, names: readonly string[]) => ({
  type: "category",
  data: names,
  axisLabel: { ...labelOf(theme), hideOverlap: true, overflow: "truncate", width: 120 },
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
    ...labelOf(theme),
    hideOverlap: true,
    formatter: createTickWriter(getPossibleTicks(min, max), chooseTickStep(max - min), {
      locale,
      ...getUnitAffixes(unit)
    })
  }
})

/** Whether an axis may begin above 0: only where the values would be a thin band far away from it. */
export const isFarFromZero = (min: number, max: number): boolean =>
  (min > 0 && min > (5 / 6) * max) || (max < 0 && max < (5 / 6) * min)
