import { createSplitForDrop, mapGroup, removeTabNode, replaceNode } from "./changeLayout.ts"
import type { PanelEdge } from "./edges.ts"
import { findPanelGroup, findTabGroup, firstGroup } from "./findInLayout.ts"
import {
  PANEL_PRIMARY_NODE_ID,
  primaryNode,
  type PanelGroup,
  type PanelLayoutNode
} from "./PanelLayoutNode.ts"
import { findPanelTab, type PanelState, type PanelTab, type PanelTabInput } from "./PanelState.ts"

/** `focus: false` opens or moves a tab quietly: neither focused nor revealed when panels are hidden. */
export interface PanelOpenOptions {
  readonly focus?: boolean
}

export function focusTab(state: PanelState, tabId: string): PanelState {
  const group = findTabGroup(state.root, tabId)
  if (!group) return state
  if (group.activeTabId === tabId && state.lastFocusedGroupId === group.id) return state
  const root = mapGroup(state.root, group.id, (group) =>
    group.activeTabId === tabId ? group : { ...group, activeTabId: tabId }
  )
  return { ...state, root, lastFocusedGroupId: group.id }
}

export function closeTab(state: PanelState, tabId: string): PanelState {
  if (!state.tabs.has(tabId)) return state
  const tabs = new Map(state.tabs)
  tabs.delete(tabId)
  return withRoot({ ...state, tabs }, removeTabNode(state.root, tabId) ?? primaryNode)
}

export interface PanelReplacement {
  readonly tabId: string
  readonly input: PanelTabInput
}

/** Lets the tab show another input in its place; one that is open already is focused instead. */
export function replaceTab(state: PanelState, { tabId, input }: PanelReplacement): PanelState {
  if (!findTabGroup(state.root, tabId) || !state.tabs.has(tabId)) return state
  const existing = findPanelTab(state, input.kind, input.instanceId)
  if (existing?.id === tabId) return focusTab(state, tabId)
  if (existing) return focusTab(closeTab(state, tabId), existing.id)
  return focusTab(withTab(state, makeTab(tabId, input)), tabId)
}

/** A tab that opens in a group stands at its end. */
export function addTabToGroup(
  state: PanelState,
  groupId: string,
  tab: PanelTab,
  options?: PanelOpenOptions
): PanelState {
  if (!findPanelGroup(state.root, groupId)) return state
  const root = mapGroup(state.root, groupId, (group) => withTabAt(group, tab.id))
  return focusUnlessQuiet(withTab({ ...state, root }, tab), tab.id, options)
}

export interface PanelTabMove {
  readonly tabId: string
  readonly targetGroupId: string
  /** Before the tab that stands there now. */
  readonly targetIndex: number
  readonly options?: PanelOpenOptions | undefined
}

export function moveTab(
  state: PanelState,
  { tabId, targetGroupId, targetIndex, options }: PanelTabMove
): PanelState {
  const source = findTabGroup(state.root, tabId)
  const target = findPanelGroup(state.root, targetGroupId)
  if (!source || !target) return state
  const index = Math.max(0, Math.min(targetIndex, target.tabIds.length))
  if (source !== target) {
    const root = mapGroup(removeTabNode(state.root, tabId)!, target.id, (group) =>
      withTabAt(group, tabId, index)
    )
    return focusUnlessQuiet(withRoot(state, root), tabId, options)
  }
  const place = source.tabIds.indexOf(tabId)
  if (index === place || index === place + 1) return state
  const others = source.tabIds.toSpliced(place, 1)
  const tabIds = others.toSpliced(index > place ? index - 1 : index, 0, tabId)
  const root = mapGroup(state.root, source.id, (group) => ({ ...group, tabIds }))
  return focusUnlessQuiet({ ...state, root }, tabId, options)
}

/** What a tab can be dropped on: the edges of a pane, or the middle of a group. */
export type PanelDropZone = PanelEdge | "center"

export interface PanelTabDrop {
  readonly tabId: string
  readonly targetNodeId: string
  readonly zone: PanelDropZone
  /** The ids of the nodes that an edge drop makes. */
  readonly splitId: string
  readonly groupId: string
  /** The part of the target's place that the tab takes; half of it by default. */
  readonly size?: number
  readonly options?: PanelOpenOptions | undefined
}

export function dropTab(state: PanelState, drop: PanelTabDrop): PanelState {
  const { tabId, targetNodeId, zone, groupId, options } = drop
  const source = findTabGroup(state.root, tabId)
  const target = findPanelGroup(state.root, targetNodeId)
  if (!source || (!target && targetNodeId !== PANEL_PRIMARY_NODE_ID)) return state
  if (zone === "center") {
    if (!target || target === source) return state
    const targetIndex = target.tabIds.length
    return moveTab(state, { tabId, targetGroupId: target.id, targetIndex, options })
  }
  // The target would vanish with its only tab.
  if (target === source && source.tabIds.length === 1) return state
  const created = groupOf(groupId, tabId)
  const root = replaceNode(removeTabNode(state.root, tabId)!, targetNodeId, (node) =>
    createSplitForDrop(node, created, { ...drop, zone })
  )
  return focusUnlessQuiet(withRoot(state, root), tabId, options)
}

export function groupOf(groupId: string, tabId: string): PanelGroup {
  return { kind: "group", id: groupId, tabIds: [tabId], activeTabId: tabId }
}

/** Only what was given: no field that says nothing, so that a stored tab reads back equal. */
export function makeTab(
  id: string,
  { kind, instanceId, title, input, preview }: PanelTabInput
): PanelTab {
  return {
    id,
    kind,
    instanceId,
    title,
    ...(input !== undefined && { input }),
    ...(preview !== undefined && { preview })
  }
}

export function withTab(state: PanelState, tab: PanelTab): PanelState {
  return { ...state, tabs: new Map(state.tabs).set(tab.id, tab) }
}

export function focusUnlessQuiet(
  state: PanelState,
  tabId: string,
  options: PanelOpenOptions | undefined
): PanelState {
  return options?.focus === false ? state : focusTab(state, tabId)
}

function withTabAt(group: PanelGroup, tabId: string, index = group.tabIds.length): PanelGroup {
  return { ...group, tabIds: group.tabIds.toSpliced(index, 0, tabId) }
}

/** The last focused group may have gone with its last tab. */
function withRoot(state: PanelState, root: PanelLayoutNode): PanelState {
  const { lastFocusedGroupId } = state
  const isThere = lastFocusedGroupId !== null && findPanelGroup(root, lastFocusedGroupId) !== null
  return {
    ...state,
    root,
    lastFocusedGroupId: isThere ? lastFocusedGroupId : (firstGroup(root)?.id ?? null)
  }
}
