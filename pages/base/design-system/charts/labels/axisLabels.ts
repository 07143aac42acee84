import type { ChartTheme } from "../renderer/chartTheme.ts"

export const CHART_AXIS_LABEL_STYLE = { fontSize: 12, lineHeight: 14, margin: 8 } as const
export const VERTICAL_LABEL_GAP_PX = 8

const defaultFamily = "Inter, ui-sans-serif, system-ui, sans-serif"
const tickCount = 5
/** A step is at least two thirds of a fifth of the range, and both ends are rounded out. */
const MAX_STEPS = 10

/** One for all charts: the next one may have another font. */
let measuring: CanvasRenderingContext2D | null | undefined

/** Measures texts as the axis will draw them. */
export const getAxisLabelContext = (element: Element): CanvasRenderingContext2D | undefined =>
  getLabelContext(getComputedStyle(element).getPropertyValue("--font-sans").trim() || defaultFamily)

function getLabelContext(fontFamily: string): CanvasRenderingContext2D | undefined {
  measuring ??= document.createElement("canvas").getContext("2d")
  if (measuring) measuring.font = `${CHART_AXIS_LABEL_STYLE.fontSize}px ${fontFamily}`
  return measuring ?? undefined
}

/** Gives the width of a text in pixels. Not for later: all charts measure with one context. */
export function createLabelMeasure({ fontFamily }: ChartTheme): (text: string) => number {
  const context = getLabelContext(fontFamily)
  return (text) => context?.measureText(text).width ?? text.length * 7
}

/** How all labels at axes are written. */
export const getLabelStyle = ({ muted }: ChartTheme) => ({
  color: muted,
  fontSize: CHART_AXIS_LABEL_STYLE.fontSize
})

/** The values whose labels may stand on the value axis, so that the widest is known before it is drawn. */
export function getPossibleTicks(smallest: number, largest: number): readonly number[] {
  const range = largest - smallest
  if (!(range > 0 && Number.isFinite(range))) return [smallest, largest]
  const step = chooseTickStep(range)
  const ticks = [smallest, largest]
  const first = Math.floor(smallest / step)
  // Between numbers that are almost the same there may be no further step: "first + 1" can be "first".
  const stepCount = Math.min(Math.ceil(largest / step) - first, MAX_STEPS)
  for (let index = 0; index <= stepCount; index++) {
    ticks.push(Number(((first + index) * step).toPrecision(12)))
  }
  return ticks
}

/** What two ticks are apart: a fifth of the range, and round. */
export function chooseTickStep(range: number): number {
  const rough = range / tickCount
  const power = 10 ** Math.floor(Math.log10(rough))
  const factor = rough / power
  return power * (factor < 1.5 ? 1 : factor < 3 ? 2 : factor < 7 ? 5 : 10)
}

export interface CategoryLabels {
  readonly labelWidths: readonly number[]
  readonly plotWidth: number
}

/** How many labels have to be left out between two that are shown. */
export function getCategoryLabelInterval({ labelWidths, plotWidth }: CategoryLabels): number {
  const count = labelWidths.length
  if (count < 2 || plotWidth <= 0) return 0
  const categoryWidth = plotWidth / count
  for (let step = 1; step < count; step++) {
    if (doLabelsFit(labelWidths, step, step * categoryWidth)) return step - 1
  }
  return count - 1
}

function doLabelsFit(labelWidths: readonly number[], step: number, room: number): boolean {
  for (let index = 0; index + step < labelWidths.length; index += step) {
    const needed = (labelWidths[index]! + labelWidths[index + step]!) / 2 + VERTICAL_LABEL_GAP_PX
    if (needed > room) return false
  }
  return true
}

export interface ShownCategoryLabels extends CategoryLabels {
  readonly interval: number
  /** Of the labels on the value axis, which give room already. */
  readonly valueLabelWidth: number
}

/** The room that the first and the last label need beside the plot. */
export function getCategoryLabelOverhang({
  interval,
  labelWidths,
  plotWidth,
  valueLabelWidth
}: ShownCategoryLabels): { readonly left: number; readonly right: number } {
  const count = labelWidths.length
  if (count === 0 || plotWidth <= 0) return { left: 0, right: 0 }
  const halfCategory = plotWidth / count / 2
  const last = count - 1 - ((count - 1) % (interval + 1))
  const overhang = (index: number) => Math.ceil(Math.max(0, labelWidths[index]! / 2 - halfCategory))
  return {
    left: Math.max(0, overhang(0) - valueLabelWidth - CHART_AXIS_LABEL_STYLE.margin),
    right: Math.max(0, overhang(last) - (count - 1 - last) * 2 * halfCategory)
  }
}
