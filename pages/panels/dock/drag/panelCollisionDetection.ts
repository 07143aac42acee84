import {
  closestCenter,
  type Collision,
  type CollisionDetection,
  type DroppableContainer
} from "@dnd-kit/core"
import { readPanelDndData } from "./PanelDndData.ts"
import type { Point } from "./PanelDragTarget.ts"

/**
 * At most one area: a tab before its strip, and a strip, which stands for its nearest tab, before a
 * pane. The hit also says where the pointer is.
 */
export const panelCollisionDetection: CollisionDetection = (area) => {
  const { pointerCoordinates: pointer } = area
  const hit = pointer && findHit(area, pointer)
  return hit ? [{ ...hit, data: { ...hit.data, pointer } }] : []
}

type Area = Parameters<CollisionDetection>[0]

function findHit(area: Area, pointer: Point): Collision | undefined {
  const areas = area.droppableContainers.map((container) => ({
    container,
    data: readPanelDndData(container.data.current)
  }))
  const isHit = ({ container: { node } }: (typeof areas)[number]): boolean =>
    node.current !== null && isWithin(pointer, node.current)
  // Tabs stand in strips, so only those of one strip have to be looked at.
  const strip = areas.find((area) => area.data?.type === "tab-list" && isHit(area))?.data
  if (strip?.type !== "tab-list") {
    return asCollision(areas.find((area) => area.data?.type === "pane" && isHit(area))?.container)
  }
  const tabs = areas.filter(({ data }) => data?.type === "tab" && data.groupId === strip.groupId)
  return (
    asCollision(tabs.find(isHit)?.container) ??
    nearestOf(
      tabs.map(({ container }) => container),
      area,
      pointer
    )
  )
}

/**
 * Asks the browser where the area is now. The toolkit's own rectangles look up the scroll position of
 * everything around them each time, which takes too long for hundreds of tabs.
 */
function isWithin({ x, y }: Point, element: HTMLElement): boolean {
  const { left, right, top, bottom } = element.getBoundingClientRect()
  return left <= x && x <= right && top <= y && y <= bottom
}

function asCollision(container: DroppableContainer | undefined): Collision | undefined {
  return container && { id: container.id, data: { droppableContainer: container, value: 0 } }
}

/** Nearest to the pointer, not to what it drags, whose middle may lie over another tab. */
function nearestOf(
  droppableContainers: DroppableContainer[],
  area: Area,
  { x, y }: Point
): Collision | undefined {
  const collisionRect = { left: x, right: x, top: y, bottom: y, width: 0, height: 0 }
  return closestCenter({ ...area, collisionRect, droppableContainers })[0]
}
