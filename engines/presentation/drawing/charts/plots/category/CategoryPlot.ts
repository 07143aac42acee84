import type { ChartValueAxis } from "../../../../reading/charts/ChartModel.ts"
import { scaleRatio, type ValueScale } from "../../axes/valueScale.ts"
import type { PlotRect } from "../../frame/PlotRect.ts"
import type { BarStack } from "../../series/barStacks.ts"
import type { PlottedPoint } from "../../series/linePolylines.ts"
import type { PlotInput } from "../Plot.ts"
import type { CategoryBands } from "./categoryBands.ts"

export interface CategoryPlot extends PlotInput {
  readonly rect: PlotRect
  /** The values grow to the right, and the first category stands at the bottom. */
  readonly isLying: boolean
  readonly bands: CategoryBands
  /** Points stand in the middle of their band, not at its edges. */
  readonly hasBands: boolean
  /** The value axis that the category axis crosses. */
  readonly crossed: ChartValueAxis
}

export interface DrawnLayer {
  readonly shapes: string
  /** Above the shapes of all layers. */
  readonly labels: string
}

/** In pixels. The first band reaches from 0 to 1. */
export function bandPlace(
  { chart, bands: { count }, hasBands, isLying, rect }: CategoryPlot,
  position: number
): number {
  const share = hasBands ? position / count : (position - 0.5) / Math.max(1, count - 1)
  const fromStart = chart.categoryAxis?.reversed ? 1 - share : share
  return isLying ? rect.y + rect.h * (1 - fromStart) : rect.x + rect.w * fromStart
}

/** The middle of a category, in pixels. */
export function categoryPlace(plot: CategoryPlot, index: number): number {
  return bandPlace(plot, plot.bands.places[index]! + 0.5)
}

/** In pixels. Bars and areas end where the axis does. */
export function valuePlace(
  { rect, isLying }: CategoryPlot,
  value: number,
  scale: ValueScale,
  isWithin: boolean = true
): number {
  const free = scaleRatio(value, scale)
  const ratio = isWithin ? Math.min(1, Math.max(0, free)) : free
  return isLying ? rect.x + ratio * rect.w : rect.y + rect.h - ratio * rect.h
}

/** Where the category axis stands and bars begin, in pixels: at zero, unless the file has another value. */
export function baseline(plot: CategoryPlot, scale: ValueScale): number {
  const own = scale.axis === plot.crossed ? plot.chart.categoryAxis?.crossesAt : undefined
  return valuePlace(plot, own ?? 0, scale)
}

export function plotPoints(
  plot: CategoryPlot,
  { bars }: BarStack,
  scale: ValueScale
): readonly PlottedPoint[] {
  return bars.map(
    (bar, index) =>
      bar && { px: categoryPlace(plot, index), py: valuePlace(plot, bar.end, scale, false) }
  )
}
