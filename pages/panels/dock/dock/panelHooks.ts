import { createContext, useContext, useMemo, type RefObject } from "react"
import { findPanelTab, type PanelState, type PanelTab } from "../layout/PanelState.ts"
import type { PanelView } from "../layout/PanelView.ts"
import type { PanelActions } from "./createPanelActions.ts"
import type { PanelInternalActions } from "./createPanelInternalActions.ts"
import { usePanelContext, usePanelSnapshot } from "./PanelContext.ts"
import { isOpenable, isReopenable, type PanelContribution } from "./PanelContribution.ts"

export const PanelActionsContext = createContext<{
  readonly actions: PanelActions
  readonly internalActions: PanelInternalActions
} | null>(null)

/** What features do with the dock around them. */
export function usePanelActions(): PanelActions {
  return useBothActions().actions
}

/** What people do with a key or a button: the focus goes along. */
export function usePanelPresses(): {
  readonly open: (kind: string) => void
  readonly toggle: () => void
} {
  const { actions, internalActions } = useBothActions()
  return useMemo(
    () => ({
      open(kind) {
        const instanceId = actions.openOrFocusContribution(kind)
        if (instanceId !== null) internalActions.focusShownTab(kind, instanceId)
      },
      toggle: internalActions.togglePanels
    }),
    [actions, internalActions]
  )
}

/** What the dock's own views and commands do. */
export function usePanelInternalActions(): PanelInternalActions {
  return useBothActions().internalActions
}

function useBothActions() {
  const actions = useContext(PanelActionsContext)
  if (!actions) throw new Error("Panels must be used within a PanelDockProvider")
  return actions
}

export function usePanelState(): PanelState {
  return usePanelSnapshot(({ state }) => state)
}

export function usePanelView(): PanelView {
  return usePanelSnapshot(({ view }) => view)
}

export function usePanelVisibility(): "visible" | "hidden" {
  return usePanelSnapshot(({ state, view }) =>
    state.root.kind === "primary" || view.kind === "primary-only" ? "hidden" : "visible"
  )
}

export function usePanelRootRef(): RefObject<HTMLDivElement | null> {
  return usePanelContext().rootRef
}

export function usePanelContribution(kind: string): PanelContribution | undefined {
  return usePanelContext().registry.get(kind)
}

/** The open tab of the kind that shows the instance, or the first one of any instance. */
export function usePanelTab(kind: string, instanceId?: string): PanelTab | null {
  return usePanelSnapshot(({ state }) => {
    if (instanceId !== undefined) return findPanelTab(state, kind, instanceId) ?? null
    return [...state.tabs.values()].find((tab) => tab.kind === kind) ?? null
  })
}

/** Which collection the new-tab page is asked to show. */
export function usePanelNewTabFocus(tabId: string): { readonly menuId: string } | null {
  return usePanelSnapshot(({ newTabFocus }) => (newTabFocus?.tabId === tabId ? newTabFocus : null))
}

export function usePanelTabClosable(tabId: string | null): boolean {
  const { registry } = usePanelContext()
  const kind = usePanelSnapshot(({ state }) => state.tabs.get(tabId ?? "")?.kind)
  if (tabId === null) return false
  return kind === undefined || registry.get(kind)?.canClose !== false
}

export function useHasClosedPanelTab(): boolean {
  return usePanelSnapshot(({ closedTabs }) => closedTabs.length > 0)
}

/** The kinds of which people can open a tab now. */
export function useOpenablePanelContributions(): readonly PanelContribution[] {
  const { registry } = usePanelContext()
  const openTabs = [...usePanelState().tabs.values()]
  return [...registry.values()].filter((contribution) => isOpenable(contribution, openTabs))
}

/** The kinds that can have a button of their own in the dock bar. */
export function usePinnablePanelContributions(): readonly PanelContribution[] {
  const { registry } = usePanelContext()
  return [...registry.values()].filter(
    (contribution) => contribution.createTab !== undefined && isReopenable(contribution)
  )
}
