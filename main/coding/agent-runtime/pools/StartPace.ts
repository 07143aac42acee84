/** Who has lived for so long was well. */
const WELL_MS = 60_000
/** An end or two happen, and nobody shall wait for what comes back. */
const FREE_ENDS = 2
const FIRST_PAUSE_MS = 2000
const PAUSE_GROWTH = 3
const LONGEST_PAUSE_MS = 30_000

/** Keeps a program that ends again and again by itself from being started without end. */
export class StartPace {
  #ends = 0
  #pause: PromiseWithResolvers<void> | null = null
  #timer: NodeJS.Timeout | undefined

  noteEnd(livedMs: number): void {
    this.#ends = livedMs < WELL_MS ? this.#ends + 1 : 1
    const pauses = this.#ends - FREE_ENDS
    if (pauses <= 0) return
    this.#pause ??= Promise.withResolvers()
    const pauseMs = Math.min(FIRST_PAUSE_MS * PAUSE_GROWTH ** (pauses - 1), LONGEST_PAUSE_MS)
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => this.#goOn(), pauseMs).unref()
  }

  /** Settles when the next one may start. */
  async whenReady(): Promise<void> {
    await this.#pause?.promise
  }

  /** Somebody wants it now. */
  hurry(): void {
    this.#ends = 0
    this.#goOn()
  }

  #goOn(): void {
    clearTimeout(this.#timer)
    this.#pause?.resolve()
    this.#pause = null
  }
}
