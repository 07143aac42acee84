import type { AppServerReplicaState } from "../replica/ReplicaState.ts"
import { canStartHistoryWindow } from "./canStartHistoryWindow.ts"
import { oldestPinnedEntryId } from "./pinnedEntries.ts"
import { APP_SERVER_HISTORY_PAGE_SIZE } from "./requestOlderHistoryPage.ts"
import { turnsHeldBy } from "./turnsOfWindow.ts"

/** So many are cut down to a page at once, not one with each new entry. */
const MAX_HELD_ENTRIES = 3 * APP_SERVER_HISTORY_PAGE_SIZE

/** Lets go of what is old and can't change. Whoever scrolls back reads it again. */
export function trimReplicaHistory(replica: AppServerReplicaState): AppServerReplicaState {
  const { entries } = replica.history
  if (entries.length <= MAX_HELD_ENTRIES) return replica
  const pinnedId = oldestPinnedEntryId(replica)
  const pinned = entries.findIndex(({ id }) => id === pinnedId)
  const wanted = entries.length - APP_SERVER_HISTORY_PAGE_SIZE
  const latest = pinned === -1 ? wanted : Math.min(wanted, pinned)
  const start = entries.findLastIndex(
    (_, index) => index <= latest && canStartHistoryWindow(entries, index)
  )
  const first = entries[start]
  if (!first) return replica
  const history = {
    ...replica.history,
    entries: entries.slice(start),
    // An entry's id stands for the place before it.
    cursor: { before: first.id }
  }
  return { ...replica, history, turns: turnsHeldBy({ history }, replica.turns) }
}
