import { flushSync } from "react-dom"
import { findActiveTabOfKind } from "../focus/findLiveFocusTarget.ts"
import { listGroupsBesidePrimary } from "../layout/besidePrimary.ts"
import type { PanelOpenOptions } from "../layout/changeTabs.ts"
import { edgeSplitRatio, type PanelEdge } from "../layout/edges.ts"
import {
  findPanelGroup,
  findSplitAtEdge,
  findTabGroup,
  groupsByTab
} from "../layout/findInLayout.ts"
import { PANEL_PRIMARY_NODE_ID, type PanelSplit } from "../layout/PanelLayoutNode.ts"
import {
  findPanelTab,
  type PanelState,
  type PanelTab,
  type PanelTabInput
} from "../layout/PanelState.ts"
import { findTopRightNodeId, isPanelGroupVisible, layoutView } from "../layout/PanelView.ts"
import type { PanelPlacement, PanelTabUpdate } from "../layout/reducePanelState.ts"
import { closePanelTab, closePanelTabAndWait, type PanelCloseOptions } from "./closePanelTab.ts"
import { openNewTabInGroup, openNewTabOnEdge } from "./newTab.ts"
import type { PanelContextValue } from "./PanelContext.ts"
import { isOpenable } from "./PanelContribution.ts"

/** Where a tab goes: into a group, or into a new one at an edge of a pane. */
export type PanelMoveTarget =
  | { readonly kind: "group"; readonly groupId: string; readonly index?: number }
  | { readonly kind: "split"; readonly edge: PanelEdge; readonly targetNodeId?: string }

export interface PanelTabSnapshot {
  readonly kind: string
  readonly instanceId: string
  readonly groupId: string
  readonly visible: boolean
  readonly focused: boolean
}

export type PanelActions = ReturnType<typeof createPanelActions>

