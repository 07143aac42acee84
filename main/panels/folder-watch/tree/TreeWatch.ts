import type { Event } from "@parcel/watcher"
import { existsSync } from "node:fs"
import { readdir, realpath } from "node:fs/promises"
import { dirname } from "node:path"
import { setTimeout as wait } from "node:timers/promises"
import { getLogger } from "../../../base/telemetry/index.ts"
import { findIgnoredFolders } from "./findIgnoredFolders.ts"
import { subscribeTree, unsubscribeTree } from "./subscribeTree.ts"

/** Large, and nobody's own work. Of ".git" matters what tells of branches, the index and running merges. */
const NEVER_FOLLOWED = ["**/node_modules", "**/.git/{objects,lfs,logs,modules}"]
/** For what the system does not watch for us. */
const LOOK_INTERVAL_MS = 10_000
/** An attempt takes all watches that are left, which other programs then miss. */
const RETRY_INTERVAL_MS = 10 * 60 * 1000
/** Systems drop events when too many wait, and not all of them say so. */
const MAX_EVENTS = 5000
/** Who scans the whole tree for a second rests for four. */
const REST_PER_SCAN = 4

const logger = getLogger("files")

/** "names": something came, went or moved. "contents": files were written, and that was all. */
export type TreeChange = "names" | "contents"

/** Watches a folder with all that is below it, but for what git ignores. */
export class TreeWatch {
  readonly #root: string
  #realRoot = ""
  readonly #tell: (change: TreeChange) => void
  readonly #looking: NodeJS.Timeout
  #isWatched = false
  #isScanDue = false
  #scanning: Promise<void> | null = null
  /** No scan before it, by the process's clock. */
  #restsUntil = 0
  /** The same for an attempt after one for which watches were missing. */
  #triesAgainAt = 0
  readonly #closing = new AbortController()

  constructor(root: string, tell: (change: TreeChange) => void) {
    this.#root = root
    this.#tell = tell
    this.#looking = setInterval(() => this.#look(), LOOK_INTERVAL_MS).unref()
  }

  /** Settles when no change can be missed any more. */
  open(): Promise<void> {
    this.#isScanDue = true
    this.#scanning ??= this.#scanWhileDue()
    return this.#scanning
  }

  async close(): Promise<void> {
    this.#closing.abort()
    clearInterval(this.#looking)
    await this.#scanning
    await this.#leave()
  }

  #look(): void {
    if (this.#isWatched || this.#scanning) return
    if (performance.now() >= this.#triesAgainAt) void this.open()
    this.#tell("names")
  }

  async #scanWhileDue(): Promise<void> {
    const { signal } = this.#closing
    while (this.#isScanDue && !signal.aborted) {
      const restMs = Math.max(0, this.#restsUntil - performance.now())
      if (restMs > 0) await wait(restMs, null, { ref: false, signal }).catch(() => null)
      this.#isScanDue = false
      const begunAt = performance.now()
      await this.#leave()
      if (!signal.aborted) await this.#follow()
      const scannedAt = performance.now()
      this.#restsUntil = scannedAt + REST_PER_SCAN * (scannedAt - begunAt)
      this.#tell("names")
    }
    this.#scanning = null
  }

  async #follow(): Promise<void> {
    try {
      // Below a link nothing would be watched.
      this.#realRoot = await realpath(this.#root)
      const ignored = await findIgnoredFolders(this.#realRoot)
      await subscribeTree(this.#realRoot, this.#hear, [...NEVER_FOLLOWED, ...ignored])
      this.#isWatched = true
    } catch (error) {
      logger.debug("A folder cannot be watched", { error })
      // One that is gone may come back at any time.
      if (existsSync(this.#root)) this.#triesAgainAt = performance.now() + RETRY_INTERVAL_MS
    }
  }

  async #leave(): Promise<void> {
    this.#isWatched = false
    await unsubscribeTree(this.#hear)
  }

  #hear = (error: Error | null, events: readonly Event[] = []): void => {
    if (this.#closing.signal.aborted) return
    const isRenamed = error !== null || events.some(({ type }) => type !== "update")
    this.#tell(isRenamed ? "names" : "contents")
    const isGone = events.some(({ path, type }) => type === "delete" && path === this.#realRoot)
    if (error || isGone || events.length > MAX_EVENTS) void this.open()
    else if (isRenamed) void this.#checkNewFolders(events)
  }

  /** Folders that come with others in them are watched without those. */
  async #checkNewFolders(events: readonly Event[]): Promise<void> {
    const created = new Set(events.flatMap(({ type, path }) => (type === "create" ? [path] : [])))
    for (const path of created) {
      if (created.has(dirname(path)) || this.#isScanDue) continue
      const entries = await readdir(path, { withFileTypes: true }).catch(() => [])
      const isMissed = entries.some((entry) => entry.isDirectory())
      if (isMissed) void this.open()
    }
  }
}
