import type { CodeSessionState } from "#shared/service/code/messages.ts"
import type { AppServerPublicHistoryEntry, AppServerPublicState } from "../replica/ReplicaState.ts"

/** The turn that runs or waits for the user, with what the agent has not read yet. */
export function activeTurnFromAppServerState({
  session: { status },
  turns,
  history
}: Pick<AppServerPublicState, "session" | "turns" | "history">): CodeSessionState["activeTurn"] {
  const id = status.activeTurnId
  if ((status.type !== "running" && status.type !== "blocked") || id === undefined) return undefined
  const turn = turns.find((turn) => turn.id === id)
  return {
    id,
    queueItemId: turn?.queueItemId ?? null,
    pendingSteerMessageIds: pendingSteerEntryIds(history.entries, id, turn?.inputEntryId)
  }
}

/** Input up to the time of `inputEntryId` has reached the agent. */
export function pendingSteerEntryIds(
  entries: readonly AppServerPublicHistoryEntry[],
  activeTurnId: string,
  inputEntryId: string | undefined
): string[] {
  const readUntil = entries.find(({ id }) => id === inputEntryId)?.createdAt ?? -Infinity
  return entries
    .filter(
      (entry) =>
        entry.type === "message" &&
        entry.role === "user" &&
        entry.source === "turn_steer" &&
        entry.turnId === activeTurnId &&
        entry.createdAt > readUntil
    )
    .map(({ id }) => id)
}
