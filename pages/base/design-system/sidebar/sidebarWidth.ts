/** All widths and distances are in pixels. */
export const SIDEBAR_DEFAULT_WIDTH = 272
export const SIDEBAR_MIN_WIDTH = 240
export const SIDEBAR_MAX_WIDTH = 480
/** Below this part of its least width a dragged sidebar closes. */
const SIDEBAR_COLLAPSE_RATIO = 0.6
/** How near the pointer must come for the edge to show its handle. */
const SIDEBAR_RESIZE_PROXIMITY_DISTANCE = 28
const SIDEBAR_RESIZE_PROXIMITY_DRAG_INTENSITY = 1

export type SidebarSide = "left" | "right"

/** A sidebar as the pointer sees it: the edge that stays, and which way is wider. */
export interface SidebarResizeGeometry {
  readonly anchor: number
  readonly direction: 1 | -1
}

export function getSidebarResizeGeometry(
  { left, right }: Pick<DOMRect, "left" | "right">,
  side: SidebarSide
): SidebarResizeGeometry {
  return side === "left" ? { anchor: left, direction: 1 } : { anchor: right, direction: -1 }
}

export function getRequestedWidth(
  { anchor, direction }: SidebarResizeGeometry,
  pointerX: number
): number {
  return (pointerX - anchor) * direction
}

export function clampSidebarWidth(width: number): number {
  return Math.min(SIDEBAR_MAX_WIDTH, Math.max(SIDEBAR_MIN_WIDTH, width))
}

/** Never above the width at which a drag begins: to press the edge alone must not close the sidebar. */
export function getSidebarCollapseWidth(minOpenWidth: number, requestedWidth = Infinity): number {
  return Math.min(minOpenWidth * SIDEBAR_COLLAPSE_RATIO, requestedWidth)
}

export function shouldCollapseSidebarWidth(requestedWidth: number, collapseWidth: number): boolean {
  return requestedWidth < collapseWidth
}

/** 1 on the edge, falling evenly to 0. While dragging (`forceVisible`) it never falls. */
export function getSidebarResizeProximityIntensity(
  distance: number,
  forceVisible: boolean
): number {
  const reach = SIDEBAR_RESIZE_PROXIMITY_DISTANCE
  const intensity = 1 - Math.min(Math.max(distance, 0), reach) / reach
  return forceVisible ? Math.max(intensity, SIDEBAR_RESIZE_PROXIMITY_DRAG_INTENSITY) : intensity
}
