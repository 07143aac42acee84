/** Pixels that aliased GDI drawing has painted and the surface does not show yet. */
export interface RasterLayer {
  readonly w: number
  readonly h: number
  /** Straight-alpha RGBA, transparent at first. */
  readonly data: Uint8ClampedArray
  /** The box of what changed: empty while x1 is not above x0. */
  x0: number
  y0: number
  x1: number
  y1: number
}
