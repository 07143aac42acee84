/*
 * Carries out what people do on the dock itself and moves the browser focus after it. Each action
 * reads the store's snapshot afresh and turns down what has gone. Where the focus moves, the store
 * change runs inside flushSync, so the content is rendered before focus is put into it. Opening
 * and reopening meet in openHere, while closing feeds the store's closed-tab list that reopening
 * takes from.
 */
import { flushSync } from "react-dom"
import { focusPanelContent } from "../focus/focusPanelContent.ts"
import { findPanelGroup, findTabGroup, listGroups } from "../layout/findInLayout.ts"
import { findPanelTab, type PanelTabInput, type PanelTabStatus } from "../layout/PanelState.ts"
import { layoutView } from "../layout/PanelView.ts"
import { closePanelTabAndWait } from "./closePanelTab.ts"
import { openAndReport, placeBesidePrimary } from "./createPanelActions.ts"
import type { ClosedPanelTab } from "./createPanelStore.ts"
import { focusTabIfShown } from "./newTab.ts"
import type { PanelContextValue } from "./PanelContext.ts"
import { isOpenable, isReopenable } from "./PanelContribution.ts"

export type PanelInternalActions = ReturnType<typeof createPanelInternalActions>

/** What the dock's own views and commands do. The focus follows them. */
export function createPanelInternalActions(context: PanelContextValue) {
  const { registry, store, rootRef } = context

  /** Shows the tab and puts the focus into it. */
  const focusTab = (tabId: string): void => {
    flushSync(() => store.focusTab(tabId))
    focusTabIfShown(context, tabId)
  }
  // A closing tab stays in the state until its content has left, so a plain lookup still finds it.
  // Without this check, opening the same instance would land on a tab that is about to vanish.
  const isTabOfInputClosing = ({ kind, instanceId }: PanelTabInput): boolean => {
    const { state, closingTabIds } = store.getSnapshot()
    const existing = findPanelTab(state, kind, instanceId)
    return existing !== undefined && closingTabIds.has(existing.id)
  }
  // A null group, or one that has gone meanwhile, falls back to a place beside the page at the
  // kind's preferred edge. Gives true also when the instance was open already.
  const openHere = (input: PanelTabInput, groupId: string | null): boolean => {
    const { state } = store.getSnapshot()
    const contribution = registry.get(input.kind)
    if (!contribution || isTabOfInputClosing(input)) return false
    const placement =
      groupId !== null && findPanelGroup(state.root, groupId)
        ? ({ kind: "group", groupId } as const)
        : placeBesidePrimary(state, contribution.preferredEdge)
    flushSync(() => openAndReport(context, input, () => store.openTab(input, placement)))
    // The store makes the tab's id while opening, so the tab has to be looked up again by kind and
    // instance.
    const tab = findPanelTab(store.getSnapshot().state, input.kind, input.instanceId)
    if (tab) focusTabIfShown(context, tab.id)
    return tab !== undefined
  }
  const replaceNewTab = (newTabId: string, input: PanelTabInput): void => {
    if (isTabOfInputClosing(input)) return
    // Set inside the callback, because openAndReport only tells whether a tab exists. The id can
    // differ from newTabId when another tab shows the input already.
    let shownId: string | null = null
    flushSync(() =>
      openAndReport(context, input, () => {
        shownId = store.replaceTab(newTabId, input)
      })
    )
    if (shownId !== null) focusPanelContent(rootRef.current, shownId)
  }
  const reopen = (closed: ClosedPanelTab | undefined): boolean => {
    if (!closed || !openHere(closed.tab, closed.groupId)) return false
    // Forgotten only after the tab is back, so a refused attempt keeps its entry. The store
    // compares by identity, so this must be the very object from its list.
    store.forgetClosedTab(closed)
    return true
  }

  return {
    focusTab,
    /** Puts the focus into the tab that shows the instance. */
    focusShownTab: (kind: string, instanceId: string): void => {
      const tab = findPanelTab(store.getSnapshot().state, kind, instanceId)
      if (tab) focusTab(tab.id)
    },
    /** Hides all panels, or shows them and puts the focus into the last one that had it. */
    togglePanels: (): void => {
      const { state, view } = store.getSnapshot()
      const groups = listGroups(state.root)
      const group = groups.find(({ id }) => id === state.lastFocusedGroupId) ?? groups[0]
      if (!group) return
      // A maximized view counts as shown: it goes to primary-only first, and the next toggle
      // brings back the whole layout, not the maximized group.
      const isHidden = view.kind === "primary-only"
      flushSync(() => store.setView(isHidden ? layoutView : { kind: "primary-only" }))
      if (isHidden) focusTabIfShown(context, group.activeTabId)
    },
    closeTabFromUser: async (tabId: string, isNativeRequest = false): Promise<void> => {
      // Tab and group are read before the wait, since the state no longer holds them once the
      // close is done.
      const { state, closingTabIds } = store.getSnapshot()
      const tab = state.tabs.get(tabId)
      const group = findTabGroup(state.root, tabId)
      const contribution = tab && registry.get(tab.kind)
      if (!tab || !group || closingTabIds.has(tabId) || contribution?.canClose === false) return
      const isClosed = await closePanelTabAndWait(context, tabId, { focus: true, isNativeRequest })
      // False means that the tab went another way meanwhile, so it is not remembered here.
      if (isClosed && contribution && isReopenable(contribution)) {
        store.rememberClosedTab(tab, group.id)
      }
    },
    /** The one that closed last comes back first, to its group or beside the page. */
    reopenClosedTab: () =>
      // The feature behind a kind may have gone meanwhile.
      reopen(store.getSnapshot().closedTabs.findLast(({ tab }) => registry.has(tab.kind))),
    // Searches from the newest entry, as the store appends each closed tab at the end.
    reopenClosedTabFromNative: (instanceId: string) =>
      reopen(store.getSnapshot().closedTabs.findLast(({ tab }) => tab.instanceId === instanceId)),
    resizeSplit: store.resizeSplit,
    /** Lets one group fill the dock, or shows all again. */
    toggleMaximized: (groupId: string): void => {
      // The view is read before focusTab, whose dispatch may change it, so the toggle goes by what
      // was shown at the call. While g1 is maximized, a call for g2 focuses g2's active tab and
      // shows the whole layout.
      const { state, view } = store.getSnapshot()
      const group = findPanelGroup(state.root, groupId)
      if (group) store.focusTab(group.activeTabId)
      store.setView(
        view.kind === "maximized" || !group ? layoutView : { kind: "maximized", groupId }
      )
    },
    openContributionInGroup: (kind: string, groupId: string): void => {
      const created = registry.get(kind)?.createTab?.()
      // Here a group that has gone means no tab at all; openHere alone would put it beside the
      // page.
      if (created && findPanelGroup(store.getSnapshot().state.root, groupId)) {
        openHere({ ...created, kind }, groupId)
      }
    },
    /** Turns a new-tab page into a tab of the kind, or goes to the tab that shows it already. */
    replaceNewTabWithContribution: (newTabId: string, kind: string): void => {
      const contribution = registry.get(kind)
      const openTabs = [...store.getSnapshot().state.tabs.values()]
      if (!contribution || !isOpenable(contribution, openTabs)) return
      const created = contribution.createTab?.()
      if (created) replaceNewTab(newTabId, { ...created, kind })
    },
    replaceNewTab,
    setTabStatus: (tabId: string, status: PanelTabStatus) => store.updateTab(tabId, status)
  }
}
