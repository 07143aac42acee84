import {
  activeTurnIdOf,
  firstPinnedHistoryIndex,
  oldestPinnedEntryId
} from "../history/pinnedEntries.ts"
import {
  entryTurnsFromAppServerState,
  messagesFromAppServerState
} from "../messages/messagesFromAppServerState.ts"
import type { AppServerPublicState, AppServerReplicaState } from "../replica/ReplicaState.ts"

/** The earliest turn of the transcript that can still change. No value when nothing can. */
export function earliestLiveTurnFromAppServerState(
  state: AppServerPublicState
): number | undefined {
  const { activeCallbacks, turns, history } = state
  const latestTurnId = turns.at(-1)?.id
  const isUnfinished = history.entries.some(
    ({ turnId, generationStatus }) => turnId === latestTurnId && generationStatus !== "completed"
  )
  if (activeCallbacks.length === 0 && activeTurnIdOf(state) === undefined && !isUnfinished) {
    return undefined
  }
  const entryTurns = entryTurnsFromAppServerState(state)
  const first = history.entries[firstPinnedHistoryIndex(state)]
  return first ? entryTurns.get(first.id) : [...entryTurns.values()].at(-1)
}

/** From which turn on the page gets messages once old ones were let go. They cover all that can change. */
export function liveFromTurnAfterTrim(
  replica: AppServerReplicaState,
  state: AppServerPublicState,
  codeSessionId: string
): number | undefined {
  const messages = messagesFromAppServerState(state, codeSessionId)
  const latest = messages.at(-1)?.turn
  const pinnedId = oldestPinnedEntryId(replica)
  if (latest === undefined || pinnedId === undefined) return latest
  const pinned = messages.find(({ id }) => id === pinnedId)
  return pinned ? Math.min(pinned.turn, latest) : messages[0]?.turn
}
