/*
 * Follows the panel store and updates `visitedTabs` when a tab becomes the active one of a visible
 * group, or changes its title, url or input while shown. Each store change yields a new map of
 * shown tabs, which is compared with the previous one. Tabs of unregistered or ephemeral kinds are
 * passed over.
 */
import { useEffect } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { listGroups } from "../layout/findInLayout.ts"
import type { PanelTab } from "../layout/PanelState.ts"
import { isPanelGroupVisible } from "../layout/PanelView.ts"
import { recordTabVisit, refreshTabVisit } from "../stored/tabVisits.ts"
import { visitedTabs } from "../stored/visitedTabs.ts"
import type { PanelSnapshot, PanelStore } from "./createPanelStore.ts"
import { isReopenable, type PanelRegistry } from "./PanelContribution.ts"

/** Remembers each tab that comes into view, and what it is called then and later. */
export function useTabVisits(store: PanelStore, registry: PanelRegistry): void {
  const remember = useSivoStableCallback((tab: PanelTab, known: PanelTab | undefined) => {
    const contribution = registry.get(tab.kind)
    if (!contribution || contribution.ephemeral || hasSameName(tab, known)) return
    const { scopeId } = store.getSnapshot().state
    const visited = { ...tab, canReopen: isReopenable(contribution) }
    // A tab that was already in view is only refreshed; one that has just come into view is
    // recorded with the time.
    visitedTabs.set(
      known
        ? refreshTabVisit(visitedTabs.get(), scopeId, visited)
        : recordTabVisit(visitedTabs.get(), scopeId, visited, Date.now())
    )
  })
  useEffect(() => {
    // Starting empty makes the tabs in view at mount count as new visits.
    let shown: ReadonlyMap<string, PanelTab> = new Map()
    const follow = (): void => {
      const next = shownTabs(store.getSnapshot())
      for (const tab of next.values()) remember(tab, shown.get(tab.id))
      shown = next
    }
    follow()
    return store.subscribe(follow)
  }, [store, remember])
}

function shownTabs({ state, view }: PanelSnapshot): ReadonlyMap<string, PanelTab> {
  const shown = listGroups(state.root).filter((group) => isPanelGroupVisible(view, group.id))
  // An active id without a tab adds nothing, because `flatMap` drops the empty array.
  const tabs = shown.flatMap(({ activeTabId }) => state.tabs.get(activeTabId) ?? [])
  return new Map(tabs.map((tab) => [tab.id, tab]))
}

function hasSameName(tab: PanelTab, known: PanelTab | undefined): boolean {
  return tab.title === known?.title && tab.url === known.url && tab.input === known.input
}
