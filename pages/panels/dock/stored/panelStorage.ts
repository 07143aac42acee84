import { getLocalStorage } from "../../../base/stored/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import type { PanelState, PanelTab } from "../layout/PanelState.ts"
import type { PanelView } from "../layout/PanelView.ts"
import {
  parseStoredPanelState,
  toStoredPanelState,
  type RestoredPanelState,
  type StoredPanelState
} from "./StoredPanelState.ts"

/** Until the page reloads, a dock that is mounted again finds here more than storage keeps. */
const rememberedPanelStates = new Map<string, StoredPanelState>()

keepForAccount({ reset: () => rememberedPanelStates.clear() })

interface PanelStorage {
  /** Without a key nothing is kept. */
  readonly storageKey: string | null
  /** The kinds that outlive a reload. */
  readonly persistedKinds: ReadonlySet<string>
  /** The kinds that outlive a visit to another page. */
  readonly rememberedKinds: ReadonlySet<string>
}

export function readStoredPanelState({
  storageKey,
  persistedKinds,
  rememberedKinds,
  scopeId,
  validateTab
}: PanelStorage & {
  readonly scopeId: string
  readonly validateTab?: (tab: PanelTab) => boolean
}): RestoredPanelState | null {
  if (storageKey === null) return null
  const remembered = rememberedPanelStates.get(storageKey)
  if (remembered) return parseStoredPanelState(remembered, scopeId, rememberedKinds, validateTab)
  try {
    const text = getLocalStorage()?.getItem(storageKey)
    if (!text) return null
    return parseStoredPanelState(JSON.parse(text), scopeId, persistedKinds, validateTab)
  } catch {
    return null
  }
}

export function writeStoredPanelState({
  storageKey,
  persistedKinds,
  rememberedKinds,
  state,
  view
}: PanelStorage & { readonly state: PanelState; readonly view: PanelView }): void {
  if (storageKey === null) return
  rememberedPanelStates.set(storageKey, toStoredPanelState(state, view, rememberedKinds))
  try {
    const persisted = toStoredPanelState(state, view, persistedKinds)
    getLocalStorage()?.setItem(storageKey, JSON.stringify(persisted))
  } catch {
    // The store is full or out of reach. The page still remembers.
  }
}
