/** A path in fixed device coordinates: sixteenths of a surface pixel. */
export interface GdiRasterPath {
  readonly figures: GdiFigure[]
}

export interface GdiFigure {
  /** x0 y0 x1 y1 … */
  readonly pts: number[]
  closed: boolean
}
