import type { ScopeValues } from "./wire.ts"

export interface LocalSyncedStoreState {
  readonly scopes: ScopeValues
  /** False in a page that has not heard from the main process yet. */
  readonly isHydrated: boolean
}

/** What handles stand on: in the main process the values themselves, in a page their mirror. */
export interface LocalSyncedStoreBackend {
  readonly getItem: (key: string) => LocalSyncedStoreState
  readonly setItem: (key: string, scope: string, value: unknown) => void
  readonly removeItem: (key: string, scope: string) => void
  /** Gives the function that removes the listener. */
  readonly subscribe: (key: string, listener: () => void) => () => void
}
