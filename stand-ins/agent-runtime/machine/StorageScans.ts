/*
 * Measures the home in the background and tells the storage audience when a scan begins and when
 * it ends. Whoever asks gets an id at once and can find the outcome by it in the news. Between
 * scans the last snapshot is kept, so reading stays quick and only the free disk space is looked
 * up anew.
 */
import { randomUUID } from "node:crypto"
import { statfs } from "node:fs/promises"
import type {
  AppServerStorageSnapshot,
  AppServerStorageUsage
} from "#shared/desktop/agent-runtime/storage.ts"
import type { Channel } from "../connection/Channel.ts"
import type { Journal } from "../home/Journal.ts"
import type { SessionStore } from "../store/SessionStore.ts"
import { measureStorage } from "./measureStorage.ts"

interface MeasuredRuntime {
  readonly home: string
  readonly store: SessionStore
  readonly journal: Journal
  readonly audience: (audience: "storage") => readonly Channel[]
}

/** Measures the home's disk space when somebody asks, one scan after the other. */
export class StorageScans {
  readonly #runtime: MeasuredRuntime
  #snapshot: AppServerStorageSnapshot | null = null
  #running: string | undefined
  /** Begins once the running one has ended: that one may have missed the last change. */
  #next: string | undefined
  /**
   * Counting on from the clock lets the ids of a restarted runtime go on above the earlier ones.
   */
  #eventId = Date.now()

  constructor(runtime: MeasuredRuntime) {
    this.#runtime = runtime
  }

  async read(): Promise<AppServerStorageUsage> {
    // The scan sets #running before it first waits, so the news it sends itself through read
    // doesn't start another one here.
    if (!this.#snapshot && this.#running === undefined) this.refresh(false)
    const { bavail, blocks, bsize } = await statfs(this.#runtime.home)
    return {
      status: this.#running === undefined ? "idle" : "refreshing",
      disk: { freeBytes: bavail * bsize, totalBytes: blocks * bsize },
      stale: this.#next !== undefined,
      snapshot: this.#snapshot
    }
  }

  /** Gives the scan that will tell how it stands now. */
  refresh(isChanged: boolean): string {
    if (this.#running !== undefined) {
      // While scan A runs, two changes both get the id of one follow-up scan B; a request without
      // a change gets A.
      return isChanged ? (this.#next ??= randomUUID()) : this.#running
    }
    const scanId = randomUUID()
    void this.#scan(scanId)
    return scanId
  }

  async #scan(scanId: string): Promise<void> {
    this.#running = scanId
    try {
      await this.#tell(scanId, false)
      this.#snapshot = await measureStorage(this.#runtime.home, this.#runtime.store)
    } catch (error) {
      this.#runtime.journal.note(`The disk could not be measured: ${String(error)}`)
    }
    const next = this.#next
    this.#running = undefined
    this.#next = undefined
    await this.#tell(scanId, true)
    if (next !== undefined) await this.#scan(next)
  }

  async #tell(scanId: string, complete: boolean): Promise<void> {
    const usage = await this.read()
    // One reading and one event id serve all channels, so the same news carries the same number
    // everywhere.
    const news = { eventId: ++this.#eventId, complete, scanId, ...usage }
    for (const channel of this.#runtime.audience("storage")) {
      channel.notify("storage/usage/updated", news)
    }
  }
}
