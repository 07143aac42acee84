/*
 * Lets handles exist before there is a backend: their calls go through a forwarding object that
 * fetches the real one on demand and keeps it.
 */
import { bindStore, type LocalSyncedStoreDefinition } from "./defineLocalSyncedStore.ts"
import type { LocalSyncedStoreBackend } from "./LocalSyncedStoreBackend.ts"
import type { LocalSyncedStore } from "./makeLocalSyncedStore.ts"

export interface LocalSyncedStoreRuntime {
  /** The one handle of a definition and a scope. */
  readonly getLocalSyncedStore: <Value, Scope extends readonly unknown[]>(
    definition: LocalSyncedStoreDefinition<Value, Scope>,
    ...scope: Scope
  ) => LocalSyncedStore<Value>
}

/** Asks for the backend once, when a value is first read or written. */
export function createLocalSyncedStoreRuntime(
  resolveBackend: () => LocalSyncedStoreBackend
): LocalSyncedStoreRuntime {
  // Stays undefined when `resolveBackend` throws, so the next call tries again.
  let resolved: LocalSyncedStoreBackend | undefined
  const resolve = (): LocalSyncedStoreBackend => (resolved ??= resolveBackend())
  // One object for the runtime's whole life: definitions cache handles by backend identity, so a
  // new one per call would break the promise of a single handle.
  const backend: LocalSyncedStoreBackend = {
    getItem: (key) => resolve().getItem(key),
    setItem: (key, scope, value) => resolve().setItem(key, scope, value),
    removeItem: (key, scope) => resolve().removeItem(key, scope),
    subscribe: (key, listener) => resolve().subscribe(key, listener)
  }
  return { getLocalSyncedStore: (definition, ...scope) => definition[bindStore](backend, scope) }
}
