/*
 * Derives what a client sees of a session beyond its record: the side details merged with those of
 * its subagents, and the newest part of its history with the matching turns. It only reads; the
 * caller brings the stored sessions and the history.
 */
import type { AppServerHistoryEntry } from "#shared/desktop/agent-runtime/entries.ts"
import type {
  AppServerChildSession,
  AppServerSessionStatus,
  AppServerState
} from "#shared/desktop/agent-runtime/sessions.ts"
import type { SessionHistory } from "../store/SessionHistory.ts"
import type { StoredSession } from "../store/SessionStore.ts"

/** The models of the stand-in all remember as much. */
const CONTEXT_WINDOW_TOKENS = 200_000

/** What stands in a session's state beside its record and history. */
export function describeSide(
  { record, details }: StoredSession,
  subagents: readonly StoredSession[]
): Omit<AppServerState, "session" | "eventId" | "history" | "turns"> {
  const { turnQueue, activeCallbacks, backgroundProcesses, usedTokens } = details
  // An idle parent with one running subagent isn't quiescent, nor is one with a running background
  // process.
  return {
    turnQueue,
    activeCallbacks: [
      ...activeCallbacks,
      ...subagents.flatMap((subagent) => subagent.details.activeCallbacks)
    ],
    childSessions: subagents.map(describeSubagent),
    backgroundProcesses: [...backgroundProcesses],
    isQuiescent:
      [{ record }, ...subagents].every((each) => !isAtWork(each.record.status)) &&
      backgroundProcesses.every(({ status }) => status !== "running"),
    contextWindow: { usedTokens, sizeTokens: CONTEXT_WINDOW_TOKENS }
  }
}

/**
 * Blocked counts as work, since a turn that waits for its user hasn't ended.
 */
export const isAtWork = ({ type }: AppServerSessionStatus): boolean =>
  type === "running" || type === "blocked"

/**
 * The type is the last part of the path: "a/b" gives "b". Without a path both are empty.
 */
const describeSubagent = ({ record, details }: StoredSession): AppServerChildSession => ({
  id: record.id,
  agentType: details.agentPath?.split("/").at(-1) ?? "",
  agentPath: details.agentPath ?? "",
  status: record.status,
  createdAt: record.createdAt,
  updatedAt: record.updatedAt
})

/** The newest page of a history, with the turns that it shows. */
export function readHistoryPart(
  history: SessionHistory,
  limit: number,
  current = (entry: AppServerHistoryEntry) => entry
): Pick<AppServerState, "history" | "historyBeforeCursor" | "turns"> {
  const page = history.readPage(limit)
  const entries = page?.entries ?? []
  // The turns are read from the first entry shown. The function current changes only the entries
  // handed out, not the cursor or the turns.
  return {
    history: entries.map(current),
    historyBeforeCursor: page?.before ?? null,
    turns: [...history.readTurnsFrom(entries[0]?.id)]
  }
}
