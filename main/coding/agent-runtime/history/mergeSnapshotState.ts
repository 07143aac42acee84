import type { AppServerReplicaState } from "../replica/ReplicaState.ts"
import { trimReplicaHistory } from "./trimReplicaHistory.ts"

/** Lays a newly read state over the one at hand, which may reach further back. */
export function mergeSnapshotState(
  previous: AppServerReplicaState,
  current: AppServerReplicaState
): AppServerReplicaState {
  if (previous.session.id !== current.session.id) return current
  const entries = mergeSnapshotSuffix(previous.history.entries, current.history.entries)
  const turns = mergeSnapshotSuffix(previous.turns, current.turns)
  return trimReplicaHistory({
    ...current,
    history: {
      ...current.history,
      entries: entries.merged,
      cursor: entries.keptOlder ? previous.history.cursor : current.history.cursor
    },
    turns: turns.merged
  })
}

/** What stands before the new list's first record is kept, as long as the two go on alike from there. */
export function mergeSnapshotSuffix<Item extends { readonly id: string }>(
  previous: Item[],
  current: Item[]
): { readonly merged: Item[]; readonly keptOlder: boolean } {
  const start = previous.findIndex(({ id }) => id === current[0]?.id)
  const overlap = previous.slice(start)
  const goesOn =
    start > 0 &&
    overlap.length <= current.length &&
    overlap.every(({ id }, index) => id === current[index]?.id)
  return goesOn
    ? { merged: [...previous.slice(0, start), ...current], keptOlder: true }
    : { merged: current, keptOlder: false }
}
