import { TurnsListResponseSchema } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { canStartHistoryWindow } from "../history/canStartHistoryWindow.ts"
import { requestOlderHistoryPage } from "../history/requestOlderHistoryPage.ts"
import { uniqueById } from "../history/uniqueById.ts"
import { publicHistoryEntryFromReplica } from "../replica/publicState.ts"
import type { AppServerPublicHistoryEntry, AppServerPublicState } from "../replica/ReplicaState.ts"
import { checkNewCursor, turnsPage } from "./latestState.ts"

type Connection = Pick<RpcAppServerConnection, "requestParsed">
type Turns = AppServerPublicState["turns"]

/** What was read before one place of a history. It never changes, so that each page is read once. */
export interface OlderPages {
  /** The oldest first. */
  entries: readonly AppServerPublicHistoryEntry[]
  /** Of the next page; no value once the first entry is there. */
  before: string | null | undefined
  /** With which each entry's page was read. */
  readonly pageCursorByEntryId: Map<string, string>
  readonly cursorsRead: Set<string>
  turns: Turns
  /** Undefined before the first read, null once there are no more. */
  turnsBefore: string | null | undefined
  readonly turnCursorsRead: Set<string>
  /** One read waits for the one before. */
  reading: Promise<void>
}

/** Conversations that people scroll back in at the same time. */
const OLDER_HISTORY_SESSIONS = 8
const OLDER_HISTORY_ENTRIES = 50_000

/** Keeps what was read of old history, the latest used longest. */
export class OlderHistory {
  /** By session id, a colon, and the place that the pages end at. The least recently used first. */
  readonly #records = new Map<string, OlderPages>()
  readonly #limits: { readonly sessions: number; readonly entries: number }

  constructor(limits = { sessions: OLDER_HISTORY_SESSIONS, entries: OLDER_HISTORY_ENTRIES }) {
    this.#limits = limits
  }

  use(sessionId: string, start: string): OlderPages {
    const key = `${sessionId}:${start}`
    const pages = this.#records.get(key) ?? {
      entries: [],
      before: start,
      pageCursorByEntryId: new Map<string, string>(),
      cursorsRead: new Set<string>(),
      turns: [],
      turnsBefore: undefined,
      turnCursorsRead: new Set<string>(),
      reading: Promise.resolve()
    }
    this.#records.delete(key)
    this.#records.set(key, pages)
    return pages
  }

  forget(sessionIds: Iterable<string>): void {
    for (const id of sessionIds) {
      for (const key of this.#records.keys()) {
        if (key.startsWith(`${id}:`)) this.#records.delete(key)
      }
    }
  }

  /** Whoever wants the same page at the same time gets it from one read. */
  readNextPage(pages: OlderPages, connection: Connection, sessionId: string): Promise<void> {
    const { before } = pages
    return this.#queue(pages, async () => {
      if (before == null || pages.before !== before) return
      const page = await requestOlderHistoryPage(connection, sessionId, before)
      checkNewCursor(pages.cursorsRead, before, "history")
      const next = page.cursor.before
      if (next != null && pages.cursorsRead.has(next)) {
        throw new Error(`App-server history cursor repeated: ${next}`)
      }
      for (const { id } of page.entries) pages.pageCursorByEntryId.set(id, before)
      pages.entries = [...page.entries.map(publicHistoryEntryFromReplica), ...pages.entries]
      pages.before = next
      this.#trim(pages)
    })
  }

  readNextTurns(pages: OlderPages, connection: Connection, sessionId: string): Promise<void> {
    const { turnsBefore } = pages
    return this.#queue(pages, async () => {
      if (turnsBefore === null || pages.turnsBefore !== turnsBefore) return
      const params = { sessionId, page: turnsPage(turnsBefore) }
      const { turns, cursor } = await connection.requestParsed(
        "session/turns/list",
        params,
        TurnsListResponseSchema
      )
      if (turnsBefore !== undefined) pages.turnCursorsRead.add(turnsBefore)
      const next = cursor.before ?? null
      if (next !== null && pages.turnCursorsRead.has(next)) {
        throw new Error(`App-server turns cursor repeated: ${next}`)
      }
      pages.turns = uniqueById([...turns, ...pages.turns])
      pages.turnsBefore = next
    })
  }

  /** The next read runs also when this one fails. */
  #queue(pages: OlderPages, read: () => Promise<void>): Promise<void> {
    const outcome = pages.reading.then(read)
    pages.reading = outcome.catch(() => {})
    return outcome
  }

  #trim(kept: OlderPages): void {
    let count = [...this.#records.values()].reduce((all, { entries }) => all + entries.length, 0)
    for (const [key, pages] of this.#records) {
      const isSmall = this.#records.size <= this.#limits.sessions && count <= this.#limits.entries
      if (isSmall) return
      if (pages === kept) continue
      this.#records.delete(key)
      count -= pages.entries.length
    }
  }
}

/** Lays what was read before it under the newest part of a history. */
export function withOlderHistory<Local extends { readonly state: AppServerPublicState }>(
  local: Local,
  pages: Pick<OlderPages, "entries" | "before" | "pageCursorByEntryId" | "turns">
): Local {
  const { state } = local
  const { history } = state
  const joined = uniqueById([...pages.entries, ...history.entries])
  const latest = Math.max(
    0,
    joined.findIndex(({ id }) => id === history.entries[0]?.id)
  )
  const earlier = joined.findIndex(
    (_, index) => index < latest && canStartHistoryWindow(joined, index)
  )
  const start = pages.before == null ? 0 : earlier === -1 ? latest : earlier
  const first = joined[start]
  const before =
    start === 0
      ? pages.before
      : ((first && pages.pageCursorByEntryId.get(first.id)) ?? history.cursor.before)
  return {
    ...local,
    state: {
      ...state,
      history: { ...history, entries: joined.slice(start), cursor: { before } },
      turns: uniqueById([...pages.turns, ...state.turns])
    }
  }
}
