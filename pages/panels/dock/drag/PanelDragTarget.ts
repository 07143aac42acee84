import type { PanelDropZone } from "../layout/changeTabs.ts"
import { findTabGroup } from "../layout/findInLayout.ts"
import type { PanelState } from "../layout/PanelState.ts"
import { reducePanelState, type PanelAction } from "../layout/reducePanelState.ts"
import { readPanelDndData } from "./PanelDndData.ts"

/** Where the dragged tab would go. */
export type PanelDragTarget =
  /** Before the tab that now stands there. */
  | { readonly kind: "tabs"; readonly groupId: string; readonly index: number }
  | { readonly kind: "pane"; readonly nodeId: string; readonly zone: PanelDropZone }

export interface Point {
  readonly x: number
  readonly y: number
}

/** In the window, in pixels. */
export interface Rect {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

/** What lies under the pointer, unless a drop there would change nothing. */
export function panelDragTargetFromOver(
  over: { readonly data: { readonly current?: unknown }; readonly rect: Rect } | null,
  pointer: Point | null,
  state: PanelState,
  tabId: string,
  isRightToLeft = false
): PanelDragTarget | null {
  const source = findTabGroup(state.root, tabId)
  if (!over || !pointer || !source) return null
  const target = resolvePanelDragTarget({
    data: over.data.current,
    rect: over.rect,
    pointer,
    sourceGroupId: source.id,
    isRightToLeft
  })
  return target && reducePanelState(state, dropAction(tabId, target)) !== state ? target : null
}

function dropAction(tabId: string, target: PanelDragTarget): PanelAction {
  if (target.kind === "tabs") {
    const { groupId, index } = target
    return { type: "move-tab", tabId, targetGroupId: groupId, targetIndex: index }
  }
  const preview = { splitId: "preview:split", groupId: "preview:group" }
  return { type: "drop-tab", tabId, targetNodeId: target.nodeId, zone: target.zone, ...preview }
}

export function resolvePanelDragTarget({
  data: given,
  rect,
  pointer,
  sourceGroupId,
  isRightToLeft = false
}: {
  readonly data: unknown
  readonly rect: Rect
  readonly pointer: Point
  readonly sourceGroupId: string
  /** Strips then run from the right, and panes lie mirrored. */
  readonly isRightToLeft?: boolean
}): PanelDragTarget | null {
  const data = readPanelDndData(given)
  // A strip stands for its nearest tab, which has been found already.
  if (!data || data.type === "tab-list") return null
  if (data.type === "tab") {
    const beyondMiddle = pointer.x - (rect.left + rect.width / 2)
    const isAfter = isRightToLeft ? beyondMiddle <= 0 : beyondMiddle >= 0
    return { kind: "tabs", groupId: data.groupId, index: data.index + (isAfter ? 1 : 0) }
  }
  const { nodeId, allowCenter } = data
  const seen = panelDropZoneAt(rect, pointer, allowCenter)
  const zone = seen && isRightToLeft ? mirrored(seen) : seen
  if (!zone || (zone === "center" && nodeId === sourceGroupId)) return null
  return { kind: "pane", nodeId, zone }
}

const MIN_BAND_PX = 64

/** The zone as it is seen: in a corner the side wins over top and bottom. */
export function panelDropZoneAt(
  { left, top, width, height }: Rect,
  pointer: Point,
  allowCenter: boolean
): PanelDropZone | null {
  if (width === 0 || height === 0) return null
  const x = pointer.x - left
  const y = pointer.y - top
  const bandX = Math.max(MIN_BAND_PX, width / 4)
  const bandY = Math.max(MIN_BAND_PX, height / 4)
  if (x < bandX) return "left"
  if (x > width - bandX) return "right"
  if (y < bandY) return "top"
  if (y > height - bandY) return "bottom"
  return allowCenter ? "center" : null
}

function mirrored(zone: PanelDropZone): PanelDropZone {
  if (zone === "left") return "right"
  return zone === "right" ? "left" : zone
}

export function samePanelDragTarget(a: PanelDragTarget | null, b: PanelDragTarget | null): boolean {
  if (a?.kind === "tabs" && b?.kind === "tabs")
    return a.groupId === b.groupId && a.index === b.index
  if (a?.kind === "pane" && b?.kind === "pane") return a.nodeId === b.nodeId && a.zone === b.zone
  return a === b
}

/** Where the strip marks the drop: nowhere when the tab would stay in its place. */
export function getVisibleInsertionIndex(
  tabIds: readonly string[],
  draggedTabId: string | null,
  index: number
): number | null {
  const place = draggedTabId === null ? -1 : tabIds.indexOf(draggedTabId)
  return place !== -1 && (index === place || index === place + 1) ? null : index
}
