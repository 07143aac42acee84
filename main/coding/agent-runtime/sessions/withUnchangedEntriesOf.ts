import type { AppServerReplicaState } from "../replica/ReplicaState.ts"

/** Keeps the records of what did not change, so that nothing made from them has to be made again. */
export function withUnchangedEntriesOf(
  previous: AppServerReplicaState,
  next: AppServerReplicaState
): AppServerReplicaState {
  if (previous.session.id !== next.session.id) return next
  const known = new Map(previous.history.entries.map((entry) => [entry.id, entry]))
  const entries = next.history.entries.map((entry) => {
    const before = known.get(entry.id)
    const isSame =
      entry.generationStatus === "completed" &&
      before?.generationStatus === "completed" &&
      before.updatedAt === entry.updatedAt
    return isSame ? before : entry
  })
  return { ...next, history: { ...next.history, entries } }
}
