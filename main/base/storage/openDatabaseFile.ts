import { existsSync, mkdirSync, renameSync, rmSync } from "node:fs"
import { basename, dirname } from "node:path"
import { DatabaseSync } from "node:sqlite"
import { getLogger } from "../telemetry/index.ts"

const logger = getLogger("storage")

/** How long another program may hold the file before it counts as locked. */
const LOCK_TIMEOUT_MS = 1000
const asideSuffix = ".aside"

/**
 * Opens the database in a file. One that is damaged, locked or of another version is set aside for a
 * new one; where no file can be had at all, the database lives in memory until the app ends.
 */
export function openDatabaseFile(file: string, version: number): DatabaseSync {
  const database = basename(file)
  try {
    return openSound(file, version)
  } catch (error) {
    logger.warn("Setting a database aside that cannot be used", { database, reason: String(error) })
  }
  try {
    for (const part of partsOf(file)) {
      if (existsSync(part)) renameSync(part, `${part}${asideSuffix}`)
    }
    return openSound(file, version)
  } catch (error) {
    logger.error("Keeping a database in memory only", { database, reason: String(error) })
    return new DatabaseSync(":memory:")
  }
}

/** With the one that was set aside: both hold what belongs to the user. */
export function removeDatabaseFile(file: string): void {
  for (const part of partsOf(file)) {
    rmSync(part, { force: true })
    rmSync(`${part}${asideSuffix}`, { force: true })
  }
}

/** SQLite keeps what it is writing in files beside the database. */
const partsOf = (file: string): readonly string[] => [file, `${file}-wal`, `${file}-shm`]

/** Throws unless the file can be read, written and trusted. */
function openSound(file: string, version: number): DatabaseSync {
  mkdirSync(dirname(file), { recursive: true })
  const database = new DatabaseSync(file, { timeout: LOCK_TIMEOUT_MS })
  try {
    // Survives the end of the process at any moment; a power cut may take the last transactions.
    database.exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL")
    const check = readValue(database, "PRAGMA quick_check(1)")
    if (check !== "ok") throw new Error(`The file is damaged: ${String(check)}`)
    const isNew = readValue(database, "SELECT count(*) FROM sqlite_schema") === 0
    const found = readValue(database, "PRAGMA user_version")
    if (!isNew && found !== version) {
      throw new Error(`The file has version ${String(found)} in place of ${version}`)
    }
    database.exec(`BEGIN IMMEDIATE; PRAGMA user_version = ${version}; COMMIT`)
    return database
  } catch (error) {
    database.close()
    throw error
  }
}

const readValue = (database: DatabaseSync, sql: string) =>
  Object.values(database.prepare(sql).get() ?? {})[0]
