import { findPanelGroup, hasNode } from "./findInLayout.ts"
import { PANEL_PRIMARY_NODE_ID, type PanelLayoutNode } from "./PanelLayoutNode.ts"
import type { PanelState } from "./PanelState.ts"
import type { PanelAction } from "./reducePanelState.ts"

/** Which leaves of the layout are shown: all, the page's own content alone, or one group alone. */
export type PanelView =
  | { readonly kind: "layout" }
  | { readonly kind: "primary-only" }
  | { readonly kind: "maximized"; readonly groupId: string }

export const layoutView: PanelView = { kind: "layout" }

export function isPanelGroupVisible(view: PanelView, groupId: string): boolean {
  return view.kind === "layout" || (view.kind === "maximized" && view.groupId === groupId)
}

/** The id of the shown leaf that reaches into the top right corner. */
export function findTopRightNodeId(root: PanelLayoutNode, view: PanelView): string {
  if (root.kind !== "split") return root.id
  const shown = shownNodeId(view)
  const corner = root.direction === "vertical" ? "first" : "second"
  const side = (["first", "second"] as const).find((side) => shown && hasNode(root[side], shown))
  return findTopRightNodeId(root[side ?? corner], view)
}

function shownNodeId(view: PanelView): string | null {
  if (view.kind === "maximized") return view.groupId
  return view.kind === "primary-only" ? PANEL_PRIMARY_NODE_ID : null
}

/** After an action the view shows what the action did, unless that was to happen quietly. */
export function reconcilePanelView(
  view: PanelView,
  state: PanelState,
  action: PanelAction
): PanelView {
  if (view.kind === "layout") return view
  if (state.root.kind === "primary") return layoutView
  if (view.kind === "maximized" && !findPanelGroup(state.root, view.groupId)) return layoutView
  if (["close-tab", "resize-split", "update-tab"].includes(action.type)) return view
  const stays =
    view.kind === "primary-only"
      ? "options" in action && action.options?.focus === false
      : state.lastFocusedGroupId === view.groupId
  return stays ? view : layoutView
}
