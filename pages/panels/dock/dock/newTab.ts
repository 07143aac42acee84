/*
 * Opens new-tab pages and puts the focus into tabs that can be seen. Both entry points end in
 * openNewTab: a group offers its own page for reuse, an edge asks for a new one. Null tells the
 * caller that no page is shown.
 */
import { flushSync } from "react-dom"
import { focusPanelContent } from "../focus/focusPanelContent.ts"
import type { PanelEdge } from "../layout/edges.ts"
import { findPanelGroup, findTabGroup } from "../layout/findInLayout.ts"
import { findPanelTab } from "../layout/PanelState.ts"
import { isPanelGroupVisible } from "../layout/PanelView.ts"
import type { PanelPlacement } from "../layout/reducePanelState.ts"
import type { PanelContextValue } from "./PanelContext.ts"

/** The dock's own kind of tab. */
export const PANEL_NEW_TAB_KIND = "new-tab"

type Context = Pick<PanelContextValue, "registry" | "store" | "rootRef">

/** Shows a new-tab page, the existing one when there is one, and gives its id. */
export function openNewTab(
  context: Context,
  existingId: string | undefined,
  placement: PanelPlacement
): string | null {
  const { registry, store } = context
  if (!registry.has(PANEL_NEW_TAB_KIND)) return null
  if (existingId !== undefined) {
    flushSync(() => store.focusTab(existingId))
    focusTabIfShown(context, existingId)
    return existingId
  }
  // A random instance id keeps pages apart, so several can be open at once and the lookup below
  // finds exactly this one.
  const instanceId = `${PANEL_NEW_TAB_KIND}:${crypto.randomUUID()}`
  flushSync(() => store.openTab({ kind: PANEL_NEW_TAB_KIND, instanceId, title: "" }, placement))
  const tab = findPanelTab(store.getSnapshot().state, PANEL_NEW_TAB_KIND, instanceId)
  if (!tab) return null
  focusTabIfShown(context, tab.id)
  return tab.id
}

export function openNewTabInGroup(context: Context, groupId: string): string | null {
  const { state, closingTabIds } = context.store.getSnapshot()
  const group = findPanelGroup(state.root, groupId)
  if (!group) return null
  // A page that is already closing is passed over, or the caller would get the id of a tab about
  // to go.
  const existingId = group.tabIds.find(
    (tabId) => state.tabs.get(tabId)?.kind === PANEL_NEW_TAB_KIND && !closingTabIds.has(tabId)
  )
  return openNewTab(context, existingId, { kind: "group", groupId })
}

export function openNewTabOnEdge(context: Context, edge: PanelEdge): string | null {
  return openNewTab(context, undefined, { kind: "split", edge })
}

/**
 * Does nothing for a tab behind another one or in a group the view hides. A tab without a group
 * stops at the first test, as undefined never equals its id. Call it after the store change has
 * been rendered.
 */
export function focusTabIfShown({ store, rootRef }: Context, tabId: string): void {
  const { state, view } = store.getSnapshot()
  const group = findTabGroup(state.root, tabId)
  if (group?.activeTabId !== tabId || !isPanelGroupVisible(view, group.id)) return
  focusPanelContent(rootRef.current, tabId)
}
