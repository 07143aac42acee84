import type { Chart } from "./chartLibrary.ts"
import {
  findCoveringTimestampIndex,
  getSynchronizedTooltipCursor,
  type ChartTimeCursor,
  type SynchronizedTooltipCursor
} from "./timeCursor.ts"

/** Shows in a chart where another one is pointed at. Gives what its tooltip has to know. */
export function followTimeCursor(chart: Chart, cursor: ChartTimeCursor): SynchronizedTooltipCursor {
  const { timestamps, timestamp, showTooltip } = cursor
  const index =
    timestamp === undefined ? undefined : findCoveringTimestampIndex(timestamps, timestamp)
  const synchronized = getSynchronizedTooltipCursor(cursor, index)
  const point =
    synchronized.axisValue === undefined ? undefined : getPlotPoint(chart, synchronized.axisValue)
  // Without leaving first, the pointer stays with the chart that had it.
  chart.dispatchAction({ type: "updateAxisPointer", currTrigger: "leave" })
  if (point) chart.dispatchAction({ type: "updateAxisPointer", ...point })
  if (point && showTooltip) chart.dispatchAction({ type: "showTip", ...point })
  else chart.dispatchAction({ type: "hideTip" })
  return synchronized
}

interface PlotPoint {
  readonly x: number
  readonly y: number
}

/** A place in the plot over a value of its x axis. */
export function getPlotPoint(chart: Chart, axisValue: number): PlotPoint | undefined {
  const x = chart.convertToPixel({ xAxisIndex: 0 }, axisValue)
  if (!Number.isFinite(x)) return undefined
  const heights = [0.5, 0.25, 0.75].map((part) => part * chart.getHeight())
  const y = heights.find((height) => chart.containPixel({ gridIndex: 0 }, [x, height]))
  return y === undefined ? undefined : { x, y }
}
