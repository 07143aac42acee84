import { covers, meeting, type Sides } from "./SvgClip.ts"
import type { SvgNode } from "./SvgNode.ts"

/** A group under an upright rectangle. */
export interface Tile {
  readonly group: SvgNode
  sides: Sides
}

/** So far a tile may reach under the next one, in pixels of the picture. */
const REACH = 1

/**
 * Some pictures come in tiles. In another size the edge between two of them runs through a pixel, which
 * neither fills, and what is below shines through. So where a tile begins with a path that hides all below
 * it, its neighbours reach a bit under it, and it is put together by itself: else each of its nodes would
 * be half there along the edge. `clipTo` gives the value of a clip attribute.
 */
export function joinTiles(
  before: readonly Tile[],
  tile: Tile,
  hidden: Sides,
  surface: Sides,
  clipTo: (sides: Sides) => string
): void {
  const { left, top, right, bottom } = hidden
  const nearly = {
    left: left - REACH,
    top: top - REACH,
    right: right + REACH,
    bottom: bottom + REACH
  }
  if (!covers(nearly, meeting(tile.sides, surface))) return
  for (const other of before) {
    const sides = reachingUnder(other.sides, tile.sides)
    if (!sides) continue
    other.sides = sides
    other.group.attrs["clip-path"] = clipTo(sides)
    tile.group.attrs["style"] = "will-change:opacity"
  }
}

/** The sides of a tile with a bit of the one that begins where it ends; null where they don't meet. */
function reachingUnder(one: Sides, other: Sides): Sides | null {
  if (one.top >= other.top && one.bottom <= other.bottom) {
    if (one.right === other.left) return { ...one, right: one.right + REACH }
    if (one.left === other.right) return { ...one, left: one.left - REACH }
  }
  if (one.left >= other.left && one.right <= other.right) {
    if (one.bottom === other.top) return { ...one, bottom: one.bottom + REACH }
    if (one.top === other.bottom) return { ...one, top: one.top - REACH }
  }
  return null
}
