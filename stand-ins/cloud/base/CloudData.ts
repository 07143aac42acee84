import { DatabaseSync } from "node:sqlite"
import { transformer } from "#shared/service/transformer.ts"

/** What the service remembers, each thing under its name. Two runs may share the file. */
export class CloudData {
  readonly #database: DatabaseSync
  /** Begins the names of all its things. */
  readonly #prefix: string

  constructor(database: DatabaseSync, prefix = "") {
    this.#database = database
    this.#prefix = prefix
  }

  static open(file: string): CloudData {
    const database = new DatabaseSync(file, { timeout: 5000 })
    // Whatever ends the service, nothing is lost; only a power cut can take the last moments.
    database.exec(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = NORMAL;
      CREATE TABLE IF NOT EXISTS things (name TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID;
      CREATE TABLE IF NOT EXISTS files (name TEXT PRIMARY KEY, bytes BLOB)`)
    return new CloudData(database)
  }

  /** Of one owner alone. */
  within(owner: string): CloudData {
    return new CloudData(this.#database, `${this.#prefix}${owner}/`)
  }

  read<Value>(name: string, initial: Value): Value {
    const row = this.#database
      .prepare("SELECT value FROM things WHERE name = ?")
      .get(this.#prefix + name)
    return row ? transformer.parse<Value>(String(row["value"])) : initial
  }

  /** By name, everything below this owner. */
  all(): Readonly<Record<string, unknown>> {
    const rows = this.#database
      .prepare("SELECT name, value FROM things WHERE substr(name, 1, ?) = ?")
      .all(this.#prefix.length, this.#prefix)
    return Object.fromEntries(
      rows.map(({ name, value }) => [
        String(name).slice(this.#prefix.length),
        transformer.parse(String(value))
      ])
    )
  }

  clear(): void {
    for (const table of ["things", "files"]) {
      this.#database
        .prepare(`DELETE FROM ${table} WHERE substr(name, 1, ?) = ?`)
        .run(this.#prefix.length, this.#prefix)
    }
  }

  write(name: string, value: unknown): void {
    this.#database
      .prepare("INSERT OR REPLACE INTO things VALUES (?, ?)")
      .run(this.#prefix + name, transformer.stringify(value))
  }

  remove(name: string): void {
    this.#database.prepare("DELETE FROM things WHERE name = ?").run(this.#prefix + name)
  }

  readBytes(name: string): Uint8Array | null {
    const row = this.#database
      .prepare("SELECT bytes FROM files WHERE name = ?")
      .get(this.#prefix + name)
    return row ? (row["bytes"] as Uint8Array) : null
  }

  writeBytes(name: string, bytes: Uint8Array): void {
    this.#database
      .prepare("INSERT OR REPLACE INTO files VALUES (?, ?)")
      .run(this.#prefix + name, bytes)
  }

  /** Writes all or nothing of it, and much faster than one by one. */
  atOnce<Result>(write: () => Result): Result {
    if (this.#database.isTransaction) return write()
    this.#database.exec("BEGIN IMMEDIATE")
    try {
      const result = write()
      this.#database.exec("COMMIT")
      return result
    } catch (error) {
      this.#database.exec("ROLLBACK")
      throw error
    }
  }
}
