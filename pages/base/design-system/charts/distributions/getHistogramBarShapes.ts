/*
 * Computes the hover band and the bar of one histogram bin in pixels; an empty bin gets the band
 * alone, and a band without width gives nothing.
 */
import { getCappedBarShapes, type CappedBar, type ShapeRect } from "../renderer/shapeApi.ts"

/** In pixels. */
export interface HistogramBand {
  readonly categoryCenter: number
  readonly bandSize: number
  readonly basePosition: number
  readonly valuePosition: number
  readonly plotStart: number
  readonly plotSize: number
}

/** Neighbouring bars almost touch, and a short one is found by its whole band. */
export function getHistogramBarShapes({
  categoryCenter,
  bandSize,
  basePosition,
  valuePosition,
  plotStart,
  plotSize
}: HistogramBand): { readonly hoverBand: ShapeRect; readonly bar?: CappedBar } | undefined {
  if (bandSize <= 0) return undefined
  const x = categoryCenter - bandSize / 2
  const hoverBand = { x, y: plotStart, width: bandSize, height: plotSize }
  const height = Math.abs(basePosition - valuePosition)
  if (height === 0) return { hoverBand }
  // Narrow bands give up a quarter at most, so a bar keeps some width. A band of 20 leaves 19 for
  // the bar, a band of 2 leaves 1.5.
  const gap = Math.min(1, bandSize / 4)
  const y = Math.min(basePosition, valuePosition)
  return {
    hoverBand,
    bar: getCappedBarShapes({ x: x + gap / 2, y, width: bandSize - gap, height })
  }
}
