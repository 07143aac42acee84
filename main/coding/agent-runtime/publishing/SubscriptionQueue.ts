/**
 * What one subscriber reads. Of the values that they have not taken yet only one waits: `mergePending`
 * says what becomes of it when a newer one comes.
 */
export class SubscriptionQueue<Value> implements AsyncIterableIterator<Value, undefined> {
  readonly #onClose: () => void
  readonly #mergePending: (waiting: Value, next: Value) => Value
  /**
   * Wrapped in a record, so that a value which is itself null still counts as waiting.
   */
  #waiting: { readonly value: Value } | null
  /** Of a subscriber who waits for the next value. */
  #reader: PromiseWithResolvers<IteratorResult<Value, undefined>> | null = null
  /**
   * With a `failure` key the failure is still to be told; an empty record means that all is over.
   */
  #end: { readonly failure?: unknown } | null = null

  constructor(
    initial: Value,
    onClose: () => void,
    mergePending: (waiting: Value, next: Value) => Value
  ) {
    this.#waiting = { value: initial }
    this.#onClose = onClose
    this.#mergePending = mergePending
  }

  publish(value: Value): void {
    if (this.#end) return
    const waiting = this.#waiting
    // A reader exists only when nothing waits, so the value goes straight to them and is not
    // merged.
    if (this.#reader) {
      this.#reader.resolve({ done: false, value })
      this.#reader = null
    } else {
      this.#waiting = { value: waiting ? this.#mergePending(waiting.value, value) : value }
    }
  }

  next(): Promise<IteratorResult<Value, undefined>> {
    if (this.#end && "failure" in this.#end) {
      const { failure } = this.#end
      // The failure is told once, and later calls get the plain end.
      this.#end = {}
      return Promise.reject(failure)
    }
    if (this.#end) return Promise.resolve(finished)
    if (this.#waiting) {
      const { value } = this.#waiting
      this.#waiting = null
      return Promise.resolve({ done: false, value })
    }
    // Calls made while one is already waiting share its promise, and so get the same value.
    this.#reader ??= Promise.withResolvers()
    return this.#reader.promise
  }

  /** The subscriber has had enough. */
  return(): Promise<IteratorResult<Value, undefined>> {
    this.close()
    return Promise.resolve(finished)
  }

  [Symbol.asyncIterator](): this {
    return this
  }

  close(): void {
    if (!this.#finish({})) return
    this.#reader?.resolve(finished)
    this.#reader = null
  }

  fail(failure: unknown): void {
    // A waiting reader hears the failure at once, so it is kept only when nobody waits.
    if (!this.#finish(this.#reader ? {} : { failure })) return
    this.#reader?.reject(failure)
    this.#reader = null
  }

  #finish(end: { readonly failure?: unknown }): boolean {
    if (this.#end) return false
    // Set before `#onClose` runs, so that a close from in there finds the end and does nothing.
    this.#end = end
    this.#waiting = null
    this.#onClose()
    return true
  }
}

const finished = { done: true, value: undefined } as const
