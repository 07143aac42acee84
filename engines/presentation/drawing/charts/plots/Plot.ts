import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import type { FrameSize, PlotRect } from "../frame/PlotRect.ts"

/** What a plot is drawn from. */
export interface PlotInput {
  readonly chart: RendererChart
  /** What title, legend and axis titles leave. */
  readonly room: PlotRect
  readonly frame: FrameSize
  readonly context: RendererContext
}