/** What features do with a dock. Whatever has gone meanwhile is answered with false or null. */
export function createPanelActions(context: PanelContextValue) {
  const { registry, store } = context
  const isClosing = (tab: PanelTab | undefined): boolean =>
    tab !== undefined && store.getSnapshot().closingTabIds.has(tab.id)

  /** The split at that edge of the page, with the tab on the other side. */
  const findPageSplit = (tabId: string, edge: PanelEdge): PanelSplit | null => {
    const { root } = store.getSnapshot().state
    const group = findTabGroup(root, tabId)
    return group && findSplitAtEdge(root, group.id, PANEL_PRIMARY_NODE_ID, edge)
  }

  const openTab = (
    input: PanelTabInput,
    placement?: PanelPlacement,
    options?: PanelOpenOptions
  ): boolean => {
    const { state } = store.getSnapshot()
    const contribution = registry.get(input.kind)
    const existing = findPanelTab(state, input.kind, input.instanceId)
    if (!contribution || isClosing(existing)) return false
    if (placement && !hasPlace(state, placement)) return false
    if (existing && !placement) {
      if (options?.focus !== false) store.focusTab(existing.id)
      return true
    }
    const place = placement ?? placeBesidePrimary(state, contribution.preferredEdge)
    return openAndReport(context, input, () => store.openTab(input, place, options))
  }

  return {
    openTab,
    /** Shows the tab. */
    focusTab: (tabId: string): boolean => {
      const tab = store.getSnapshot().state.tabs.get(tabId)
      if (!tab || isClosing(tab)) return false
      store.focusTab(tabId)
      return true
    },
    /** Gives the instance id of the tab that is shown for the kind. */
    openOrFocusContribution: (kind: string, options?: PanelOpenOptions): string | null => {
      const { state, closingTabIds } = store.getSnapshot()
      const openTabs = [...state.tabs.values()]
      const existing =
        findActiveTabOfKind(state.root, state.tabs, kind, closingTabIds) ??
        openTabs.find((tab) => tab.kind === kind && !closingTabIds.has(tab.id))
      if (existing) {
        if (options?.focus !== false) store.focusTab(existing.id)
        return existing.instanceId
      }
      const contribution = registry.get(kind)
      const created =
        contribution && isOpenable(contribution, openTabs) ? contribution.createTab?.() : null
      if (!created) return null
      return openTab({ ...created, kind }, undefined, options) ? created.instanceId : null
    },
    updateTab: (tabId: string, update: PanelTabUpdate): boolean => {
      const { state } = store.getSnapshot()
      const tab = state.tabs.get(tabId)
      if (!tab || isClosing(tab)) return false
      // What another tab shows already has its place there.
      const { instanceId = tab.instanceId } = update
      const holder = findPanelTab(state, tab.kind, instanceId)
      if (holder && holder.id !== tabId) return false
      const input = "input" in update ? update.input : tab.input
      if (registry.get(tab.kind)?.acceptsInput?.(input) === false) return false
      store.updateTab(tabId, update)
      return true
    },
    /** Closes at once. */
    closeTab: (tabId: string) => closePanelTab(context, tabId),
    /** Waits until the tab's content has left, and tells whether the tab closed. */
    closeTabAndWait: (tabId: string, options?: Pick<PanelCloseOptions, "focus">) =>
      closePanelTabAndWait(context, tabId, options),
    moveTab: (tabId: string, target: PanelMoveTarget): boolean => {
      const { state } = store.getSnapshot()
      const group = findTabGroup(state.root, tabId)
      if (!group || isClosing(state.tabs.get(tabId))) return false
      if (target.kind === "group") {
        const targetGroup = findPanelGroup(state.root, target.groupId)
        if (!targetGroup) return false
        store.moveTab(tabId, targetGroup.id, target.index ?? targetGroup.tabIds.length)
        return findTabGroup(store.getSnapshot().state.root, tabId)?.id === targetGroup.id
      }
      const { edge, targetNodeId = PANEL_PRIMARY_NODE_ID } = target
      if (!hasPlace(state, target)) return false
      if (group.id === targetNodeId && group.tabIds.length === 1) return false
      store.dropTab(tabId, targetNodeId, edge)
      return store.getSnapshot().state.root !== state.root
    },
    /** Gives the tab's pane a fraction of the place that it shares with the page at that edge. */
    resizeTabPane: (tabId: string, edge: PanelEdge, size: number): void => {
      const split = findPageSplit(tabId, edge)
      if (split) store.resizeSplit(split.id, edgeSplitRatio(edge, size))
    },
    /** The same, unless the pane has as much already. */
    widenTabPane: (tabId: string, edge: PanelEdge, size: number): void => {
      const split = findPageSplit(tabId, edge)
      const ratio = edgeSplitRatio(edge, size)
      const isNarrower = split && (edge === "right" || edge === "bottom") === split.ratio > ratio
      if (isNarrower) store.resizeSplit(split.id, ratio)
    },
    togglePanels: (): void => {
      const { state, view } = store.getSnapshot()
      if (state.root.kind === "primary") return
      store.setView(view.kind === "primary-only" ? layoutView : { kind: "primary-only" })
    },
    /** Takes all the room from a group that has it: the page's own content is wanted, and can take the focus at once. */
    showPage: (): void => {
      if (store.getSnapshot().view.kind === "maximized") flushSync(() => store.setView(layoutView))
    },
    /** Shows one of the page's collections on a new-tab page. */
    openPanelCollection: (menuId: string): void => {
      const { state, view } = store.getSnapshot()
      const corner = findTopRightNodeId(state.root, view)
      const tabId =
        corner === PANEL_PRIMARY_NODE_ID
          ? openNewTabOnEdge(context, "right")
          : openNewTabInGroup(context, corner)
      if (tabId !== null) flushSync(() => store.focusNewTabCollection(tabId, menuId))
    },
    getTabs: (): readonly PanelTab[] => [...store.getSnapshot().state.tabs.values()],
    getSnapshots(): { readonly tabs: readonly PanelTabSnapshot[] } {
      const { state, view } = store.getSnapshot()
      const groups = groupsByTab(state.root)
      const tabs = [...state.tabs.values()].flatMap(({ id, kind, instanceId }) => {
        const group = groups.get(id)
        if (!group || registry.get(kind)?.ephemeral) return []
        const visible = group.activeTabId === id && isPanelGroupVisible(view, group.id)
        const focused = visible && state.lastFocusedGroupId === group.id
        return [{ kind, instanceId, groupId: group.id, visible, focused }]
      })
      return { tabs }
    },
    isTabClosing: (tabId: string): boolean => store.getSnapshot().closingTabIds.has(tabId)
  }
}

/** Runs what may open a tab for the input, and tells the host when it did. */
export function openAndReport(
  { store, onPanelOpened }: PanelContextValue,
  { kind, instanceId }: PanelTabInput,
  open: () => void
): boolean {
  const wasOpen = findPanelTab(store.getSnapshot().state, kind, instanceId) !== undefined
  open()
  const tab = findPanelTab(store.getSnapshot().state, kind, instanceId)
  if (tab && !wasOpen) onPanelOpened(tab)
  return tab !== undefined
}

/** A tab joins the panels at its edge, the group that had the focus last before the others. */
export function placeBesidePrimary(
  { root, lastFocusedGroupId }: PanelState,
  edge: PanelEdge
): PanelPlacement {
  const groups = listGroupsBesidePrimary(root, edge)
  const group = groups.find(({ id }) => id === lastFocusedGroupId) ?? groups[0]
  return group ? { kind: "group", groupId: group.id } : { kind: "split", edge }
}

function hasPlace({ root }: PanelState, place: PanelPlacement): boolean {
  if (place.kind === "group") return findPanelGroup(root, place.groupId) !== null
  const { targetNodeId = PANEL_PRIMARY_NODE_ID } = place
  return targetNodeId === PANEL_PRIMARY_NODE_ID || findPanelGroup(root, targetNodeId) !== null
}
