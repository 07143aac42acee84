/*
 * Gathers what the new tab page offers and hands it to PanelNewTabContent in a fixed order: the
 * dock's panels, the collections of the menus, then tabs visited before. Panels and recent tabs
 * are put in place of the page's own tab. A collection's row or an address opens in its own way,
 * and the page's tab is closed after it. The tabId says which tab is replaced or closed.
 */
import { useLocale, useNow, useTranslations } from "../../../base/i18n/index.ts"
import type { HeldKeys } from "../bar/PanelDockMenu.ts"
import { usePanelDockConfig } from "../bar/PanelDockMenus.tsx"
import { usePanelContext } from "../dock/PanelContext.ts"
import {
  useOpenablePanelContributions,
  usePanelActions,
  usePanelInternalActions,
  usePanelNewTabFocus,
  usePanelState
} from "../dock/panelHooks.ts"
import { findPanelTab } from "../layout/PanelState.ts"
import { visitedTabs } from "../stored/visitedTabs.ts"
import { collectionOffer, type NewTabOffer } from "./buildNewTabSections.ts"
import { formatAge } from "./formatAge.ts"
import { PanelNewTabContent } from "./PanelNewTabContent.tsx"

/** The dock's own page: everything that can be opened here, under one search. */
export function PanelNewTab({ tabId }: { readonly tabId: string }) {
  const t = useTranslations("Panels")
  const { menus, openAddress } = usePanelDockConfig()
  const { closeTab } = usePanelActions()
  const { closeTabFromUser } = usePanelInternalActions()
  const focus = usePanelNewTabFocus(tabId)
  const collections = menus.filter(({ presence }) => presence !== "none")
  const panels = usePanelOffer(tabId)
  const recent = useRecentOffer(tabId)
  /** What a feature opens needs no page to open things from. */
  const thenClosing = (offer: NewTabOffer): NewTabOffer => ({
    ...offer,
    rows: offer.rows.map(({ onSelect, ...row }) => {
      // A row that cannot be chosen must stay without onSelect. With a wrapper it would look
      // choosable, and a click would just close the page.
      if (!onSelect) return row
      return Object.assign(row, {
        onSelect(held: HeldKeys) {
          // The feature opens first, while this tab is still there. Its result is not awaited
          // before the tab closes.
          onSelect(held)
          closeTab(tabId)
        }
      })
    })
  })
  return (
    <PanelNewTabContent
      collections={collections}
      offers={[
        { id: "panels", label: t("panels"), rows: panels },
        ...collections.map((collection) => thenClosing(collectionOffer(collection))),
        { id: "recent", label: t("recent"), rows: recent }
      ]}
      focus={focus}
      onOpenAddress={(address) => {
        openAddress(address)
        // Closes the tab directly, while the page's own onClose goes through closeTabFromUser.
        closeTab(tabId)
      }}
      onClose={() => void closeTabFromUser(tabId)}
    />
  )
}

function usePanelOffer(newTabId: string): NewTabOffer["rows"] {
  const { replaceNewTabWithContribution } = usePanelInternalActions()
  return useOpenablePanelContributions().map(({ kind, label, icon }) => ({
    type: "item",
    key: `panels/${kind}`,
    icon,
    title: label,
    // Replaces the page's tab by itself, so these rows do not go through thenClosing.
    onSelect: () => replaceNewTabWithContribution(newTabId, kind)
  }))
}

/** What this scope has shown before and does not show now. */
function useRecentOffer(newTabId: string): NewTabOffer["rows"] {
  const locale = useLocale()
  // Renders again each minute, so that the ages of the recent tabs move on.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { registry } = usePanelContext()
  const { replaceNewTab } = usePanelInternalActions()
  const state = usePanelState()
  // A scope without stored visits gives an empty list. In the callback below, visits means the
  // times of a single tab and hides this outer list.
  const visits = visitedTabs.get().find(({ scopeId }) => scopeId === state.scopeId)?.tabs ?? []
  return visits.flatMap(({ key, kind, instanceId, title, input, url, visits, canReopen }) => {
    const contribution = registry.get(kind)
    // Drops a tab whose kind is not registered, that cannot be reopened or that is open now. The
    // check uses kind and instanceId together, so another open instance of the same kind does not
    // hide it.
    if (!contribution || !canReopen || findPanelTab(state, kind, instanceId)) return []
    return {
      type: "item",
      key: `recent/${key}`,
      icon: contribution.icon,
      title: title || contribution.label,
      subtitle: url,
      detail: formatAge(visits.at(-1) ?? 0, now, locale),
      // Passes on the stored title, not the contribution's label that the row shows when there is
      // none.
      onSelect: () => replaceNewTab(newTabId, { kind, instanceId, title, input })
    }
  })
}
