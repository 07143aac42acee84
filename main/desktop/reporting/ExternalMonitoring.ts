import { existsSync } from "node:fs"
import { mkdir, rm, writeFile } from "node:fs/promises"
import { dirname } from "node:path"
import { getLogger } from "../../base/telemetry/index.ts"
import { waitAtMost } from "../../base/waits/index.ts"
import { listDumps } from "./crashes/crashDumps.ts"
import { createExternalMonitoringGate } from "./createExternalMonitoringGate.ts"
import type { Reporter } from "./initSentry.ts"
import { Outbox, type OutboxOptions } from "./outbox/Outbox.ts"

export interface MonitoringFiles {
  /** Where envelopes wait. */
  readonly queue: string
  /** Is there after a no, until a yes. */
  readonly optedOutMarker: string
  readonly crashDumps: string
}

const CLOSE_TIMEOUT_MS = 2000
const QUIT_LIMIT_MS = 300

const logger = getLogger("Core")

/** Keeps, sends and forgets reports as the organization wants it. */
export class ExternalMonitoring {
  readonly gate = createExternalMonitoringGate()
  readonly #files: MonitoringFiles
  /** The last answer, in an earlier run, was no: nothing is stored before there is another one. */
  #hasOptedOut: boolean
  #reporter: Reporter | null = null
  #outbox: Outbox | null = null
  /** Somebody else has come before there was an outbox. */
  #isForAnotherAccount = false

  constructor(files: MonitoringFiles) {
    this.#files = files
    this.#hasOptedOut = existsSync(files.optedOutMarker)
  }

  /** Envelopes go their way from now on. */
  openOutbox(options: Pick<OutboxOptions, "url" | "fetch">): Outbox {
    const { canSend, canStore } = this.gate
    const gate = { canSend, canStore: () => canStore() && (canSend() || !this.#hasOptedOut) }
    this.#outbox = new Outbox({ ...options, folder: this.#files.queue, gate })
    if (this.#isForAnotherAccount) this.#outbox.forgetWaiting()
    this.#outbox.send()
    return this.#outbox
  }

  /** Closes it when the answer is no. */
  useReporter(reporter: Reporter): void {
    this.#reporter = reporter
  }

  /** What still waits for an answer belongs to the account before. */
  readonly changeAccount = (): void => {
    void this.#reporter?.flush()
    if (this.#outbox) this.#outbox.forgetWaiting()
    else this.#isForAnotherAccount = true
  }

  /** Null means that nobody has decided yet. Whatever it starts, it waits for nothing. */
  readonly applyExternalMonitoringPolicy = (enabled: boolean | null): void => {
    if (this.gate.policy() === "disabled") return
    if (enabled === null) {
      this.gate.reset()
      return
    }
    this.gate.resolve(enabled)
    if (enabled) {
      this.#hasOptedOut = false
      void rm(this.#files.optedOutMarker, { force: true }).catch(() => {})
      this.#outbox?.allow()
      void this.#reporter?.flush()
    } else {
      void this.#reporter?.close(CLOSE_TIMEOUT_MS)
      void this.discardStoredReports()
      void this.#writeOptedOutMarker()
    }
  }

  /** True when nothing is left of them. */
  readonly discardStoredReports = async (): Promise<boolean> => {
    await this.#outbox?.close()
    const stored = [this.#files.queue, ...(await listDumps(this.#files.crashDumps))]
    const deletions = await Promise.allSettled(
      stored.map((path) => rm(path, { recursive: true, force: true }))
    )
    const failures = deletions.filter(({ status }) => status === "rejected").length
    if (failures > 0) logger.warn("Deleting stored reports failed", { failures })
    return failures === 0
  }

  /** Lets what is being written to the disk arrive there, if that is soon: nobody waits for a report to quit. */
  readonly close = async (): Promise<void> => {
    if (this.#outbox) await waitAtMost(QUIT_LIMIT_MS, this.#outbox.close())
  }

  async #writeOptedOutMarker(): Promise<void> {
    const { optedOutMarker } = this.#files
    try {
      await mkdir(dirname(optedOutMarker), { recursive: true, mode: 0o700 })
      await writeFile(optedOutMarker, "")
    } catch (error) {
      logger.warn("The next start won't know that reports are unwanted", { error })
    }
  }
}
