import {
  SessionStateResponseSchema,
  TurnsListResponseSchema
} from "#shared/desktop/agent-runtime/catalogue.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { canStartHistoryWindow } from "../history/canStartHistoryWindow.ts"
import {
  APP_SERVER_HISTORY_PAGE_SIZE,
  requestOlderHistoryPage
} from "../history/requestOlderHistoryPage.ts"
import { turnsHeldBy } from "../history/turnsOfWindow.ts"
import { uniqueById } from "../history/uniqueById.ts"
import type { AppServerPublicHistoryEntry, AppServerReplicaState } from "../replica/ReplicaState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"

type Connection = Pick<RpcAppServerConnection, "requestParsed">

export const APP_SERVER_TURNS_PAGE_SIZE = 100

/** A session as the runtime has it now, with the newest page of its history. */
export async function requestLatestHistoryState(
  connection: Connection,
  sessionId: string
): Promise<AppServerReplicaState> {
  const params = { sessionId, historyLimit: APP_SERVER_HISTORY_PAGE_SIZE }
  const answer = await connection.requestParsed(
    "session/state/read",
    params,
    SessionStateResponseSchema
  )
  return replicaStateFromWire(answer.state)
}

/** Lets a newly read state begin with a whole turn, and reach back to an entry that has to be in it. */
export async function readLatestState(
  state: AppServerReplicaState,
  connection: Connection,
  keepEntryId?: string
): Promise<AppServerReplicaState> {
  let { entries, cursor } = state.history
  const read = new Set<string>()
  for (;;) {
    const { before } = cursor
    if (before == null) return { ...state, history: { ...state.history, entries, cursor } }
    const start = windowStart(entries, keepEntryId)
    const first = start === undefined ? undefined : entries[start]
    if (first) {
      const history = {
        ...state.history,
        entries: entries.slice(start),
        cursor: { before: first.id }
      }
      return { ...state, history }
    }
    checkNewCursor(read, before, "history")
    const older = await requestOlderHistoryPage(connection, state.session.id, before)
    entries = uniqueById([...older.entries, ...entries])
    cursor = older.cursor
  }
}

/** The same with all turns that its part of the history shows. */
export async function readLatestAttachedState(
  state: AppServerReplicaState,
  connection: Connection,
  keepEntryId?: string
): Promise<AppServerReplicaState> {
  const latest = await readLatestState(state, connection, keepEntryId)
  let { turns } = latest
  let cursor: string | undefined
  const read = new Set<string>()
  while (lacksTurns(latest.history.entries, turns)) {
    const params = { sessionId: latest.session.id, page: turnsPage(cursor) }
    const older = await connection.requestParsed(
      "session/turns/list",
      params,
      TurnsListResponseSchema
    )
    turns = uniqueById([...older.turns, ...turns])
    if (older.cursor.before == null) break
    cursor = older.cursor.before
    checkNewCursor(read, cursor, "turns")
  }
  return { ...latest, turns: turnsHeldBy(latest, turns) }
}

export const turnsPage = (cursor: string | undefined) => ({
  ...(cursor !== undefined && { cursor }),
  limit: APP_SERVER_TURNS_PAGE_SIZE,
  direction: "backward" as const
})

/** Whether entries belong to turns that are not there yet. */
export function lacksTurns(
  entries: readonly { readonly turnId?: string | undefined }[],
  turns: readonly { readonly id: string }[]
): boolean {
  const known = new Set(turns.map(({ id }) => id))
  return entries.some(({ turnId }) => turnId !== undefined && !known.has(turnId))
}

/** Without an entry to keep, the first place at which a part can begin, else the last one before that entry. */
export function windowStart(
  entries: readonly AppServerPublicHistoryEntry[],
  keepEntryId?: string
): number | undefined {
  const canStart = (_: unknown, index: number) => canStartHistoryWindow(entries, index)
  const kept = entries.findIndex(({ id }) => id === keepEntryId)
  const start =
    keepEntryId === undefined
      ? entries.findIndex(canStart)
      : entries.findLastIndex((entry, index) => index <= kept && canStart(entry, index))
  return start === -1 ? undefined : start
}

/** A runtime that names the same page again would be asked for ever. */
export function checkNewCursor(read: Set<string>, cursor: string, what: "history" | "turns"): void {
  if (read.has(cursor)) throw new Error(`App-server ${what} cursor repeated: ${cursor}`)
  read.add(cursor)
}
