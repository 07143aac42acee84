import { createContext, useContext, useSyncExternalStore, type RefObject } from "react"
import type { PanelTab } from "../layout/PanelState.ts"
import type { PanelSnapshot, PanelStore } from "./createPanelStore.ts"
import type { PanelRegistry } from "./PanelContribution.ts"

export interface PanelContextValue {
  readonly registry: PanelRegistry
  readonly store: PanelStore
  /** The element that holds the layout and the contents of the tabs. */
  readonly rootRef: RefObject<HTMLDivElement | null>
  /** Told of each tab that opens. */
  readonly onPanelOpened: (tab: PanelTab) => void
}

export const PanelContext = createContext<PanelContextValue | null>(null)

export function usePanelContext(): PanelContextValue {
  const context = useContext(PanelContext)
  if (!context) throw new Error("Panels must be used within a PanelDockProvider")
  return context
}

/** Draws again only when what it picks has changed. */
export function usePanelSnapshot<Value>(pick: (snapshot: PanelSnapshot) => Value): Value {
  const { store } = usePanelContext()
  return useSyncExternalStore(store.subscribe, () => pick(store.getSnapshot()))
}
