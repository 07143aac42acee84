type Listener<Args extends readonly unknown[]> = (...args: Args) => void

/** Those who want to hear of something. One that throws keeps nothing from the others, nor stops who tells them. */
export class Listeners<Args extends readonly unknown[] = []> {
  /** Who subscribes twice is told twice, until each has ended. */
  readonly #entries = new Set<{ readonly listener: Listener<Args> }>()
  readonly #report: (error: unknown) => void

  /** `report` hears what a listener has thrown. Without one it is a fault like any that nobody catches. */
  constructor(report: (error: unknown) => void = throwLater) {
    this.#report = report
  }

  get size(): number {
    return this.#entries.size
  }

  /** Gives the function that ends it. */
  readonly subscribe = (listener: Listener<Args>): (() => void) => {
    const entry = { listener }
    this.#entries.add(entry)
    return () => void this.#entries.delete(entry)
  }

  /** Nobody who has subscribed so far hears of anything more. */
  clear(): void {
    this.#entries.clear()
  }

  tell(...args: Args): void {
    for (const { listener } of this.#entries) {
      try {
        listener(...args)
      } catch (error) {
        this.#report(error)
      }
    }
  }
}

function throwLater(error: unknown): void {
  queueMicrotask(() => {
    throw error
  })
}
