/** In pixels from the chart's top left corner. */
export interface PlotRect {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

/** Of the whole chart, in pixels. */
export interface FrameSize {
  readonly w: number
  readonly h: number
}
