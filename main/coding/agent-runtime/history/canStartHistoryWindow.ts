import type { AppServerPublicHistoryEntry } from "../replica/ReplicaState.ts"

/**
 * Whether a part of the history can begin here: with the message that starts a turn, and later than the
 * entry before it, so that times alone tell what lies in the part.
 */
export function canStartHistoryWindow(
  entries: readonly AppServerPublicHistoryEntry[],
  index: number
): boolean {
  const entry = entries[index]
  const before = entries[index - 1]
  return entry !== undefined && startsTurn(entry) && before !== undefined
    ? before.createdAt < entry.createdAt
    : false
}

/** A message that came while its turn was running belongs to that one. */
const startsTurn = (entry: AppServerPublicHistoryEntry): boolean =>
  entry.type === "message" && entry.role === "user" && entry.source !== "turn_steer"
