/*
 * Turns one panel action into the next panel state and leaves the state it was given untouched.
 * Opening and updating a tab are worked out here, while the other actions are handed to the
 * helpers for tabs and layout. An opening first looks for a tab of the same kind and instance, so
 * asking twice brings the first tab forward instead of making a second. Ids for new tabs, groups
 * and splits come in with the action, so the reducer makes up none itself.
 */
import {
  resizeSplit,
  splitPrimaryForEdge,
  createSplitForDrop,
  replaceNode
} from "./changeLayout.ts"
import {
  addTabToGroup,
  closeTab,
  dropTab,
  focusTab,
  focusUnlessQuiet,
  groupOf,
  makeTab,
  moveTab,
  replaceTab,
  withTab,
  type PanelOpenOptions,
  type PanelReplacement,
  type PanelTabDrop,
  type PanelTabMove
} from "./changeTabs.ts"
import type { PanelEdge } from "./edges.ts"
import { findPanelGroup, findSplitAtEdge, findTabGroup } from "./findInLayout.ts"
import { PANEL_PRIMARY_NODE_ID } from "./PanelLayoutNode.ts"
import {
  findPanelTab,
  type PanelState,
  type PanelTab,
  type PanelTabInput,
  type PanelTabStatus
} from "./PanelState.ts"

/** Where a tab opens: in a group that is there, or in a new one at the edge of a pane. */
export type PanelPlacement =
  | { readonly kind: "group"; readonly groupId: string }
  | {
      readonly kind: "split"
      readonly edge: PanelEdge
      /** The primary node when it is left out. */
      readonly targetNodeId?: string
    }

/**
 * A field that is left out keeps its value, while one that is given as undefined is taken off the
 * tab.
 */
export type PanelTabUpdate = {
  readonly [Field in "instanceId" | "title" | "input" | "preview" | keyof PanelTabStatus]?:
    | PanelTab[Field]
    | undefined
}

export interface PanelOpening {
  readonly input: PanelTabInput
  readonly placement: PanelPlacement
  readonly options?: PanelOpenOptions | undefined
  /** The ids of what the opening may make. */
  readonly tabId: string
  readonly groupId: string
  readonly splitId: string
}

export type PanelAction =
  | ({ readonly type: "open" } & PanelOpening)
  | { readonly type: "focus"; readonly tabId: string }
  | { readonly type: "close-tab"; readonly tabId: string }
  | ({ readonly type: "move-tab" } & PanelTabMove)
  | ({ readonly type: "drop-tab" } & PanelTabDrop)
  | { readonly type: "resize-split"; readonly splitId: string; readonly ratio: number }
  | { readonly type: "update-tab"; readonly tabId: string; readonly update: PanelTabUpdate }
  | ({ readonly type: "replace" } & PanelReplacement)

/** The next state, or the same object when the action changes nothing. */
export function reducePanelState(state: PanelState, action: PanelAction): PanelState {
  switch (action.type) {
    case "open":
      return openTab(state, action)
    case "focus":
      return focusTab(state, action.tabId)
    case "close-tab":
      return closeTab(state, action.tabId)
    case "move-tab":
      return moveTab(state, action)
    case "drop-tab":
      return dropTab(state, action)
    case "resize-split": {
      const root = resizeSplit(state.root, action.splitId, action.ratio)
      // The root's identity tells whether the ratio changed anything; copying the state regardless
      // would break the promise of returning the same object.
      return root === state.root ? state : { ...state, root }
    }
    case "update-tab":
      return updateTab(state, action.tabId, action.update)
    // All other cases return, so below the switch the action can only be a replacement.
    case "replace":
      break
  }
  return replaceTab(state, action)
}

function openTab(state: PanelState, opening: PanelOpening): PanelState {
  const { input, placement, options, tabId, groupId, splitId } = opening
  const existing = findPanelTab(state, input.kind, input.instanceId)
  // The open tab keeps its own id and input; those of the opening are not used.
  if (existing) return bringTab(state, existing.id, opening)
  const tab = makeTab(tabId, input)
  if (placement.kind === "group") return addTabToGroup(state, placement.groupId, tab, options)
  const { edge, targetNodeId = PANEL_PRIMARY_NODE_ID } = placement
  // The primary node is no group and needs no lookup. Any other target has to be a group in the
  // layout, or nothing opens.
  if (targetNodeId !== PANEL_PRIMARY_NODE_ID && !findPanelGroup(state.root, targetNodeId)) {
    return state
  }
  const group = groupOf(groupId, tabId)
  const root = replaceNode(state.root, targetNodeId, (node) =>
    node.kind === "primary"
      ? splitPrimaryForEdge(node, group, splitId, { edge })
      : createSplitForDrop(node, group, { zone: edge, splitId })
  )
  // The new group already names `tabId`, so the tab itself has to enter the same state, and before
  // it can be focused.
  return focusUnlessQuiet(withTab({ ...state, root }, tab), tabId, options)
}

/** A tab that is open already goes where it was asked for, unless it is there. */
function bringTab(
  state: PanelState,
  tabId: string,
  { placement, options, groupId, splitId }: PanelOpening
): PanelState {
  // Relies on each tab in `state.tabs` standing in a group of the layout.
  const group = findTabGroup(state.root, tabId)!
  if (placement.kind === "group") {
    const target = findPanelGroup(state.root, placement.groupId)
    if (!target) return state
    if (target === group) return focusUnlessQuiet(state, tabId, options)
    // Behind the last tab: in a group of three the index is 3. A tab that is in the group already
    // was handled above and keeps its position.
    const targetIndex = target.tabIds.length
    return moveTab(state, { tabId, targetGroupId: target.id, targetIndex, options })
  }
  const { edge, targetNodeId = PANEL_PRIMARY_NODE_ID } = placement
  // Being at the edge is not enough. A tab that shares its group with others still has to be split
  // off into a group of its own.
  const isThere =
    group.tabIds.length === 1 &&
    findSplitAtEdge(state.root, group.id, targetNodeId, edge, { direct: true }) !== null
  const moved = isThere
    ? state
    : dropTab(state, { tabId, targetNodeId, zone: edge, splitId, groupId, options })
  // Also reached when nothing was moved, where this is the only step that brings the tab to the
  // front.
  return focusUnlessQuiet(moved, tabId, options)
}

function updateTab(state: PanelState, tabId: string, update: PanelTabUpdate): PanelState {
  const tab = state.tabs.get(tabId)
  if (!tab) return state
  const fields = Object.entries(update) as [keyof PanelTabUpdate, unknown][]
  // Values are compared by identity, so a new input object with equal contents counts as a change.
  // An empty update changes nothing.
  if (fields.every(([field, value]) => Object.is(tab[field], value))) return state
  // Drops fields instead of storing undefined: `{ title: "A", preview: true }` updated with `{
  // preview: undefined }` becomes `{ title: "A" }`.
  const updated = Object.entries({ ...tab, ...update }).filter(([, value]) => value !== undefined)
  return withTab(state, Object.fromEntries(updated) as unknown as PanelTab)
}
