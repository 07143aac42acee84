/*
 * Lets pages name charts without bundling the code that draws them: each export hands
 * `createLateComponent` a function that imports the real component, and the placeholder. The
 * charts' own files are imported here for types only, which vanish when compiled; a plain import
 * of a value from one of them would pull its code in at once. Seven charts have a module of their
 * own to load, the other five go through `otherCharts.ts`. The annotation on an export ties its
 * props to those of the chart it loads.
 */
import { createLateComponent, type LateComponent } from "../loading/createLateComponent.tsx"
import type { CartesianChartProps } from "./cartesian/CartesianChart.tsx"
import type { SivoCombinedChartProps } from "./cartesian/SivoCombinedChart.tsx"
import type { SivoScatterChartProps } from "./cartesian/SivoScatterChart.tsx"
import type { SivoBoxPlotChartProps } from "./distributions/SivoBoxPlotChart.tsx"
import type { SivoHistogramChartProps } from "./distributions/SivoHistogramChart.tsx"
import type { SivoStockChartProps } from "./prices/SivoStockChart.tsx"
import type { SivoRadarChartProps } from "./radar/SivoRadarChart.tsx"
import type { SivoFunnelChartProps } from "./shares/SivoFunnelChart.tsx"
import type { SivoPieChartProps } from "./shares/SivoPieChart.tsx"
import type { SivoWaterfallChartProps } from "./steps/SivoWaterfallChart.tsx"
import type { SivoTreemapChartProps } from "./treemap/SivoTreemapChart.tsx"

/** As high as a chart without a title, so that little moves when it comes. */
function ChartPlaceholder() {
  // Without a frame around it, the height is 18rem on Tailwind's default scale (72 × 0.25rem);
  // inside an element with the class `chart-frame` it fills its parent instead.
  return <div className="h-72 w-full in-[.chart-frame]:h-full" />
}

// What draws them comes with the first chart.
export const SivoBarChart: LateComponent<CartesianChartProps> = createLateComponent(
  async () => (await import("./cartesian/SivoBarChart.tsx")).SivoBarChart,
  ChartPlaceholder
)
export const SivoLineChart: LateComponent<CartesianChartProps> = createLateComponent(
  async () => (await import("./cartesian/SivoLineChart.tsx")).SivoLineChart,
  ChartPlaceholder
)
export const SivoPieChart: LateComponent<SivoPieChartProps> = createLateComponent(
  async () => (await import("./shares/SivoPieChart.tsx")).SivoPieChart,
  ChartPlaceholder
)
export const SivoFunnelChart: LateComponent<SivoFunnelChartProps> = createLateComponent(
  async () => (await import("./shares/SivoFunnelChart.tsx")).SivoFunnelChart,
  ChartPlaceholder
)
export const SivoTreemapChart: LateComponent<SivoTreemapChartProps> = createLateComponent(
  async () => (await import("./treemap/SivoTreemapChart.tsx")).SivoTreemapChart,
  ChartPlaceholder
)
export const SivoHistogramChart: LateComponent<SivoHistogramChartProps> = createLateComponent(
  async () => (await import("./distributions/SivoHistogramChart.tsx")).SivoHistogramChart,
  ChartPlaceholder
)
export const SivoBoxPlotChart: LateComponent<SivoBoxPlotChartProps> = createLateComponent(
  async () => (await import("./distributions/SivoBoxPlotChart.tsx")).SivoBoxPlotChart,
  ChartPlaceholder
)
/**
 * This loader and the four below it import the same module, and a module is loaded once: after the
 * first of these charts, the others find their code there. A chart moved out of `otherCharts.ts`
 * needs its loader here changed, too.
 */
export const SivoCombinedChart: LateComponent<SivoCombinedChartProps> = createLateComponent(
  async () => (await import("./otherCharts.ts")).SivoCombinedChart,
  ChartPlaceholder
)
export const SivoScatterChart: LateComponent<SivoScatterChartProps> = createLateComponent(
  async () => (await import("./otherCharts.ts")).SivoScatterChart,
  ChartPlaceholder
)
export const SivoStockChart: LateComponent<SivoStockChartProps> = createLateComponent(
  async () => (await import("./otherCharts.ts")).SivoStockChart,
  ChartPlaceholder
)
export const SivoRadarChart: LateComponent<SivoRadarChartProps> = createLateComponent(
  async () => (await import("./otherCharts.ts")).SivoRadarChart,
  ChartPlaceholder
)
export const SivoWaterfallChart: LateComponent<SivoWaterfallChartProps> = createLateComponent(
  async () => (await import("./otherCharts.ts")).SivoWaterfallChart,
  ChartPlaceholder
)
