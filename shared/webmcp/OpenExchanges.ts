import type { RunErrorName } from "./runErrors.ts"

/** A request between this window and another one that is not answered yet. */
export interface Exchange {
  readonly peer: Window
  readonly end: (name: RunErrorName) => void
}

const watchIntervalMs = 100

/** Ends requests whose other side has left the page. No event tells of a removed frame. */
export class OpenExchanges {
  readonly #window: Window
  readonly #open = new Set<Exchange>()
  #watch: ReturnType<typeof setInterval> | undefined

  constructor(window: Window) {
    this.#window = window
  }

  add(exchange: Exchange): void {
    this.#open.add(exchange)
    this.#watch ??= setInterval(this.#endThoseOfGoneFrames, watchIntervalMs)
  }

  delete(exchange: Exchange): void {
    this.#open.delete(exchange)
    if (this.#open.size > 0) return
    clearInterval(this.#watch)
    this.#watch = undefined
  }

  endAll(): void {
    for (const { end } of this.#open) end("OperationError")
  }

  readonly #endThoseOfGoneFrames = () => {
    for (const { peer, end } of this.#open) {
      if (peer.top !== this.#window.top) end("AbortError")
    }
  }
}
