/*
 * Builds a page's view of the stores from two sources: the newest snapshot received for a key, and
 * the page's own changes that still await an answer. Reads lay the waiting changes over the
 * snapshot each time, so no merged value is stored. A write joins the waiting ones and tells the
 * listeners before it is sent, and tells them again once it is settled.
 */
import type { LocalSyncedStoreBackend } from "./LocalSyncedStoreBackend.ts"
import {
  applyChange,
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

/**
 * A page's copy of all stores. Its own changes show at once and stand above what the main process
 * says until that has answered them.
 */
export function createLocalSyncedStoreMirror(
  change: (command: LocalSyncedStoreChange) => Promise<LocalSyncedStoreWireSnapshot>,
  onChangeFailed: (error: unknown) => void
): LocalSyncedStoreMirror {
  const received = new Map<string, LocalSyncedStoreWireSnapshot>()
  const listeners = new Set<{ readonly key: string; readonly listener: () => void }>()
  /** The latest of each scope, the oldest first. */
  let unanswered: readonly LocalSyncedStoreChange[] = []
  let isHydrated = false

  const tell = (changedKey?: string): void => {
    for (const { key, listener } of listeners) {
      if (changedKey === undefined || key === changedKey) listener()
    }
  }
  const take = (snapshot: LocalSyncedStoreWireSnapshot): void => {
    const known = received.get(snapshot.key)
    // With revision 5 known, a late 4 is ignored, while another 5 is taken.
    if (!known || known.revision <= snapshot.revision) received.set(snapshot.key, snapshot)
  }
  const send = async (command: LocalSyncedStoreChange): Promise<void> => {
    const { key, scope } = command
    // A newer change to the same key and scope replaces the waiting one and goes to the end.
    unanswered = [
      ...unanswered.filter((other) => other.key !== key || other.scope !== scope),
      command
    ]
    tell(key)
    try {
      take(await change(command))
    } catch (error) {
      onChangeFailed(error)
    }
    // Compares by identity, so the answer to a replaced command leaves its successor waiting.
    // After a failure, this uncovers the received value again.
    unanswered = unanswered.filter((other) => other !== command)
    tell(key)
  }

  return {
    storage: {
      getItem: (key) => ({
        scopes: unanswered
          .filter((command) => command.key === key)
          .reduce(applyChange, received.get(key)?.scopes ?? {}),
        isHydrated
      }),
      setItem: (key, scope, value) => void send({ key, scope, value }),
      removeItem: (key, scope) => void send({ key, scope }),
      subscribe(key, listener) {
        // A fresh object for each call lets one listener subscribe twice, and each unsubscribe
        // removes just its own entry.
        const entry = { key, listener }
        listeners.add(entry)
        return () => void listeners.delete(entry)
      }
    },
    connect(snapshots) {
      snapshots.forEach(take)
      isHydrated = true
      tell()
    },
    receive(snapshot) {
      take(snapshot)
      tell(snapshot.key)
    }
  }
}
