import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { oldestPinnedEntryId } from "./pinnedEntries.ts"
import { APP_SERVER_HISTORY_PAGE_SIZE } from "./requestOlderHistoryPage.ts"

/** The entry that a newly read state must still reach back to, so that nothing vanishes from view. */
export function keepEntryIdForReplacement(
  current: Pick<AppServerPublicState, "session" | "activeCallbacks" | "history">,
  replacement: Pick<AppServerPublicState, "session" | "history">
): string | undefined {
  if (current.session.id !== replacement.session.id) return undefined
  const { entries } = current.history
  const first = entries[0]?.id
  const isStillThere = replacement.history.entries.some(({ id }) => id === first)
  return entries.length < APP_SERVER_HISTORY_PAGE_SIZE && isStillThere
    ? first
    : oldestPinnedEntryId(current)
}
