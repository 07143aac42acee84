import type { ClipRegion } from "../geometry/ClipRegion.ts"
import type { Matrix } from "../geometry/Matrix.ts"
import type { SvgNode } from "../svg/SvgNode.ts"

/** An image that could not be decoded while its record was played, with all that it takes to draw it. */
export interface DeferredImage {
  readonly bytes: Uint8Array
  /** From pixels of the image to surface pixels. */
  readonly toDevice: Matrix
  readonly source: {
    readonly x: number
    readonly y: number
    readonly w: number
    readonly h: number
  }
  /** Its place in the drawing order of an SVG surface. */
  readonly slot: SvgNode | null
  /** The clip that a surface of pixels needs again. */
  readonly clip: ClipRegion | null
}
