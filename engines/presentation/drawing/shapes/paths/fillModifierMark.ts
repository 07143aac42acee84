import type { FillModifier } from "../../../reading/geometry/GeometryPath.ts"

/** Finds the marks, and the name of the modifier in each. */
export const FILL_MODIFIER_MARK = / data-fill="([a-zA-Z]+)"/g

/** Stands in a path's tag for its paint, which is made once the shape's fill is known. */
export function fillModifierMark(modifier: FillModifier): string {
  return ` data-fill="${modifier}"`
}
