import type { Point } from "../geometry/Matrix.ts"
import type { FillRule } from "../geometry/PathTarget.ts"

export interface PlusPath {
  readonly kind: "plus-path"
  /** In world units. */
  readonly points: readonly Point[]
  /** One byte a point: 0 start, 1 line, 3 curve in the low bits; 128 closes the figure. */
  readonly types: Uint8Array
  readonly fillRule?: FillRule
}
