/*
 * Turns a chart element into an array of one renderer element, or an empty one with a warning if
 * its data is missing. Otherwise the frame, the chart model, the fill and the identity are adapted
 * separately and put together, with warnings about frame and fill going to the same diagnostics.
 */
import type { ComputedChart, ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import type { RendererChartElement } from "../../model/RendererSlide.ts"
import { pushAdapterWarning, UNRESOLVED_WARNINGS } from "../adapterWarnings.ts"
import { adaptIdentity, adaptTransform } from "../elements/adaptFrame.ts"
import { adaptFill } from "../paint/adaptFill.ts"
import type { ImageHref } from "../paint/adaptPicture.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptChart } from "./adaptChart.ts"

export function adaptChartElement(
  element: ComputedChart,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref?: ImageHref
): RendererChartElement[] {
  const { chartData, fill, sourceNode, sourcePartPath: partPath } = element
  if (!chartData) {
    const message = `The chart '${sourceNode.name ?? ""}' can't be read.`
    pushAdapterWarning(diagnostics, UNRESOLVED_WARNINGS.chart, message, slide, partPath)
    return []
  }
  // An element without a fill gets no fill key at all, and adaptFill isn't called for it.
  return [
    {
      type: "chart",
      transform: adaptTransform(element.transform, slide, diagnostics, partPath),
      chart: adaptChart(chartData),
      ...(fill && { fill: adaptFill(fill, slide, diagnostics, partPath, imageHref) }),
      ...adaptIdentity(element, slide)
    }
  ]
}
