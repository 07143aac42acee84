/** Saves what somebody types once the typing rests, or as soon as it must. */
export class DelayedSave<Value> {
  readonly #save: (value: Value) => void
  readonly #delayMs: number
  #waiting: { readonly value: Value; readonly timer: number } | null = null

  constructor(save: (value: Value) => void, delayMs: number) {
    this.#save = save
    this.#delayMs = delayMs
  }

  later(value: Value): void {
    if (this.#waiting) clearTimeout(this.#waiting.timer)
    this.#waiting = { value, timer: window.setTimeout(this.now, this.#delayMs) }
  }

  /** Does nothing when all is saved. */
  now = (): void => {
    if (!this.#waiting) return
    const { value, timer } = this.#waiting
    clearTimeout(timer)
    this.#waiting = null
    this.#save(value)
  }
}
