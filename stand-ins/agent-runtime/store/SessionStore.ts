import { rmSync } from "node:fs"
import { join, sep } from "node:path"
import type {
  AppServerCallback,
  AppServerGrantScope
} from "#shared/desktop/agent-runtime/callbacks.ts"
import type { PendingCallbackEntry } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { AppServerTurnQueue } from "#shared/desktop/agent-runtime/content.ts"
import type {
  AppServerBackgroundProcess,
  AppServerSession
} from "#shared/desktop/agent-runtime/sessions.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { HomeDatabase, Row } from "../home/HomeDatabase.ts"
import type { ApprovalPolicy } from "../tools/TurnHost.ts"
import { SessionHistory } from "./SessionHistory.ts"

/** What a session needs, beside its record and history, to go on in another process. */
export interface SessionDetails {
  readonly workspaceRoots: readonly string[]
  readonly accessRoots: readonly string[]
  /** Its folder's own settings count. */
  readonly isTrusted: boolean
  readonly approvalPolicy: ApprovalPolicy
  readonly modelAlias?: string
  readonly reasoningEffort?: string
  readonly grants: readonly AppServerGrantScope[]
  /** The prompts that a running turn has got: the first one, then the steers. */
  readonly inputs: readonly string[]
  readonly turnQueue: AppServerTurnQueue
  readonly activeCallbacks: readonly AppServerCallback[]
  readonly backgroundProcesses: readonly AppServerBackgroundProcess[]
  readonly usedTokens: number
  /** Brought from the registry for this session alone. */
  readonly importedSkills?: readonly { readonly skillId: string; readonly name: string }[]
  /** Of a subagent. */
  readonly agentPath?: string
}

export interface StoredSession {
  /** The first id that the session had. */
  readonly conversation: string
  readonly record: AppServerSession
  readonly details: SessionDetails
  /** The conversation that a subagent works for. */
  readonly parent: string | null
  /** A turn was under way, or waited, when its process ended. */
  readonly owesReply: boolean
  /** Of the newest change that is stored. */
  readonly eventId: number
  /** No event has had this number, not even one that was lost with its process. */
  readonly nextEventId: number
}

/** The sessions of a home, with what every process may change of them. */
export class SessionStore {
  readonly database: HomeDatabase
  readonly #folder: string

  constructor(database: HomeDatabase, folder: string) {
    this.database = database
    this.#folder = folder
  }

  /** Takes any id that the session ever had. */
  read(sessionId: string): StoredSession | undefined {
    const row = this.database.get(
      "SELECT session.* FROM sessionName JOIN session USING (conversation) WHERE sessionName.id = ?",
      sessionId
    )
    return row && readSession(row)
  }

  require(sessionId: string): StoredSession {
    const session = this.read(sessionId)
    if (session) return session
    throw new RequestFailed("not_found", `Session not found: ${sessionId}`)
  }

  conversationOf(sessionId: string): string | undefined {
    const row = this.database.get("SELECT conversation FROM sessionName WHERE id = ?", sessionId)
    return row && String(row["conversation"])
  }

  write(session: StoredSession): void {
    const { conversation, record, details } = session
    this.database.atOnce(() => {
      this.database.run(
        "INSERT OR REPLACE INTO session VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
        conversation,
        record.id,
        JSON.stringify(record),
        JSON.stringify(details),
        session.parent,
        session.owesReply ? 1 : 0,
        session.eventId,
        session.nextEventId
      )
      const name = "INSERT OR IGNORE INTO sessionName VALUES (?, ?)"
      this.database.run(name, record.id, conversation)
    })
  }

  /** Changes some fields, and keeps what another process has done to the others meanwhile. */
  change(
    sessionId: string,
    record: Partial<AppServerSession>,
    details: Partial<SessionDetails> = {}
  ): StoredSession | undefined {
    return this.database.atOnce(() => {
      const stored = this.read(sessionId)
      if (!stored) return undefined
      const changed = changeSession(stored, record, details)
      this.write(changed)
      return changed
    })
  }

  reserveEvents(conversation: string, eventId: number, nextEventId: number): void {
    const sql = "UPDATE session SET eventId = ?, nextEventId = ? WHERE conversation = ?"
    this.database.run(sql, eventId, nextEventId, conversation)
  }

  listAll(): readonly StoredSession[] {
    return this.database.all("SELECT * FROM session WHERE parent IS NULL").map(readSession)
  }

  subagentsOf(conversation: string): readonly StoredSession[] {
    const sql = "SELECT * FROM session WHERE parent = ? ORDER BY record ->> 'createdAt'"
    return this.database.all(sql, conversation).map(readSession)
  }

