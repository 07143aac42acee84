import { isEqual } from "../../helpers/state-patch/isEqual.ts"
import { getKey } from "../../helpers/state-patch/pointer.ts"
import type { LocalSyncedStoreOptions } from "./defineLocalSyncedStore.ts"
import type { LocalSyncedStoreBackend } from "./LocalSyncedStoreBackend.ts"

export interface LocalSyncedStoreSnapshot<Value> {
  readonly value: Value
  /** False in a page that has not heard from the main process yet; it shows the default until then. */
  readonly isHydrated: boolean
}

/** One value: what a definition holds in one scope. */
export interface LocalSyncedStore<Value> {
  readonly getItem: () => Value
  /** The same object until the value changes. */
  readonly getSnapshot: () => LocalSyncedStoreSnapshot<Value>
  readonly getServerSnapshot: () => LocalSyncedStoreSnapshot<Value>
  /** Gives the function that removes the listener. */
  readonly subscribe: (listener: () => void) => () => void
  /** Takes a value, or a function that makes it of the current one. */
  readonly setItem: (next: Value | ((current: Value) => Value)) => void
  /** Back to the default. */
  readonly removeItem: () => void
}

export function makeLocalSyncedStore<Value, Scope extends readonly unknown[]>(
  { key, defaultValue, isValue }: LocalSyncedStoreOptions<Value, Scope>,
  backend: LocalSyncedStoreBackend,
  scope: string
): LocalSyncedStore<Value> {
  const serverSnapshot = { value: defaultValue, isHydrated: false }
  let snapshot: LocalSyncedStoreSnapshot<Value> = serverSnapshot
  /** What the snapshot was made of. */
  let stored: unknown

  const getSnapshot = (): LocalSyncedStoreSnapshot<Value> => {
    const { scopes, isHydrated } = backend.getItem(key)
    const latest = getKey(scopes, scope)
    // A store comes as a whole, so values that did not change arrive as new objects too.
    if (isHydrated !== snapshot.isHydrated || !isEqual(latest, stored)) {
      stored = latest
      snapshot = { value: isValue(latest) ? latest : defaultValue, isHydrated }
    }
    return snapshot
  }
  const getItem = (): Value => getSnapshot().value

  return {
    getItem,
    getSnapshot,
    getServerSnapshot: () => serverSnapshot,
    subscribe(listener) {
      let last = getSnapshot()
      return backend.subscribe(key, () => {
        const next = getSnapshot()
        if (next === last) return
        last = next
        listener()
      })
    },
    setItem(next) {
      if (typeof next !== "function") {
        backend.setItem(key, scope, next)
        return
      }
      const update = (): void => {
        backend.setItem(key, scope, (next as (current: Value) => Value)(getItem()))
      }
      if (getSnapshot().isHydrated) {
        update()
        return
      }
      // Made of the default, it would replace a value that is only not here yet.
      const stop = backend.subscribe(key, () => {
        if (!getSnapshot().isHydrated) return
        stop()
        update()
      })
    },
    removeItem: () => backend.removeItem(key, scope)
  }
}
