import type { LocalSyncedStoreBackend } from "./LocalSyncedStoreBackend.ts"
import { makeLocalSyncedStore, type LocalSyncedStore } from "./makeLocalSyncedStore.ts"

export interface LocalSyncedStoreOptions<Value, Scope extends readonly unknown[]> {
  readonly key: string
  /** Names the place of a value among others of its kind, such as the id of its chat. */
  readonly scopeKey: (...scope: Scope) => string
  readonly defaultValue: Value
  /** Checks what is stored, which an older version may have written. */
  readonly isValue: (stored: unknown) => stored is Value
}

/** By this name, since a page and its bridge script have each a copy of this code. */
export const bindStore = Symbol.for("synced-store:bind")

export interface LocalSyncedStoreDefinition<
  Value,
  Scope extends readonly unknown[] = readonly []
> extends LocalSyncedStoreOptions<Value, Scope> {
  /** For runtimes only. */
  readonly [bindStore]: (backend: LocalSyncedStoreBackend, scope: Scope) => LocalSyncedStore<Value>
}

/** Defines small values that all windows share and that are kept for the next start. */
export function defineLocalSyncedStore<Value, Scope extends readonly unknown[] = readonly []>(
  options: LocalSyncedStoreOptions<Value, Scope>
): LocalSyncedStoreDefinition<Value, Scope> {
  const bound = new WeakMap<LocalSyncedStoreBackend, Map<string, LocalSyncedStore<Value>>>()
  return {
    ...options,
    [bindStore](backend, scope) {
      const scopeKey = options.scopeKey(...scope)
      if (!scopeKey.trim()) throw new Error("Local synced store scope keys must not be empty.")
      const stores = bound.get(backend) ?? new Map<string, LocalSyncedStore<Value>>()
      bound.set(backend, stores)
      const store = stores.get(scopeKey) ?? makeLocalSyncedStore(options, backend, scopeKey)
      stores.set(scopeKey, store)
      return store
    }
  }
}
