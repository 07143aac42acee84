import type { Matrix } from "../geometry/Matrix.ts"
import type { PlusBrush } from "./PlusBrush.ts"
import type { PlusPath } from "./PlusPath.ts"

export interface PlusPen {
  readonly kind: "plus-pen"
  /** Of the width; 0 for world units. */
  readonly unit: number
  /** 0 is drawn as 1. */
  readonly width: number
  readonly transform?: Matrix
  readonly startCap?: number
  readonly endCap?: number
  readonly dashCap?: number
  readonly lineJoin?: number
  readonly miterLimit?: number
  readonly dashStyle?: number
  /** In pen widths, as is the offset. */
  readonly dashPattern?: readonly number[]
  readonly dashOffset?: number
  readonly alignment?: number
  readonly compound?: readonly number[]
  readonly customStartCap?: PlusLineCap
  readonly customEndCap?: PlusLineCap
  readonly color: string
  /** For pens that are no plain colour. */
  readonly brush?: PlusBrush
}

/** A cap with a path of its own, drawn in units of the pen's width and pointing up. */
export interface PlusLineCap {
  readonly fillPath: PlusPath | null
  readonly strokePath: PlusPath | null
  readonly baseCap: number
  readonly baseInset: number
  readonly strokeStartCap: number
  readonly strokeEndCap: number
  readonly strokeJoin: number
  readonly strokeMiterLimit: number
  readonly widthScale: number
}
