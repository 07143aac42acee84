/*
 * Shifts one end of an edge sideways or up and down until both ports are level, for edges whose
 * two ends lie on the same axis. Edges between the most deeply nested items go first. Once an edge
 * is straight, both its ends are settled on that axis, since moving either again would bend it.
 * Groups keep their place throughout.
 */
import type { Box, Size } from "../../graph/Graph.ts"
import { findPort, ways } from "./findPort.ts"
import type { Architecture, ArchitectureEdge } from "./parseArchitecture.ts"

const leastGap = 16

/**
 * Moves services to where their edges run straight, as far as their group and their neighbours leave the room.
 * What stands deepest is right already, so the others follow it. Changes the boxes in place.
 */
export function straightenEdges(
  { items, edges }: Architecture,
  boxes: Map<string, Box>,
  drawing: Size
): void {
  const depthOf = (id: string): number => {
    const parent = items.get(id)!.parent
    return parent === undefined ? 0 : 1 + depthOf(parent)
  }
  const rank = ({ from, to }: ArchitectureEdge) => depthOf(from.id) + depthOf(to.id)
  const settled = new Set<string>()
  // Sorts a copy, so the edges keep their order for drawing. Those of equal depth stay in source
  // order.
  for (const edge of edges.toSorted((a, b) => rank(b) - rank(a))) {
    const isLevel = ways[edge.from.side][1] === 0
    // An edge from a left or right side to a top or bottom one has a corner wherever its ends
    // stand.
    if (isLevel !== (ways[edge.to.side][1] === 0)) continue
    const axis = isLevel ? "y" : "x"
    // If the first end may not move to meet the second, the second is tried against the first.
    for (const [mover, anchor] of [
      [edge.from, edge.to],
      [edge.to, edge.from]
    ] as const) {
      const key = `${axis} ${mover.id}`
      if (settled.has(key) || items.get(mover.id)!.kind === "group") continue
      const distance = findPort(anchor, items, boxes)[axis] - findPort(mover, items, boxes)[axis]
      // Ends that are already level are settled without a move. With the anchor's port at 80 and
      // the mover's at 60, the box goes down by 20.
      if (Math.abs(distance) > 0.01) {
        const box = boxes.get(mover.id)!
        const moved = { ...box, [axis]: box[axis] + distance }
        if (!isFree(mover.id, moved)) continue
        boxes.set(mover.id, moved)
      }
      settled.add(key).add(`${axis} ${anchor.id}`)
      break
    }
  }

  function isFree(id: string, box: Box): boolean {
    const { parent } = items.get(id)!
    const area =
      parent === undefined
        ? { ...drawing, x: drawing.width / 2, y: drawing.height / 2 }
        : boxes.get(parent)!
    // At the top level an item may reach the edge of the drawing, while in a group it stays 16
    // from the border. The 0.01 below allows for rounding.
    const room = parent === undefined ? 0 : leastGap
    const isInside =
      Math.abs(box.x - area.x) <= (area.width - box.width) / 2 - room + 0.01 &&
      Math.abs(box.y - area.y) <= (area.height - box.height) / 2 - room + 0.01
    if (!isInside) return false
    for (const other of items.values()) {
      if (other.id === id || other.parent !== parent) continue
      const { x, y, width, height } = boxes.get(other.id)!
      const isNear =
        Math.abs(box.x - x) < (box.width + width) / 2 + leastGap &&
        Math.abs(box.y - y) < (box.height + height) / 2 + leastGap
      if (isNear) return false
    }
    return true
  }
}
