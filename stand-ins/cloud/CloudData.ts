/*
 * Keeps named values in a single SQLite table, as text that the transformer writes and reads back.
 */
import { transformer } from "#shared/service/transformer.ts"
import { DatabaseSync } from "node:sqlite"

/** What the service remembers, each thing under its name. Two runs may share the file. */
export class CloudData {
  readonly #database: DatabaseSync

  constructor(file: string) {
    // Waits up to five seconds for a lock that another run holds, instead of failing at once.
    this.#database = new DatabaseSync(file, { timeout: 5000 })
    this.#database.exec(`
      PRAGMA journal_mode = WAL;
      CREATE TABLE IF NOT EXISTS things (name TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID`)
  }

  read<Value>(name: string, initial: Value): Value {
    const row = this.#database.prepare("SELECT value FROM things WHERE name = ?").get(name)
    // `initial` is given back but not stored.
    return row ? transformer.parse<Value>(String(row["value"])) : initial
  }

  write(name: string, value: unknown): void {
    this.#database
      .prepare("INSERT OR REPLACE INTO things VALUES (?, ?)")
      .run(name, transformer.stringify(value))
  }
}
