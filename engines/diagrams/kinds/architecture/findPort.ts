import type { Box, Point } from "../../graph/Graph.ts"
import type { Architecture, ArchitectureEnd, Side } from "./parseArchitecture.ts"

export const iconSize = 44

export const ways: Readonly<Record<Side, readonly [x: number, y: number]>> = {
  L: [-1, 0],
  R: [1, 0],
  T: [0, -1],
  B: [0, 1]
}

/** Where an edge meets its item, at the side that the source names. */
export function findPort(
  { id, side, isAtGroup }: ArchitectureEnd,
  items: Architecture["items"],
  boxes: ReadonlyMap<string, Box>
): Point {
  const item = items.get(id)!
  const isBox = item.kind === "service" && !isAtGroup
  const box = boxes.get(isAtGroup ? (item.parent ?? id) : id)!
  const [dx, dy] = ways[side]
  const top = box.y - box.height / 2
  const middle = isBox ? top + iconSize / 2 : box.y
  const [halfWidth, halfHeight] = isBox
    ? [iconSize / 2, iconSize / 2]
    : [box.width / 2, box.height / 2]
  // The name of a service stands below its picture, and edges begin below that.
  const bottom = isBox && dy > 0 ? box.height - iconSize : 0
  return { x: box.x + dx * halfWidth, y: middle + dy * halfHeight + bottom }
}
