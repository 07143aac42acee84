/** Runs tasks of one key one after another, in the order of the calls. Keys don't wait for each other. */
export class KeyedQueue<Key> {
  /** By key, the end of its last task. It never fails. */
  readonly #tails = new Map<Key, Promise<void>>()

  async run<Result>(key: Key, task: () => Promise<Result> | Result): Promise<Result> {
    const before = this.#tails.get(key)
    const { promise: tail, resolve: end } = Promise.withResolvers<void>()
    this.#tails.set(key, tail)
    await before
    try {
      return await task()
    } finally {
      if (this.#tails.get(key) === tail) this.#tails.delete(key)
      end()
    }
  }

  /** What comes from now on does not wait for what was there. */
  clear(): void {
    this.#tails.clear()
  }
}
