import { Clock, Duration, Effect } from "effect"
import type { SyncedKey } from "#shared/desktop/query-sync/rpc.ts"
import {
  Sqlite,
  type SqliteDatabase,
  type SqliteFailed,
  type SqliteRow
} from "../../base/storage/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"

const logger = getLogger("query-sync")

/** A copy that outlives the app's end. */
export interface StoredQuery extends SyncedKey {
  readonly data: string
  readonly updatedAt: number
}

/**
 * Another version starts without copies. It is raised with the table, and whenever a page could not read
 * an older answer of some procedure.
 */
const VERSION = 1
const MAX_STORED_BYTES = 32 * 1024 * 1024
/** After so much was written it is time to look whether there is too much. */
const TRIM_INTERVAL_BYTES = MAX_STORED_BYTES / 4
const DAY_MS = 86_400_000

// The data comes last: SQLite reads a row from its beginning, and most questions end before it.
const createTable = `CREATE TABLE IF NOT EXISTS queries (
  path TEXT NOT NULL,
  type TEXT NOT NULL,
  input TEXT NOT NULL,
  updated_at INTEGER NOT NULL,
  last_used_at INTEGER NOT NULL,
  bytes INTEGER NOT NULL,
  data TEXT NOT NULL,
  PRIMARY KEY (path, type, input)
)`
const upsert = `INSERT INTO queries (path, type, input, data, updated_at, last_used_at, bytes)
VALUES (?, ?, ?, ?, ?, ?, ?)
ON CONFLICT (path, type, input) DO UPDATE SET
  data = excluded.data,
  updated_at = excluded.updated_at,
  last_used_at = excluded.last_used_at,
  bytes = excluded.bytes`
const select = `SELECT data, updated_at, last_used_at FROM queries
WHERE path = ? AND type = ? AND input = ?`
const touch = "UPDATE queries SET last_used_at = ? WHERE path = ? AND type = ? AND input = ?"
const removeAbout = "DELETE FROM queries WHERE instr(input, ?)"
/** All but the rows used last that fit in together. */
const trim = `DELETE FROM queries WHERE rowid IN (
  SELECT rowid FROM (
    SELECT rowid, sum(bytes) OVER (ORDER BY last_used_at DESC, rowid DESC) AS total FROM queries
  ) WHERE total > ?
)`

/**
 * The copies on disk, in the database of that name. They only make things faster, so where the disk fails
 * there are none. The file is opened when a window first asks, so that no start waits for it.
 */
export const makeStoredQueries = Effect.fnUntraced(function* (databaseName: string) {
  const sqlite = yield* Sqlite
  let untrimmedBytes = 0
  const [open, forgetOpened] = yield* Effect.cachedInvalidateWithTTL(
    Effect.gen(function* () {
      const database = yield* sqlite.open(databaseName, VERSION)
      yield* database.exec(createTable)
      yield* database.run(trim, [MAX_STORED_BYTES])
      return database
    }),
    Duration.infinity
  )
  const use = <Value>(
    fallback: Value,
    work: (database: SqliteDatabase) => Effect.Effect<Value, SqliteFailed>
  ): Effect.Effect<Value> => orElse(fallback, Effect.flatMap(open, work))

  const read = ({ path, type, input }: SyncedKey): Effect.Effect<StoredQuery | null> =>
    use<StoredQuery | null>(null, (database) =>
      Effect.gen(function* () {
        const [row] = yield* database.all(select, [path, type, input])
        if (!row) return null
        const now = yield* Clock.currentTimeMillis
        if (Number(row["last_used_at"]) < now - DAY_MS) {
          yield* database.run(touch, [now, path, type, input])
        }
        const { data, updated_at: updatedAt } = row
        return { path, type, input, data: String(data), updatedAt: Number(updatedAt) }
      })
    )

  /** All of them, or none. */
  const write = (queries: readonly StoredQuery[]): Effect.Effect<void> =>
    use<void>(undefined, (database) =>
      Effect.gen(function* () {
        const now = yield* Clock.currentTimeMillis
        const rows = queries.map(({ path, type, input, data, updatedAt }) => {
          const bytes = Buffer.byteLength(input) + Buffer.byteLength(data)
          untrimmedBytes += bytes
          return [path, type, input, data, updatedAt, now, bytes]
        })
        const writeRows = Effect.forEach(rows, (row) => database.run(upsert, row), {
          discard: true
        })
        yield* database.transaction(writeRows)
        if (untrimmedBytes < TRIM_INTERVAL_BYTES) return
        yield* database.run(trim, [MAX_STORED_BYTES])
        untrimmedBytes = 0
      })
    )

  return {
    read,
    write,
    keys: use<readonly SyncedKey[]>([], (database) =>
      Effect.map(database.all("SELECT path, type, input FROM queries"), (rows) => rows.map(toKey))
    ),
    /** Removes the queries that ask about the thing with this id. */
    removeAbout: (id: string): Effect.Effect<void> =>
      use<void>(undefined, (database) =>
        Effect.asVoid(database.run(removeAbout, [JSON.stringify(id)]))
      ),
    /** With its file, where the texts of deleted rows can still be read. */
    clear: orElse<void>(undefined, Effect.andThen(sqlite.remove(databaseName), forgetOpened))
  }
})

const orElse = <Value>(
  fallback: Value,
  work: Effect.Effect<Value, SqliteFailed>
): Effect.Effect<Value> =>
  Effect.catchTag(work, "SqliteFailed", ({ message }) => {
    logger.warn("The stored queries cannot be used", { message })
    return Effect.succeed(fallback)
  })

const toKey = (row: SqliteRow): SyncedKey => ({
  path: String(row["path"]),
  type: row["type"] === "infinite" ? "infinite" : "query",
  input: String(row["input"])
})
