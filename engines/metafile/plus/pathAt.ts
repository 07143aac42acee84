import type { PlusPath } from "../plus-objects/PlusPath.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

/** What a point of a path costs each time it is used, in pixels. */
const POINT_COST = 160

/** The path with this id, as long as the budget has room for it: one path can be drawn thousands of times. */
export function pathAt({ objectTable, budget }: ReplayContext, id: number): PlusPath | null {
  const object = objectTable.get(id & 0xff)
  if (object?.kind !== "plus-path") return null
  return budget.takePixels(object.points.length * POINT_COST) ? object : null
}
