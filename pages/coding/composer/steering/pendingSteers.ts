/*
 * Measures how long messages said to a running turn wait until the agent reads them.
 * collectPendingSteers takes a snapshot of those still waiting, and collectDoneSteers compares an
 * earlier snapshot with a later one. Both are pure, so the caller keeps the previous snapshot and
 * passes the clock.
 */
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import type { SessionMessage } from "../../session-records/index.ts"

/** What was said to a running turn and the agent has not read yet. */
export interface PendingSteers {
  readonly turnId: string
  /** By message, when it was taken, in milliseconds since the epoch. */
  readonly acceptedAtMs: ReadonlyMap<string, number>
}

export function collectPendingSteers({
  activeTurn,
  messages
}: {
  readonly activeTurn: Partial<NonNullable<CodeSessionState["activeTurn"]>> | null | undefined
  readonly messages: readonly Pick<SessionMessage, "id" | "createdAt">[]
}): PendingSteers | undefined {
  const { id: turnId, pendingSteerMessageIds } = activeTurn ?? {}
  // Undefined means no turn or no list of ids. An empty list still gives a snapshot, with an empty
  // map.
  if (turnId === undefined || !pendingSteerMessageIds) return undefined
  const pending = new Set(pendingSteerMessageIds)
  // An id whose message is not loaded or has no creation time is left out.
  const accepted = messages.flatMap(({ id, createdAt }): [string, number][] =>
    pending.has(id) && createdAt !== undefined ? [[id, Date.parse(createdAt)]] : []
  )
  return { turnId, acceptedAtMs: new Map(accepted) }
}

export interface DoneSteer {
  readonly messageId: string
  readonly properties: { readonly status: "read" | "turn_ended"; readonly wait_ms: number }
}

/** What no longer waits to be read. */
export function collectDoneSteers(
  previous: PendingSteers | undefined,
  current: PendingSteers | undefined,
  nowMs: number
): DoneSteer[] {
  if (!previous) return []
  // False also when there is no current snapshot. Then all earlier messages are done, with the
  // status turn_ended.
  const isSameTurn = current?.turnId === previous.turnId
  const status = isSameTurn ? "read" : "turn_ended"
  // Accepted at 1000 and gone at 3500.4 gives a wait of 2500. A clock that lies behind gives 0,
  // not a negative wait.
  return [...previous.acceptedAtMs]
    .filter(([messageId]) => !isSameTurn || !current.acceptedAtMs.has(messageId))
    .map(([messageId, acceptedAtMs]) => ({
      messageId,
      properties: { status, wait_ms: Math.max(0, Math.round(nowMs - acceptedAtMs)) }
    }))
}
