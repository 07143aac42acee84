import { computeBackoffDelay, isRetryableError } from "#shared/helpers/retry/index.ts"

/** What the loop asks of a draft. */
export interface SaveSteps {
  /** Whether something waits that may be sent. */
  readonly hasUnsaved: () => boolean
  /** Sends what there is. Tells whether the service has it. */
  readonly save: () => Promise<boolean>
  /** Nothing waits any more. */
  readonly finish: () => void
}

/** Whoever types on and on is saved now and then all the same. */
const LONGEST_WAIT_MS = 5000

/**
 * How a draft saves by itself: a moment after its last change, one save at a time, and after a failure again and
 * again, less and less often.
 */
export class SaveLoop {
  readonly #steps: SaveSteps
  #saving: Promise<boolean> | null = null
  #timer: ReturnType<typeof setTimeout> | undefined
  #changedSince: number | null = null
  #failures = 0
  #isHeld = false

  constructor(steps: SaveSteps) {
    this.#steps = steps
  }

  get isSaving(): boolean {
    return this.#saving !== null
  }

  get isHeld(): boolean {
    return this.#isHeld
  }

  /** Saves now. Tells whether nothing waits any more. */
  readonly flush = async (): Promise<boolean> => {
    this.cancel()
    // Without one the request goes out at once: the page may be about to close.
    if (this.#saving) await this.#saving
    while (this.#steps.hasUnsaved()) {
      if (this.#isHeld || !(await this.#save())) return false
      this.#failures = 0
    }
    this.#steps.finish()
    return true
  }

  /** After a change, once no other has come for so long. */
  saveSoon(quietMs: number, longestWaitMs = LONGEST_WAIT_MS): void {
    const now = Date.now()
    this.#changedSince ??= now
    this.#saveIn(Math.min(quietMs, Math.max(0, this.#changedSince + longestWaitMs - now)))
  }

  /** After a failure, unless the service has refused what was sent. */
  tryAgain(error: unknown): void {
    if (!isRetryableError(error)) return
    this.#saveIn(computeBackoffDelay(++this.#failures, { baseMs: 2000, jitter: "equal" }))
  }

  /** Until the next change. */
  cancel(): void {
    clearTimeout(this.#timer)
    this.#changedSince = null
  }

  /** While it is held nothing is sent. */
  hold(isHeld: boolean): void {
    this.#isHeld = isHeld
    if (isHeld) this.cancel()
  }

  #save(): Promise<boolean> {
    this.#saving ??= this.#steps.save().finally(() => {
      this.#saving = null
    })
    return this.#saving
  }

  #saveIn(delayMs: number): void {
    clearTimeout(this.#timer)
    if (!this.#isHeld) this.#timer = setTimeout(() => void this.flush(), delayMs)
  }
}
