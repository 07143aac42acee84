/** Runs a task that many may ask for: never twice at once, and once more for all who asked meanwhile. */
export class CoalescedRun {
  readonly #task: () => Promise<void>
  readonly #onError: (error: unknown) => void
  /** Somebody has asked since the last run began. */
  #again = false
  #done: Promise<void> | null = null
  #isStopped = false

  constructor(task: () => Promise<void>, onError: (error: unknown) => void) {
    this.#task = task
    this.#onError = onError
  }

  /** Resolves when nothing is left to run, what was asked for here included. */
  run(): Promise<void> {
    if (this.#isStopped) return Promise.resolve()
    this.#again = true
    this.#done ??= this.#runAll()
    return this.#done
  }

  running(): Promise<void> | null {
    return this.#done
  }

  /** What is under way goes on to its end. */
  stop(): void {
    this.#isStopped = true
  }

  async #runAll(): Promise<void> {
    try {
      while (this.#again && !this.#isStopped) {
        this.#again = false
        await this.#task().catch(this.#onError)
      }
    } finally {
      this.#done = null
    }
  }
}
