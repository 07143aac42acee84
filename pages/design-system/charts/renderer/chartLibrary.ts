import {
  BarChart,
  BoxplotChart,
  CustomChart,
  FunnelChart,
  LineChart,
  PieChart,
  TreemapChart
} from "echarts/charts"
import { GridComponent, MarkLineComponent, TooltipComponent } from "echarts/components"
import { use } from "echarts/core"
import { CanvasRenderer } from "echarts/renderers"

// Only what our charts need: all of it would be twice as much.
use([
  BarChart,
  BoxplotChart,
  CanvasRenderer,
  CustomChart,
  FunnelChart,
  GridComponent,
  LineChart,
  MarkLineComponent,
  PieChart,
  TooltipComponent,
  TreemapChart
])

export { init } from "echarts/core"
export type { ECharts as Chart, EChartsCoreOption as ChartOption } from "echarts/core"
