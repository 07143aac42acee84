/** The side of a tile, in pixels. */
export const LAYER_TILE = 64

/** Pixels that aliased GDI drawing has painted and the surface does not show yet. */
export interface RasterLayer {
  readonly w: number
  readonly h: number
  /** Straight-alpha RGBA, transparent at first. */
  readonly data: Uint8ClampedArray
  /** The same pixels, each as one number. */
  readonly words: Uint32Array
  /** One flag a tile, row by row: 1 where something changed. What changed may lie far apart. */
  readonly tiles: Uint8Array
  /** The box of what changed: empty while x1 is not above x0. */
  x0: number
  y0: number
  x1: number
  y1: number
}
