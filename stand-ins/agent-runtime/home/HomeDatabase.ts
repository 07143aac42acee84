import { DatabaseSync, type SQLInputValue, type StatementSync } from "node:sqlite"

/** Numbers are exact up to 2^53, which nothing here reaches. */
export type Row = Readonly<Record<string, string | number | null>>

/**
 * What the processes of one home share: who holds which session, where its entries lie in its log,
 * and everything small that changes. Each change is there for all of them at once, or not at all.
 */
export class HomeDatabase {
  readonly #database: DatabaseSync
  readonly #statements = new Map<string, StatementSync>()

  constructor(file: string) {
    this.#database = new DatabaseSync(file, { timeout: 10_000 })
    this.#database.exec(`PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; ${tables}`)
  }

  all(sql: string, ...values: readonly SQLInputValue[]): readonly Row[] {
    return this.#prepare(sql).all(...values) as Row[]
  }

  get(sql: string, ...values: readonly SQLInputValue[]): Row | undefined {
    return this.#prepare(sql).get(...values) as Row | undefined
  }

  /** How many rows it has changed. */
  run(sql: string, ...values: readonly SQLInputValue[]): number {
    return Number(this.#prepare(sql).run(...values).changes)
  }

  /** Keeps all that is written meanwhile, or nothing. Other processes wait. */
  atOnce<Result>(work: () => Result): Result {
    if (this.#database.isTransaction) return work()
    this.#database.exec("BEGIN IMMEDIATE")
    try {
      const result = work()
      this.#database.exec("COMMIT")
      return result
    } catch (error) {
      if (this.#database.isTransaction) this.#database.exec("ROLLBACK")
      throw error
    }
  }

  close(): void {
    if (this.#database.isOpen) this.#database.close()
  }

  #prepare(sql: string): StatementSync {
    let statement = this.#statements.get(sql)
    if (!statement) this.#statements.set(sql, (statement = this.#database.prepare(sql)))
    return statement
  }
}

// A conversation goes by its first session id, which never changes; `id` is its newest. A subagent has
// a parent.
const tables = `
CREATE TABLE IF NOT EXISTS session (
  conversation TEXT PRIMARY KEY, id TEXT NOT NULL, record TEXT NOT NULL, details TEXT NOT NULL,
  parent TEXT, owesReply INTEGER NOT NULL, eventId INTEGER NOT NULL, nextEventId INTEGER NOT NULL
) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS sessionsByActivity ON session (record ->> 'bumpedAt', conversation);
CREATE INDEX IF NOT EXISTS subagents ON session (parent);
CREATE TABLE IF NOT EXISTS sessionName (id TEXT PRIMARY KEY, conversation TEXT NOT NULL) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS sessionNames ON sessionName (conversation);

CREATE TABLE IF NOT EXISTS entry (
  conversation TEXT, position INTEGER, id TEXT NOT NULL, turnId TEXT, isOpen INTEGER NOT NULL,
  start INTEGER NOT NULL, length INTEGER NOT NULL, PRIMARY KEY (conversation, position)
) WITHOUT ROWID;
CREATE UNIQUE INDEX IF NOT EXISTS entriesById ON entry (conversation, id);
CREATE INDEX IF NOT EXISTS openEntries ON entry (conversation, position) WHERE isOpen;
CREATE TABLE IF NOT EXISTS turn (
  conversation TEXT, position INTEGER, id TEXT NOT NULL, record TEXT NOT NULL, PRIMARY KEY (conversation, position)
) WITHOUT ROWID;
CREATE UNIQUE INDEX IF NOT EXISTS turnsById ON turn (conversation, id);

CREATE TABLE IF NOT EXISTS answer (key TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS settledAsk (
  callbackId TEXT PRIMARY KEY, conversation TEXT NOT NULL, closedAt INTEGER NOT NULL, record TEXT NOT NULL
) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS artifact (
  id TEXT PRIMARY KEY, conversation TEXT NOT NULL, record TEXT NOT NULL
);

CREATE TABLE IF NOT EXISTS process (id INTEGER PRIMARY KEY, address TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS lease (conversation TEXT PRIMARY KEY, process INTEGER NOT NULL) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS thing (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;`
