import { waitAtMost } from "../../../base/waits/index.ts"

/** A generator that waits for its next event can't be stopped before that comes. */
const STOP_WAIT_MS = 1000

interface Arrival<Value> {
  readonly iterator: AsyncIterator<Value>
  readonly result: IteratorResult<Value>
}

/** The values of all streams as they come. One that fails ends the others. */
export async function* mergeAsyncIterables<Value>(
  ...iterables: readonly AsyncIterable<Value>[]
): AsyncGenerator<Value, void> {
  const iterators = iterables.map((iterable) => iterable[Symbol.asyncIterator]())
  const ask = async (iterator: AsyncIterator<Value>): Promise<Arrival<Value>> => ({
    iterator,
    result: await iterator.next()
  })
  const asked = new Map(iterators.map((iterator) => [iterator, ask(iterator)]))
  try {
    while (asked.size > 0) {
      const { iterator, result } = await Promise.race(asked.values())
      if (result.done) {
        asked.delete(iterator)
        continue
      }
      asked.set(iterator, ask(iterator))
      yield result.value
    }
  } finally {
    for (const pending of asked.values()) pending.catch(() => {})
    const stops = iterators.map(async (iterator) => iterator.return?.())
    await waitAtMost(STOP_WAIT_MS, Promise.allSettled(stops))
  }
}

/** Tells the producer at once when its reader has gone: it may wait for an event that never comes. */
export function endingStreamOnReturn<Value>(
  events: AsyncIterable<Value>,
  endStream: AbortController,
  signal: AbortSignal = endStream.signal
): AsyncIterableIterator<Value, undefined> {
  const iterator = events[Symbol.asyncIterator]()
  const end = { done: true, value: undefined } as const
  return {
    async next() {
      try {
        const result = await iterator.next()
        return result.done ? end : result
      } catch (error) {
        if (signal.aborted) return end
        throw error
      }
    },
    async return() {
      endStream.abort()
      await waitAtMost(STOP_WAIT_MS, Promise.resolve(iterator.return?.()))
      return end
    },
    [Symbol.asyncIterator]() {
      return this
    }
  }
}
