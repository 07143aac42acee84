import { Context, Effect, Layer } from "effect"
import { join } from "node:path"
import { DatabaseSync } from "node:sqlite"
import { openDatabaseFile, removeDatabaseFile } from "./openDatabaseFile.ts"
import { attempt, wrapDatabase, type SqliteDatabase, type SqliteFailed } from "./SqliteDatabase.ts"

/** The main process's databases, each under a name. They are closed with the service. */
export class Sqlite extends Context.Service<
  Sqlite,
  {
    /** `version` counts the changes of the database's tables. One of another version starts empty. */
    readonly open: (name: string, version?: number) => Effect.Effect<SqliteDatabase, SqliteFailed>
    /** A later `open` of the name starts empty. */
    readonly remove: (name: string) => Effect.Effect<void, SqliteFailed>
  }
>()("storage/Sqlite") {
  /** Keeps each database in a file of the folder. */
  static readonly layer = (folder: string) => {
    const fileOf = (name: string): string => join(folder, `${name}.sqlite`)
    return layerOver({
      open: (name, version) => openDatabaseFile(fileOf(name), version),
      remove: (name) => removeDatabaseFile(fileOf(name))
    })
  }

  /** Keeps the databases in memory for as long as the service lives. */
  static readonly memoryLayer = Layer.suspend(() =>
    layerOver({ open: () => new DatabaseSync(":memory:"), remove: () => {} })
  )
}

interface Shelf {
  readonly open: (name: string, version: number) => DatabaseSync
  readonly remove: (name: string) => void
}

const layerOver = (shelf: Shelf) =>
  Layer.effect(
    Sqlite,
    Effect.gen(function* () {
      const databases = new Map<string, DatabaseSync>()
      yield* Effect.addFinalizer(() =>
        Effect.sync(() => databases.forEach((database) => database.close()))
      )
      return Sqlite.of({
        open: (name, version = 1) =>
          attempt(() => {
            const database = databases.get(name) ?? shelf.open(name, version)
            databases.set(name, database)
            return wrapDatabase(database)
          }),
        remove: (name) =>
          attempt(() => {
            databases.get(name)?.close()
            databases.delete(name)
            shelf.remove(name)
          })
      })
    })
  )
