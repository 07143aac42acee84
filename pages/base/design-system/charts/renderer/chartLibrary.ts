import {
  BarChart,
  BoxplotChart,
  CustomChart,
  FunnelChart,
  LineChart,
  PieChart,
  RadarChart
} from "echarts/charts"
import {
  GridComponent,
  MarkLineComponent,
  RadarComponent,
  TooltipComponent
} from "echarts/components"
import { init, use, type ECharts } from "echarts/core"
import { CanvasRenderer } from "echarts/renderers"

export type { ECharts as Chart, EChartsCoreOption as ChartOption } from "echarts/core"

/** Only what our charts need: all of it would be twice as much. */
const parts = [
  BarChart,
  BoxplotChart,
  CanvasRenderer,
  CustomChart,
  FunnelChart,
  GridComponent,
  LineChart,
  MarkLineComponent,
  PieChart,
  RadarChart,
  RadarComponent,
  TooltipComponent
]

export function createChart(
  element: HTMLElement,
  width: number,
  height: number,
  scale = 1
): ECharts {
  // Here and not beside the imports: a build leaves out what a file does by itself.
  use(parts)
  return init(element, null, { width, height, devicePixelRatio: scale * devicePixelRatio })
}
