import { Data, Effect } from "effect"
import type { DatabaseSync, SQLInputValue, SQLOutputValue, StatementSync } from "node:sqlite"
import { messageOf } from "#shared/helpers/values/messageOf.ts"

/** SQLite refused an operation; the cause is its own error. */
export class SqliteFailed extends Data.TaggedError("SqliteFailed")<{
  readonly message: string
  readonly cause: unknown
}> {}

export type SqliteRow = Readonly<Record<string, SQLOutputValue>>

/** One open database. Callers use few SQL texts, since each is prepared once and kept. */
export interface SqliteDatabase {
  /** Runs statements without parameters and without a result. */
  readonly exec: (sql: string) => Effect.Effect<void, SqliteFailed>
  /** Gives the number of rows that changed. */
  readonly run: (
    sql: string,
    params?: readonly SQLInputValue[]
  ) => Effect.Effect<number, SqliteFailed>
  readonly all: (
    sql: string,
    params?: readonly SQLInputValue[]
  ) => Effect.Effect<readonly SqliteRow[], SqliteFailed>
  /**
   * All that the body writes, or nothing of it. The body holds no other transaction, and does not
   * wait: what others write meanwhile would belong to it.
   */
  readonly transaction: <Value, Failure, Services>(
    body: Effect.Effect<Value, Failure, Services>
  ) => Effect.Effect<Value, Failure | SqliteFailed, Services>
}

export function wrapDatabase(database: DatabaseSync): SqliteDatabase {
  const statements = new Map<string, StatementSync>()
  const prepare = (sql: string): StatementSync => {
    const statement = statements.get(sql) ?? database.prepare(sql)
    statements.set(sql, statement)
    return statement
  }
  const exec = (sql: string) => attempt(() => database.exec(sql))
  const rollBack = Effect.ignore(
    Effect.suspend(() => (database.isTransaction ? exec("ROLLBACK") : Effect.void))
  )
  return {
    exec,
    run: (sql, params = []) => attempt(() => Number(prepare(sql).run(...params).changes)),
    all: (sql, params = []) => attempt(() => prepare(sql).all(...params)),
    transaction: (body) =>
      Effect.uninterruptibleMask((restore) =>
        Effect.andThen(
          exec("BEGIN"),
          restore(body).pipe(
            Effect.tap(() => exec("COMMIT")),
            Effect.onError(() => rollBack)
          )
        )
      )
  }
}

/** Runs a synchronous operation of SQLite. */
export const attempt = <Value>(operation: () => Value): Effect.Effect<Value, SqliteFailed> =>
  Effect.try({
    try: operation,
    catch: (cause) => new SqliteFailed({ message: messageOf(cause), cause })
  })