  /**
   * What goes along when a session is put away: sessions that it has started for the user, and what those
   * have started. One that is pinned or at work stays, with all that came of it.
   */
  archivedWith(conversation: string): readonly StoredSession[] {
    const rows = this.database.all(
      `WITH RECURSIVE started (conversation) AS (
         VALUES (?) UNION SELECT session.conversation FROM started
         JOIN sessionName USING (conversation)
         JOIN session ON session.record ->> 'startedBySessionId' = sessionName.id
           AND session.record ->> 'archivedAt' IS NULL AND session.record ->> 'pinnedAt' IS NULL
           AND NOT session.owesReply)
       SELECT * FROM session JOIN started USING (conversation) WHERE conversation <> ?`,
      conversation,
      conversation
    )
    return rows.map(readSession)
  }

  /** Those in use that work in a folder or below it. */
  usersOf(folder: string): readonly StoredSession[] {
    const sql = `SELECT * FROM session WHERE parent IS NULL AND record ->> 'archivedAt' IS NULL
      AND substr(record ->> 'cwd' || ?2, 1, length(?1 || ?2)) = ?1 || ?2`
    return this.database.all(sql, folder, sep).map(readSession)
  }

  /** Those whose last turn was cut off, or has yet to begin. */
  listOwing(): readonly StoredSession[] {
    return this.database
      .all("SELECT * FROM session WHERE owesReply AND parent IS NULL")
      .map(readSession)
  }

  keepSettledAsk(conversation: string, ask: PendingCallbackEntry): void {
    const sql = "INSERT OR REPLACE INTO settledAsk VALUES (?, ?, ?, ?)"
    const { callbackId, updatedAt } = ask.callback
    this.database.run(sql, callbackId, conversation, updatedAt, JSON.stringify(ask))
  }

  /** The newest first. */
  readSettledAsks(
    limit: number,
    cursor = JSON.stringify([Number.MAX_SAFE_INTEGER, ""])
  ): { entries: PendingCallbackEntry[]; nextCursor: string | null } {
    const rows = this.database.all(
      `SELECT * FROM settledAsk WHERE (closedAt, callbackId) < (?1 ->> 0, ?1 ->> 1)
       ORDER BY closedAt DESC, callbackId DESC LIMIT ?2`,
      cursor,
      limit + 1
    )
    const page = rows.slice(0, limit)
    const last = page.at(-1)
    return {
      entries: page.map((row) => JSON.parse(String(row["record"])) as PendingCallbackEntry),
      nextCursor:
        rows.length > limit && last ? JSON.stringify([last["closedAt"], last["callbackId"]]) : null
    }
  }

  /** Something small that all processes of the home share. */
  readThing<Value>(name: string, initial: Value): Value {
    const row = this.database.get("SELECT value FROM thing WHERE name = ?", name)
    return row ? (JSON.parse(String(row["value"])) as Value) : initial
  }

  changeThing<Value>(name: string, initial: Value, change: (old: Value) => Value): Value {
    return this.database.atOnce(() => {
      const value = change(this.readThing(name, initial))
      const sql = "INSERT OR REPLACE INTO thing VALUES (?, ?)"
      this.database.run(sql, name, JSON.stringify(value))
      return value
    })
  }

  delete(conversation: string): void {
    this.database.atOnce(() => {
      for (const table of sessionTables) {
        this.database.run(`DELETE FROM ${table} WHERE conversation = ?`, conversation)
      }
    })
    rmSync(this.folderOf(conversation), { recursive: true, force: true })
  }

  history(conversation: string): SessionHistory {
    const file = join(this.folderOf(conversation), "log.jsonl")
    return new SessionHistory(this.database, conversation, file)
  }

  folderOf(conversation: string): string {
    return join(this.#folder, conversation)
  }
}

export function changeSession(
  session: StoredSession,
  record: Partial<AppServerSession>,
  details: Partial<SessionDetails> = {}
): StoredSession {
  const changed = {
    ...session,
    record: { ...session.record, ...record },
    details: { ...session.details, ...details }
  }
  const { type } = changed.record.status
  const { paused, items } = changed.details.turnQueue
  const owesReply = type === "running" || type === "blocked" || (!paused && items.length > 0)
  return { ...changed, owesReply }
}

const sessionTables = [
  "session",
  "sessionName",
  "entry",
  "turn",
  "settledAsk",
  "artifact",
  "lease"
] as const

const readSession = (row: Row): StoredSession => ({
  conversation: String(row["conversation"]),
  record: JSON.parse(String(row["record"])) as AppServerSession,
  details: JSON.parse(String(row["details"])) as SessionDetails,
  parent: row["parent"] === null ? null : String(row["parent"]),
  owesReply: row["owesReply"] === 1,
  eventId: Number(row["eventId"]),
  nextEventId: Number(row["nextEventId"])
})
