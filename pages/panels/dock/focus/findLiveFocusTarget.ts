import { findTabGroup, listGroups } from "../layout/findInLayout.ts"
import type { PanelLayoutNode } from "../layout/PanelLayoutNode.ts"
import type { PanelState, PanelTab } from "../layout/PanelState.ts"
import { isPanelGroupVisible, type PanelView } from "../layout/PanelView.ts"

/** The tab that takes the focus of one that goes: a preferred one, else any that can be seen. */
export function findLiveFocusTarget(
  { root, tabs }: PanelState,
  view: PanelView,
  preferredTabIds: readonly string[],
  closingTabIds: ReadonlySet<string>
): string | undefined {
  const shown = listGroups(root).filter((group) => isPanelGroupVisible(view, group.id))
  const inShownGroups = new Set(shown.flatMap((group) => group.tabIds))
  const candidates = [
    ...preferredTabIds,
    ...shown.map((group) => group.activeTabId),
    ...tabs.keys()
  ]
  return candidates.find((tabId) => inShownGroups.has(tabId) && !closingTabIds.has(tabId))
}

/** Whom a closing tab leaves its focus to first: its group's shown tab, else its neighbours. */
export function neighboursOf(root: PanelLayoutNode, tabId: string): readonly string[] {
  const group = findTabGroup(root, tabId)
  if (!group) return []
  if (group.activeTabId !== tabId) return [group.activeTabId]
  const place = group.tabIds.indexOf(tabId)
  return [...group.tabIds.slice(place + 1), ...group.tabIds.slice(0, place).toReversed()]
}

/** The tab of a kind that a group shows, the first group first. */
export function findActiveTabOfKind(
  root: PanelLayoutNode,
  tabs: PanelState["tabs"],
  kind: string,
  closingTabIds: ReadonlySet<string>
): PanelTab | null {
  const active = listGroups(root).flatMap((group) => tabs.get(group.activeTabId) ?? [])
  return active.find((tab) => tab.kind === kind && !closingTabIds.has(tab.id)) ?? null
}
