import { constants, copyFileSync, existsSync, mkdirSync } from "node:fs"
import { dirname } from "node:path"
import type { AppServerHistoryEntry } from "#shared/desktop/agent-runtime/entries.ts"
import type { AppServerTurn } from "#shared/desktop/agent-runtime/sessions.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { HomeDatabase, Row } from "../home/HomeDatabase.ts"
import { SessionLog, type LogPlace } from "./SessionLog.ts"

export interface HistoryPage {
  /** The oldest first. */
  readonly entries: readonly AppServerHistoryEntry[]
  /** The id of the page's first entry, when there are older ones. */
  readonly before: string | null
}

/**
 * The entries and turns of one conversation. Their text lies in its log; the database knows where, in
 * which order, and what was cut. So a page costs the same whatever came before it.
 */
export class SessionHistory {
  readonly log: SessionLog
  readonly #database: HomeDatabase
  readonly #conversation: string

  constructor(database: HomeDatabase, conversation: string, file: string) {
    this.#database = database
    this.#conversation = conversation
    this.log = new SessionLog(file)
  }

  /** Adds an entry to the end, or puts it in the place of the one with its id. */
  put(entry: AppServerHistoryEntry): void {
    const place = this.log.append({ entry })
    const isOpen = entry.generationStatus === "completed" ? 0 : 1
    const changed = this.#database.run(
      "UPDATE entry SET isOpen = ?, start = ?, length = ? WHERE conversation = ? AND id = ?",
      isOpen,
      place.start,
      place.length,
      this.#conversation,
      entry.id
    )
    if (changed === 0) this.#insert(this.nextPosition(), entry, place, isOpen)
  }

  /** Puts a completed entry where a cut has left room: before all others. */
  putFirst(entry: AppServerHistoryEntry): void {
    const first = this.#position(
      "SELECT min(position) AS position FROM entry WHERE conversation = ?"
    )
    this.#insert((first ?? this.nextPosition()) - 1, entry, this.log.append({ entry }), 0)
  }

  #insert(position: number, entry: AppServerHistoryEntry, place: LogPlace, isOpen: number): void {
    this.#database.run(
      "INSERT INTO entry VALUES (?, ?, ?, ?, ?, ?, ?)",
      this.#conversation,
      position,
      entry.id,
      entry.turnId ?? null,
      isOpen,
      place.start,
      place.length
    )
  }

  /** The newest entries, or those before one; `undefined` when that one is gone. */
  readPage(limit: number, before?: string): HistoryPage | undefined {
    const end = before === undefined ? Number.MAX_SAFE_INTEGER : this.positionOf(before)
    if (end === undefined) return undefined
    const rows = this.#database.all(
      "SELECT * FROM entry WHERE conversation = ? AND position < ? ORDER BY position DESC LIMIT ?",
      this.#conversation,
      end,
      limit + 1
    )
    const page = rows.slice(0, limit).toReversed()
    return {
      entries: this.#read(page),
      before: rows.length > limit ? String(page[0]?.["id"] ?? before) : null
    }
  }

  /** The newest ones between two places. */
  readRange(from: number, to: number, limit: number): readonly AppServerHistoryEntry[] {
    const sql = `SELECT * FROM entry WHERE conversation = ? AND position >= ? AND position < ?
      ORDER BY position DESC LIMIT ?`
    return this.#read(this.#database.all(sql, this.#conversation, from, to, limit).toReversed())
  }

  /** Those that were still written when their process ended. */
  readOpen(): readonly AppServerHistoryEntry[] {
    const sql = `SELECT * FROM entry INDEXED BY openEntries
      WHERE conversation = ? AND isOpen ORDER BY position`
    return this.#read(this.#database.all(sql, this.#conversation))
  }

  readEntry(id: string): AppServerHistoryEntry | undefined {
    const sql = "SELECT * FROM entry WHERE conversation = ? AND id = ?"
    return this.#read(this.#database.all(sql, this.#conversation, id))[0]
  }

  positionOf(entryId: string): number | undefined {
    return this.#position("SELECT position FROM entry WHERE conversation = ? AND id = ?", entryId)
  }

  nextPosition(): number {
    const sql = "SELECT max(position) AS position FROM entry WHERE conversation = ?"
    return (this.#position(sql) ?? 0) + 1
  }

  #position(sql: string, ...values: readonly string[]): number | undefined {
    const position = this.#database.get(sql, this.#conversation, ...values)?.["position"]
    return typeof position === "number" ? position : undefined
  }

  #read(rows: readonly Row[]): readonly AppServerHistoryEntry[] {
    const places = rows.map((row) => ({
      start: Number(row["start"]),
      length: Number(row["length"])
    }))
    try {
      return this.log
        .read(places)
        .map((line) => (line as { readonly entry: AppServerHistoryEntry }).entry)
    } catch (error) {
      const unreadableReason = existsSync(this.log.file) ? "history_damaged" : "history_missing"
      const data = { reason: "session_unreadable", unreadableReason, exceptionType: String(error) }
      throw new RequestFailed("conflict", "The history of this session can't be read", data)
    }
  }

  /** A new turn begins with the next entry. */
  putTurn(turn: AppServerTurn): void {
    const record = JSON.stringify(turn)
    const changed = this.#database.run(
      "UPDATE turn SET record = ? WHERE conversation = ? AND id = ?",
      record,
      this.#conversation,
      turn.id
    )
    if (changed > 0) return
    const sql = "INSERT INTO turn VALUES (?, ?, ?, ?)"
    this.#database.run(sql, this.#conversation, this.nextPosition(), turn.id, record)
  }

  readTurn(id: string): AppServerTurn | undefined {
    const sql = "SELECT record FROM turn WHERE conversation = ? AND id = ?"
    return readTurns(this.#database.all(sql, this.#conversation, id))[0]
  }

  lastTurn(): AppServerTurn | undefined {
    return this.readTurnPage(1)?.turns[0]
  }

  /** The turns that a page of entries shows, whole or in part. */
  readTurnsFrom(entryId: string | undefined): readonly AppServerTurn[] {
    const position = entryId === undefined ? undefined : this.positionOf(entryId)
    if (position === undefined) return []
    const sql = `SELECT record FROM turn WHERE conversation = ?1 AND position >= coalesce(
      (SELECT max(position) FROM turn WHERE conversation = ?1 AND position <= ?2), ?2) ORDER BY position`
    return readTurns(this.#database.all(sql, this.#conversation, position))
  }

  /** The newest turns, or those before one; `undefined` when that one is gone. */
  readTurnPage(
    limit: number,
    before?: string
  ): { readonly turns: readonly AppServerTurn[]; readonly before: string | null } | undefined {
    const end =
      before === undefined
        ? Number.MAX_SAFE_INTEGER
        : this.#position("SELECT position FROM turn WHERE conversation = ? AND id = ?", before)
    if (end === undefined) return undefined
    const rows = this.#database.all(
      "SELECT record FROM turn WHERE conversation = ? AND position < ? ORDER BY position DESC LIMIT ?",
      this.#conversation,
      end,
      limit + 1
    )
    const turns = readTurns(rows.slice(0, limit)).toReversed()
    return { turns, before: rows.length > limit ? (turns[0]?.id ?? null) : null }
  }

  /** The place of the turn that holds an entry, and of the one after it. */
  turnAround(entryId: string): { readonly start: number; readonly end: number } | undefined {
    const position = this.positionOf(entryId)
    if (position === undefined) return undefined
    const start = this.#database.get(
      "SELECT max(position) AS at FROM turn WHERE conversation = ? AND position <= ?",
      this.#conversation,
      position
    )
    const end = this.#database.get(
      "SELECT min(position) AS at FROM turn WHERE conversation = ? AND position > ?",
      this.#conversation,
      position
    )
    return {
      start: Number(start?.["at"] ?? position),
      end: Number(end?.["at"] ?? this.nextPosition())
    }
  }

  /** Takes the entries and turns from one place up to another out of the history. */
  cut(from: number, to: number): void {
    this.log.append({ cut: { from, to } })
    for (const table of ["entry", "turn"]) {
      this.#database.run(
        `DELETE FROM ${table} WHERE conversation = ? AND position >= ? AND position < ?`,
        this.#conversation,
        from,
        to
      )
    }
  }

  /** Begins a history of its own with all that another one holds, up to an entry. */
  copyFrom(other: SessionHistory, lastEntryId?: string): void {
    const end = lastEntryId === undefined ? Number.MAX_SAFE_INTEGER : other.positionOf(lastEntryId)
    if (existsSync(other.log.file)) {
      mkdirSync(dirname(this.log.file), { recursive: true })
      copyFileSync(other.log.file, this.log.file, constants.COPYFILE_FICLONE)
    }
    this.#database.run(
      `INSERT INTO entry SELECT ?, position, id, turnId, isOpen, start, length FROM entry
       WHERE conversation = ? AND position <= ?`,
      this.#conversation,
      other.#conversation,
      end ?? 0
    )
    this.#database.run(
      "INSERT INTO turn SELECT ?, position, id, record FROM turn WHERE conversation = ? AND position <= ?",
      this.#conversation,
      other.#conversation,
      end ?? 0
    )
  }
}

const readTurns = (rows: readonly Row[]): readonly AppServerTurn[] =>
  rows.map((row) => JSON.parse(String(row["record"])) as AppServerTurn)
