/*
 * Assembles the whole chart option for bars, lines and areas that share one axis of names. Series
 * are split by side to get one or two value axes, which swap places with the name axis when the
 * chart lies. If days are given, the name axis becomes a time axis labelled with the names of
 * selected rows.
 */
import { getLabelStyle } from "../labels/axisLabels.ts"
import { DAY_MS } from "../labels/chooseDateParts.ts"
import {
  makeAxisName,
  makeNameAxis,
  makeSideNameAxis,
  NAMED_PLOT_GRID,
  PLOT_GRID
} from "../labels/plotAxes.ts"
import type { ChartOption } from "../renderer/chartLibrary.ts"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"
import type { CombinedDrawing } from "./CombinedDrawing.ts"
import { makeCombinedSeries } from "./makeCombinedSeries.ts"
import { makeCombinedValueAxis } from "./makeCombinedValueAxis.ts"

export function makeCombinedOption(drawing: CombinedDrawing): ChartOption {
  const { theme, width, names, days, series, axisNames, isLying, isReversed } = drawing
  const [first, second] = [false, true].map((isSecond) =>
    series.filter((one) => (one.isOnSecondAxis ?? false) === isSecond)
  )
  // The first axis is made even if all series are on the second, because `makeCombinedSeries`
  // refers to that one by index 1.
  const axes = [
    { ...makeCombinedValueAxis(drawing, first!), ...makeAxisName(theme, axisNames.values) },
    // One set of lines is enough to read both by.
    ...(second!.length > 0
      ? [
          {
            ...makeCombinedValueAxis(drawing, second!),
            ...makeAxisName(theme, axisNames.secondValues),
            splitLine: { show: false }
          }
        ]
      : [])
  ]
  // Later spreads win: the day axis replaces the type, data and labels of the name axis, so it has
  // to follow it.
  const nameAxis = {
    ...(isLying
      ? makeSideNameAxis(theme, names, width)
      : makeNameAxis(theme, names, width, axes.length)),
    ...(days && makeDayAxis(drawing, days)),
    ...makeAxisName(theme, axisNames.categories),
    inverse: isReversed
  }
  return {
    grid: Object.values(axisNames).some(Boolean) ? NAMED_PLOT_GRID : PLOT_GRID,
    xAxis: isLying ? axes : nameAxis,
    yAxis: isLying ? nameAxis : axes,
    tooltip: makeCombinedTooltip(drawing),
    series: makeCombinedSeries(drawing)
  }
}

/** All series at the place of the pointer. */
const makeCombinedTooltip = ({ theme, names, series, describe }: CombinedDrawing) => ({
  ...makeTooltipOption(theme),
  trigger: "axis",
  axisPointer: { type: series.some(({ kind }) => kind === "bar") ? "shadow" : "line" },
  // Only the row is taken from the library. Values and colours come from `series` in its given
  // order, so they hold even where the series are drawn in reverse.
  formatter: (params: readonly { readonly dataIndex: number }[]) => {
    const row = params[0]?.dataIndex ?? 0
    return createChartTooltipDom({
      title: names[row] ?? "",
      items: series.flatMap(({ key }, at) => {
        const value = describe(row, at)
        const color = seriesColorAt(theme, at)
        return value === undefined ? [] : [{ color, label: key, value }]
      })
    })
  }
})

/** About as wide as a written day is. */
const DAY_WIDTH = 72

/** Names stand at their days, as far as there is room. */
function makeDayAxis({ theme, names, width }: CombinedDrawing, days: readonly number[]) {
  // The number of days that `DAY_WIDTH` pixels cover: 100 days over 720 pixels give 10. Of days 0,
  // 4, 10 and 100, the label of 4 is then skipped, being too near to 0. This relies on days that
  // ascend.
  const leastDistance = ((days.at(-1)! - days[0]!) * DAY_WIDTH) / width
  const shown = new Map<number, string>()
  let last = Number.NEGATIVE_INFINITY
  for (const [row, day] of days.entries()) {
    if (day - last < leastDistance) continue
    shown.set(day * DAY_MS, names[row]!)
    last = day
  }
  return {
    type: "time",
    data: undefined,
    splitLine: { show: false },
    axisLabel: {
      ...getLabelStyle(theme),
      hideOverlap: true,
      customValues: Array.from(shown.keys()),
      // Looks a name up by its exact time, so the keys of `shown` must be the very values given as
      // `customValues`.
      formatter: (time: number) => shown.get(time) ?? ""
    }
  }
}
