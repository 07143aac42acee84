import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"

/** The helper gives a sign every second, also when there is nothing to hear. */
const STALLED_MS = 5000
const QUIET_MS = 3 * 60_000
export const MIC_MISSING_MS = 3000
/** After so many restarts in a row somebody else has to decide. */
const MAX_RESTARTS = 4
/** A helper that ran for so long was fine. */
const STABLE_MS = 60_000
/** When this process stood still for so long, it heard nothing of what was said to it. */
const HELD_UP_MS = 2000

export interface Interruption {
  readonly reason: "capture_failed" | "stalled" | "gone_quiet"
  /** The helper is started again by itself. */
  readonly recovering: boolean
}

export interface HelperControl {
  readonly stop: () => Promise<void>
  readonly start: () => Promise<void>
}

interface Options {
  readonly now: () => number
  readonly onInterrupted: (interruption: Interruption) => void
  /** Again and again while no sound comes from the microphone. The first time with 1. */
  readonly onMicMissing: (attempt: number) => void
  readonly onMicBack: () => void
  /** Whether somebody else goes on trying when this doesn't. */
  readonly canGiveUp: () => boolean
}

/** Notices when no sound comes any more, and has the helper start again. */
export class CaptureWatchdog {
  readonly #options: Options
  #control: HelperControl | null = null
  #isRunning = false
  #aliveAt = 0
  #startedAt = 0
  #restarts = 0
  #restartAt: number | null = null
  #micHeardAt = 0
  #micMissingAttempts = 0
  #systemHeardAt: number | null = null
  #tickedAt = 0

  constructor(options: Options) {
    this.#options = options
  }

  /** Without `control` there is no helper, and only the sides are watched. */
  start(control: HelperControl | null): void {
    const now = this.#options.now()
    this.#control = control
    if (!this.#isRunning) {
      this.#micHeardAt = now
      this.#micMissingAttempts = 0
      this.#systemHeardAt = null
    }
    this.#isRunning = true
    this.#tickedAt = this.#aliveAt = now
    this.#startedAt = now
    this.#restarts = 0
    this.#restartAt = null
  }

  stop(): void {
    this.#isRunning = false
    this.#control = null
    this.#restartAt = null
  }

  recordMicChunk(): void {
    this.#micHeardAt = this.#aliveAt = this.#options.now()
    if (this.#micMissingAttempts === 0) return
    this.#micMissingAttempts = 0
    this.#options.onMicBack()
  }

  recordSystemChunk(isAudible: boolean): void {
    this.#aliveAt = this.#options.now()
    if (isAudible) this.#systemHeardAt = this.#aliveAt
  }

  noteAlive(): void {
    this.#aliveAt = this.#options.now()
  }

  tick(): void {
    if (!this.#isRunning) return
    const now = this.#options.now()
    const elapsedMs = now - this.#tickedAt
    this.#tickedAt = now
    if (elapsedMs >= HELD_UP_MS) {
      this.#micHeardAt += elapsedMs
      this.#aliveAt += elapsedMs
      return
    }
    if (now - this.#micHeardAt >= (this.#micMissingAttempts + 1) * MIC_MISSING_MS) {
      this.#micMissingAttempts += 1
      this.#options.onMicMissing(this.#micMissingAttempts)
    }
    if (this.#systemHeardAt !== null && now - this.#systemHeardAt >= QUIET_MS) {
      this.#systemHeardAt = null
      this.#options.onInterrupted({ reason: "gone_quiet", recovering: false })
    }
    if (!this.#control) return
    if (this.#restartAt !== null) {
      if (now >= this.#restartAt) void this.#restart()
    } else if (now - this.#aliveAt >= STALLED_MS) {
      this.#interrupt("stalled")
    }
  }

  reportCaptureFailed(): void {
    if (this.#isRunning && this.#restartAt === null) this.#interrupt("capture_failed")
  }

  #interrupt(reason: "capture_failed" | "stalled"): void {
    const now = this.#options.now()
    if (now - this.#startedAt >= STABLE_MS) this.#restarts = 0
    const recovering =
      this.#control !== null && (this.#restarts < MAX_RESTARTS || !this.#options.canGiveUp())
    if (recovering) {
      const delayMs = computeBackoffDelay(this.#restarts, {
        baseMs: 250,
        capMs: 8000,
        jitter: "none"
      })
      this.#restarts += 1
      this.#restartAt = now + delayMs
    } else {
      this.#control = null
    }
    this.#options.onInterrupted({ reason, recovering })
  }

  async #restart(): Promise<void> {
    const control = this.#control
    if (!control) return
    // No second one begins meanwhile.
    this.#restartAt = Infinity
    let isBack = false
    try {
      await control.stop()
      await control.start()
      isBack = true
    } catch {
      // The next attempt comes later.
    }
    if (this.#control !== control || this.#restartAt !== Infinity) return
    this.#restartAt = null
    this.#aliveAt = this.#startedAt = this.#options.now()
    if (!isBack) this.#interrupt("capture_failed")
  }
}
