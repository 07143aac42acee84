/*
 * Keeps one helper process running while there are listeners, and hands them each report that it
 * prints. A line is checked against a schema and kept as the current report before the listeners
 * get it. When the helper ends by itself, that report is dropped and a new start is scheduled,
 * until too many have failed in a row. Output and exit of a child count only while it is the one
 * held here, so an old process can't disturb its successor.
 */
import type { ChildProcess } from "node:child_process"
import { z } from "zod"
import {
  MICROPHONES_UNSUPPORTED,
  type MicApp,
  type MicrophoneReport
} from "#shared/desktop/recording/audioHelper.ts"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import type { Command } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { readLines } from "../readLines.ts"
import { startHelper } from "../sources/AudioHelper.ts"
import { stopChildProcess } from "../sources/stopChildProcess.ts"

const MIC_DETECTOR = {
  RETRY_BASE_DELAY_MS: 1000,
  RETRY_MAX_DELAY_MS: 60_000,
  RETRY_MAX_ATTEMPTS: 8,
  /** One that ran for so long was fine. */
  RETRY_STABLE_RESET_MS: 60_000
} as const
const STOP_TIMEOUT_MS = 1000

const report = z.object({
  apps: z.array(
    z.object({
      identifier: z.string().exactOptional(),
      name: z.string().exactOptional(),
      path: z.string().exactOptional(),
      inputDevices: z.array(z.string()).exactOptional()
    })
  ),
  microphones: z.array(z.string())
})

const log = getLogger("recording")

type Listener = (report: MicrophoneReport) => void

/** Which microphones there are, and which other programs listen to them. Looks for as long as somebody follows. */
export class MicMonitor {
  /** Null where nobody can tell. */
  #command: Command | null
  readonly #onUnsupported: () => void
  readonly #listeners = new Set<Listener>()
  #current: MicrophoneReport | null = null
  #child: ChildProcess | null = null
  #startedAt = 0
  #attempts = 0
  #retry: NodeJS.Timeout | undefined

  /** `onUnsupported` is called at most once: the system is what it is until the next start. */
  constructor(command: Command | null, onUnsupported = (): void => {}) {
    this.#command = command
    this.#onUnsupported = onUnsupported
  }

  /** Null while nobody knows. */
  get current(): MicrophoneReport | null {
    return this.#current
  }

  /** The programs that listen to a microphone now. */
  get currentMicApps(): readonly MicApp[] {
    return this.#current?.apps ?? []
  }

  /** Tells what holds now as soon as that is known, then each change. Returns how to end it. */
  follow(listener: Listener): () => void {
    // A new function for each call. The set would otherwise merge a listener that follows twice,
    // and ending one would end both.
    const own: Listener = (news) => listener(news)
    this.#listeners.add(own)
    if (this.#current) listener(this.#current)
    // Later followers share the running helper or the pending retry. After the retries are used up
    // neither exists, so a new follower causes one more start, with the count still at its limit.
    if (!this.#child && !this.#retry) this.#start()
    return () => {
      this.#listeners.delete(own)
      if (this.#listeners.size === 0) this.#stop()
    }
  }

  #start(): void {
    if (!this.#command) return
    const child = startHelper(this.#command, "microphones")
    this.#child = child
    this.#startedAt = Date.now()
    const read = readLines((line) => this.#read(line))
    child.stdout.setEncoding("utf8").on("data", (piece: string) => {
      if (this.#child === child) read(piece)
    })
    // Nobody reads stderr here, but a full pipe could bring the helper to a halt.
    child.stderr.resume()
    child.on("error", (error) => {
      log.warn("The microphone monitor could not be run", { error })
      // Both "error" and "close" may come for one child. The first clears the field, so the second
      // does nothing.
      this.#handleMonitorExit(child)
    })
    child.on("close", () => this.#handleMonitorExit(child))
  }

  #stop(): void {
    const child = this.#child
    clearTimeout(this.#retry)
    this.#retry = undefined
    // Cleared before the child is stopped, so that its exit isn't taken for a failure and retried.
    this.#child = null
    this.#current = null
    this.#attempts = 0
    if (child) void stopChildProcess(child, { timeoutMs: STOP_TIMEOUT_MS })
  }

  #read(line: string): void {
    if (line === MICROPHONES_UNSUPPORTED) {
      this.#handleUnsupported()
      return
    }
    try {
      // A line that doesn't parse throws before the assignment, so the last good report stays.
      this.#current = report.parse(JSON.parse(line))
    } catch (error) {
      log.warn("The microphone monitor said something else", { error })
      return
    }
    for (const listener of this.#listeners) listener(this.#current)
  }

  #handleUnsupported(): void {
    // Without a command, later followers start nothing, which is also why the callback isn't
    // called again.
    this.#command = null
    this.#stop()
    this.#onUnsupported()
  }

  #handleMonitorExit(child: ChildProcess): void {
    if (this.#child !== child) return
    this.#child = null
    this.#current = null
    // After three failed tries, a run of 61 seconds sets the count to 0, and the next delay is
    // that of a first retry. A run of 59 seconds leaves it at 3, and the delay is that of a
    // fourth.
    if (Date.now() - this.#startedAt >= MIC_DETECTOR.RETRY_STABLE_RESET_MS) this.#attempts = 0
    this.#scheduleRetry()
  }

  #scheduleRetry(): void {
    const { RETRY_BASE_DELAY_MS, RETRY_MAX_ATTEMPTS, RETRY_MAX_DELAY_MS } = MIC_DETECTOR
    if (this.#attempts >= RETRY_MAX_ATTEMPTS) {
      log.error("Max retry attempts reached, giving up")
      return
    }
    this.#attempts += 1
    const delayMs = computeBackoffDelay(this.#attempts, {
      baseMs: RETRY_BASE_DELAY_MS,
      capMs: RETRY_MAX_DELAY_MS,
      jitter: "none"
    })
    log.debug(`Scheduling retry ${this.#attempts}/${RETRY_MAX_ATTEMPTS} in ${delayMs}ms`)
    this.#retry = setTimeout(() => {
      // follow() takes a set timer for a pending start, so it must be unset once it has fired.
      this.#retry = undefined
      this.#start()
    }, delayMs)
  }
}
