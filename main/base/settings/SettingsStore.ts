import { mkdirSync, readFileSync, renameSync } from "node:fs"
import { dirname } from "node:path"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { writeWholeFileSync } from "../storage/index.ts"
import { getLogger } from "../telemetry/index.ts"

const logger = getLogger("settings")

/** After a failed write, such as on a full disk. */
const RETRY_WRITE_MS = 10_000

interface StagedWrite {
  readonly value: unknown
  readonly since: number
  readonly timer: NodeJS.Timeout
}

/**
 * The main process's own settings: one JSON file, read once and written as a whole. What a key
 * holds may have come from an older version or from a text editor, so whoever reads it checks it.
 */
export class SettingsStore {
  /** Nothing was stored before this start. */
  readonly isNew: boolean
  #path: string
  #values: Record<string, unknown>
  #staged = new Map<string, StagedWrite>()
  #retry: NodeJS.Timeout | undefined

  constructor(path: string) {
    this.#path = path
    this.#values = readSettings(path)
    this.isNew = Object.keys(this.#values).length === 0
  }

  getSetting(key: string): unknown {
    const staged = this.#staged.get(key)
    return staged ? staged.value : this.#values[key]
  }

  /** False when the disk did not take it; it is tried again. */
  setSetting(key: string, value: unknown): boolean {
    return this.setSettings({ [key]: value })
  }

  /** Values that belong together are stored together or not at all. */
  setSettings(values: Readonly<Record<string, unknown>>): boolean {
    for (const [key, value] of Object.entries(values)) {
      this.#unstage(key)
      this.#values[key] = value
    }
    return this.#write()
  }

  deleteSetting(key: string): void {
    this.#unstage(key)
    if (!Object.hasOwn(this.#values, key)) return
    delete this.#values[key]
    this.#write()
  }

  /**
   * Writes after `delayMs` without a further change, and after twice that at the latest: a window
   * that is dragged about changes all the time. Values are compared by identity.
   */
  setSettingDebounced(key: string, value: unknown, delayMs: number): void {
    const staged = this.#staged.get(key)
    if (staged?.value === value) return
    this.#unstage(key)
    if (this.#values[key] === value) return
    const now = performance.now()
    const since = staged?.since ?? now
    const wait = Math.max(0, Math.min(delayMs, since + 2 * delayMs - now))
    const timer = setTimeout(() => this.setSetting(key, value), wait)
    this.#staged.set(key, { value, since, timer })
  }

  /** Writes at once what waits for its delay or for a disk that was full. */
  flushPendingWrites(): void {
    if (this.#staged.size === 0 && !this.#retry) return
    for (const [key, { value }] of this.#staged) {
      this.#unstage(key)
      this.#values[key] = value
    }
    this.#write()
  }

  #unstage(key: string): void {
    clearTimeout(this.#staged.get(key)?.timer)
    this.#staged.delete(key)
  }

  #write(): boolean {
    clearTimeout(this.#retry)
    this.#retry = undefined
    try {
      mkdirSync(dirname(this.#path), { recursive: true })
      writeWholeFileSync(this.#path, JSON.stringify(this.#values, null, 2))
      return true
    } catch (error) {
      logger.error("Settings could not be saved and are tried again", error as Error)
      this.#retry = setTimeout(() => this.#write(), RETRY_WRITE_MS).unref()
      return false
    }
  }
}

function readSettings(path: string): Record<string, unknown> {
  try {
    const values: unknown = JSON.parse(readFileSync(path, "utf8"))
    if (isRecord(values)) return values
    setAside(path, new Error("The file holds no record"))
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "ENOENT") setAside(path, error as Error)
  }
  return {}
}

/** Keeps what could not be read, since the next write would replace it. */
function setAside(path: string, reason: Error): void {
  const keptAs = `${path}.damaged-${Date.now()}`
  logger.warn("The settings file is damaged; starting without it", { keptAs, reason })
  try {
    renameSync(path, keptAs)
  } catch (error) {
    logger.error("The damaged settings file could not be set aside", error as Error)
  }
}
