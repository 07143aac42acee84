import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { LocalSyncedStoreBackend, LocalSyncedStoreState } from "./LocalSyncedStoreBackend.ts"
import {
  applyChanges,
  type LocalSyncedStoreChange,
  type LocalSyncedStoreWireSnapshot
} from "./wire.ts"

export interface LocalSyncedStoreMirror {
  readonly storage: LocalSyncedStoreBackend
  /** Takes what the main process holds at first. */
  readonly connect: (snapshots: readonly LocalSyncedStoreWireSnapshot[]) => void
  /** Takes what one store holds now. */
  readonly receive: (snapshot: LocalSyncedStoreWireSnapshot) => void
}

/** What the page knows of one store. */
interface MirroredStore {
  received: LocalSyncedStoreWireSnapshot | null
  /** By scope, the page's latest changes that the main process has not answered yet. */
  readonly unanswered: Map<string, LocalSyncedStoreChange>
  readonly listeners: Listeners
  /** Made once for all who ask, until something changes. */
  state: LocalSyncedStoreState | null
}

/**
 * A page's copy of all stores. Its own changes show at once and stand above what the main process
 * says until that has answered them.
 */
export function createLocalSyncedStoreMirror(
  change: (command: LocalSyncedStoreChange) => Promise<LocalSyncedStoreWireSnapshot>,
  onChangeFailed: (error: unknown) => void
): LocalSyncedStoreMirror {
  const stores = new Map<string, MirroredStore>()
  let isHydrated = false

  const find = (key: string): MirroredStore => {
    const known = stores.get(key)
    if (known) return known
    const store: MirroredStore = {
      received: null,
      unanswered: new Map(),
      listeners: new Listeners(),
      state: null
    }
    stores.set(key, store)
    return store
  }
  const tell = (store: MirroredStore): void => {
    store.state = null
    store.listeners.tell()
  }
  const take = (snapshot: LocalSyncedStoreWireSnapshot): void => {
    const store = find(snapshot.key)
    const { received } = store
    if (!received || received.revision <= snapshot.revision) store.received = snapshot
  }
  const send = async (command: LocalSyncedStoreChange): Promise<void> => {
    const { key, scope } = command
    const store = find(key)
    store.unanswered.set(scope, command)
    tell(store)
    try {
      take(await change(command))
    } catch (error) {
      onChangeFailed(error)
    }
    if (store.unanswered.get(scope) === command) store.unanswered.delete(scope)
    tell(store)
  }

  return {
    storage: {
      getItem(key) {
        const store = find(key)
        const { received, unanswered } = store
        store.state ??= {
          scopes: applyChanges(received?.scopes ?? {}, unanswered.values()),
          isHydrated
        }
        return store.state
      },
      setItem: (key, scope, value) => void send({ key, scope, value }),
      removeItem: (key, scope) => void send({ key, scope }),
      subscribe(key, listener) {
        return find(key).listeners.subscribe(listener)
      }
    },
    connect(snapshots) {
      snapshots.forEach(take)
      isHydrated = true
      for (const store of stores.values()) tell(store)
    },
    receive(snapshot) {
      take(snapshot)
      tell(find(snapshot.key))
    }
  }
}
