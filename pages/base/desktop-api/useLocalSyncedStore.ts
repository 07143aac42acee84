import { useMemo, useSyncExternalStore } from "react"
import type {
  LocalSyncedStore,
  LocalSyncedStoreDefinition,
  LocalSyncedStoreSnapshot
} from "#shared/desktop/synced-store/index.ts"
import { getLocalSyncedStore } from "./getLocalSyncedStore.ts"

export type SyncedValue<Value> = LocalSyncedStoreSnapshot<Value> &
  Pick<LocalSyncedStore<Value>, "setItem" | "removeItem">

/** A small value that all windows share, and how to change it. */
export function useLocalSyncedStore<Value, Scope extends readonly unknown[]>(
  definition: LocalSyncedStoreDefinition<Value, Scope>,
  ...scope: Scope
): SyncedValue<Value> {
  const { subscribe, getSnapshot, getServerSnapshot, setItem, removeItem } = getLocalSyncedStore(
    definition,
    ...scope
  )
  const snapshot = useSyncExternalStore(subscribe, getSnapshot, getServerSnapshot)
  return useMemo(() => ({ ...snapshot, setItem, removeItem }), [snapshot, setItem, removeItem])
}
