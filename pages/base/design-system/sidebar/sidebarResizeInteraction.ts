import { shouldCollapseSidebarWidth } from "./sidebarWidth.ts"

/**
 * What a drag of the sidebar's edge does at the moment: the sidebar follows the pointer ("live"),
 * stays closed while the pointer is near its outer edge ("magnetic"), or is on its way from closed
 * to the pointer ("snapping-open").
 */
export type SidebarResizeInteraction =
  | { readonly phase: "idle" }
  | {
      readonly phase: "live" | "magnetic" | "snapping-open"
      /** Where the pointer wants the edge, in pixels. */
      readonly requestedWidth: number
    }

export const SIDEBAR_RESIZE_IDLE: SidebarResizeInteraction = { phase: "idle" }

export type SidebarResizeAction =
  | { readonly type: "finish" }
  | {
      readonly type: "move" | "finish-snapping-open"
      readonly requestedWidth: number
      readonly collapseWidth: number
    }
  | {
      readonly type: "start"
      readonly open: boolean
      readonly requestedWidth: number
      readonly collapseWidth: number
    }

export function sidebarResizeInteractionReducer(
  state: SidebarResizeInteraction,
  action: SidebarResizeAction
): SidebarResizeInteraction {
  if (action.type === "finish") return SIDEBAR_RESIZE_IDLE
  const { requestedWidth, collapseWidth } = action
  if (shouldCollapseSidebarWidth(requestedWidth, collapseWidth)) {
    return { phase: "magnetic", requestedWidth }
  }
  if (action.type === "start") {
    return { phase: action.open ? "live" : "snapping-open", requestedWidth }
  }
  const wasClosed = state.phase === "magnetic" || state.phase === "snapping-open"
  return {
    phase: action.type === "move" && wasClosed ? "snapping-open" : "live",
    requestedWidth
  }
}
