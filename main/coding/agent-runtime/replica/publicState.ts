import {
  AppServerHistoryEntrySchema,
  type AppServerHistoryEntry
} from "#shared/desktop/agent-runtime/entries.ts"
import { deepFreeze } from "./deepFreeze.ts"
import {
  AppServerHistoryPageWithoutEntriesSchema,
  AppServerPublicStateWithoutHistorySchema,
  type AppServerPublicHistoryEntry,
  type AppServerPublicState,
  type AppServerReplicaState
} from "./ReplicaState.ts"

/** All public entries made so far. They stand for themselves. */
const parsedPublicHistoryEntries = new WeakSet<object>()
const publicHistoryEntriesByReplicaEntry = new WeakMap<object, AppServerPublicHistoryEntry>()

/** A long history costs one check for each entry that is new or still grows. */
export function publicStateFromReplica({
  history,
  ...state
}: AppServerReplicaState): AppServerPublicState {
  return deepFreeze({
    ...AppServerPublicStateWithoutHistorySchema.parse(state),
    history: {
      ...AppServerHistoryPageWithoutEntriesSchema.parse(history),
      entries: history.entries.map(publicHistoryEntryFromReplica)
    }
  })
}

export function publicHistoryEntryFromReplica(
  entry: AppServerHistoryEntry | AppServerPublicHistoryEntry
): AppServerPublicHistoryEntry {
  if (parsedPublicHistoryEntries.has(entry)) return entry
  const known = publicHistoryEntriesByReplicaEntry.get(entry)
  if (known) return known
  const made = deepFreeze(AppServerHistoryEntrySchema.parse(entry))
  parsedPublicHistoryEntries.add(made)
  publicHistoryEntriesByReplicaEntry.set(entry, made)
  return made
}

/** What can't change any more is held once, in its public form. */
export function compactCompletedHistoryEntries(
  replica: AppServerReplicaState,
  projected: AppServerPublicState
): AppServerReplicaState {
  const { entries } = replica.history
  if (entries.length !== projected.history.entries.length) return replica
  let compacted: AppServerHistoryEntry[] | null = null
  for (const [index, entry] of entries.entries()) {
    const made = projected.history.entries[index]
    if (!made || entry.generationStatus !== "completed" || entry === made) continue
    compacted ??= [...entries]
    // Frozen, but of the same form: nobody changes an entry in place.
    compacted[index] = made as AppServerHistoryEntry
    publicHistoryEntriesByReplicaEntry.delete(entry)
  }
  return compacted ? { ...replica, history: { ...replica.history, entries: compacted } } : replica
}
