import {
  createRef,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactNode
} from "react"
import { useSivoResetState, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { createEmptyPanelState, type PanelTab } from "../layout/PanelState.ts"
import { layoutView } from "../layout/PanelView.ts"
import { readStoredPanelState, writeStoredPanelState } from "../stored/panelStorage.ts"
import { createPanelActions } from "./createPanelActions.ts"
import { createPanelInternalActions } from "./createPanelInternalActions.ts"
import { createPanelStore, type PanelStore } from "./createPanelStore.ts"
import { PanelContext, type PanelContextValue } from "./PanelContext.ts"
import {
  buildContributionMap,
  type PanelContribution,
  type PanelRegistry
} from "./PanelContribution.ts"
import { PanelActionsContext } from "./panelHooks.ts"
import { useTabVisits } from "./useTabVisits.ts"

export interface PanelDockProviderProps {
  readonly contributions: readonly PanelContribution[]
  /** Whose panels these are, and beside what: a person has other tabs than the next one. */
  readonly scopeId: string
  /** Where the panels are kept; null for a dock that forgets. */
  readonly storageKey: string | null
  /** As long as it stays the same, the dock goes along to another scope: a draft becomes a chat. */
  readonly dockId?: string
  readonly onPanelOpened?: (tab: PanelTab) => void
  readonly children?: ReactNode
}

/**
 * Holds the panels of a page. Inside stand a `PanelLayout` with the page's own content and, wherever
 * the page wants it, a `PanelDock`.
 */
export function PanelDockProvider({
  contributions,
  scopeId,
  storageKey,
  dockId,
  onPanelOpened,
  children
}: PanelDockProviderProps) {
  const registry = useMemo(() => buildContributionMap(contributions), [contributions])
  const [rootRef] = useState(createRef<HTMLDivElement>)
  const [store] = useSivoResetState(
    () => restorePanelStore(registry, scopeId, storageKey),
    [dockId ?? scopeId, dockId ?? storageKey]
  )
  useStoredPanels(store, registry, storageKey)
  useEffect(() => store.goTo(scopeId), [store, scopeId])
  useTabVisits(store, registry)
  const tellOpened = useSivoStableCallback((tab: PanelTab) => onPanelOpened?.(tab))
  const context = useMemo(
    (): PanelContextValue => ({ registry, store, rootRef, onPanelOpened: tellOpened }),
    [registry, store, rootRef, tellOpened]
  )
  const actions = useMemo(
    () => ({
      actions: createPanelActions(context),
      internalActions: createPanelInternalActions(context)
    }),
    [context]
  )
  return (
    <PanelContext value={context}>
      <PanelActionsContext value={actions}>{children}</PanelActionsContext>
    </PanelContext>
  )
}

function restorePanelStore(
  registry: PanelRegistry,
  scopeId: string,
  storageKey: string | null
): PanelStore {
  const restored = readStoredPanelState({ ...storedKinds(registry), scopeId, storageKey })
  if (!restored)
    return createPanelStore({ state: createEmptyPanelState(scopeId), view: layoutView })
  const { view, ...state } = restored
  return createPanelStore({ state, view })
}

/** A resize changes the panels at every move of the pointer. */
const STORE_DELAY_MS = 250

/** Stores each change at once, as the app may end right behind it, and what follows quickly a little later. */
function useStoredPanels(
  store: PanelStore,
  registry: PanelRegistry,
  storageKey: string | null
): void {
  const last = useRef({ store, storageKey })
  // Before effects: a page may open its first tab in one.
  useLayoutEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    let hasChanged = false
    const write = (): void => {
      hasChanged = false
      writeStoredPanelState({ ...storedKinds(registry), ...store.getSnapshot(), storageKey })
    }
    const writeRest = (): void => {
      clearTimeout(timer)
      timer = undefined
      if (hasChanged) write()
    }
    // A draft that has become a chat takes its panels along.
    if (last.current.store === store && last.current.storageKey !== storageKey) write()
    last.current = { store, storageKey }
    const stopHearing = store.subscribe(() => {
      hasChanged = true
      if (timer !== undefined) return
      write()
      timer = setTimeout(writeRest, STORE_DELAY_MS)
    })
    window.addEventListener("pagehide", writeRest)
    return () => {
      stopHearing()
      window.removeEventListener("pagehide", writeRest)
      writeRest()
    }
  }, [store, registry, storageKey])
}

function storedKinds(registry: PanelRegistry) {
  const kindsRestoredOn = (...events: readonly PanelContribution["restoreOn"][]) =>
    new Set([...registry.values()].flatMap((c) => (events.includes(c.restoreOn) ? [c.kind] : [])))
  return {
    persistedKinds: kindsRestoredOn("reload"),
    rememberedKinds: kindsRestoredOn("reload", "navigation")
  }
}
