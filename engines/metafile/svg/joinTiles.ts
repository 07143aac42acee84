import { covers, meeting, type Sides } from "./SvgClip.ts"
import type { SvgNode } from "./SvgNode.ts"

/** A group under an upright rectangle. */
export interface Tile {
  readonly group: SvgNode
  sides: Sides
}

/** So much may be missing where a path hides a tile, in pixels of the picture. */
const SLACK = 1
/** So far a tile reaches under the next one: a pixel of the screen, also where the picture is shown small. */
const REACH = 4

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
    left: left - SLACK,
    top: top - SLACK,
    right: right + SLACK,
    bottom: bottom + SLACK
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
  const { left, top, right, bottom } = other
  if (one.top >= top && one.bottom <= bottom) {
    if (one.right === left) return { ...one, right: Math.min(left + REACH, right) }
    if (one.left === right) return { ...one, left: Math.max(right - REACH, left) }
  }
  if (one.left >= left && one.right <= right) {
    if (one.bottom === top) return { ...one, bottom: Math.min(top + REACH, bottom) }
    if (one.top === bottom) return { ...one, top: Math.max(bottom - REACH, top) }
  }
  return null
}
