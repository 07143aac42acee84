/** Events on their way to one reader. An async generator would not do: it ends only with its next event. */
export class SubscriberQueue<Event> implements AsyncIterator<Event, undefined> {
  readonly #onClose: () => void
  #events: Event[] = []
  /** Of a reader who waits for the next event. */
  #deliver: ((result: IteratorResult<Event, undefined>) => void) | null = null
  #isClosed = false

  constructor(onClose: () => void) {
    this.#onClose = onClose
  }

  publish(event: Event): void {
    if (this.#isClosed) return
    if (this.#deliver) this.#deliver({ done: false, value: event })
    else this.#events.push(event)
    this.#deliver = null
  }

  next(): Promise<IteratorResult<Event, undefined>> {
    if (this.#isClosed) return Promise.resolve(end)
    const [event] = this.#events
    if (this.#events.length === 0) return new Promise((resolve) => (this.#deliver = resolve))
    this.#events.shift()
    return Promise.resolve({ done: false, value: event as Event })
  }

  /** The reader has had enough. */
  return(): Promise<IteratorResult<Event, undefined>> {
    this.close()
    return Promise.resolve(end)
  }

  close(): void {
    if (this.#isClosed) return
    this.#isClosed = true
    this.#events = []
    this.#deliver?.(end)
    this.#onClose()
  }
}

const end = { done: true, value: undefined } as const
