/** A disk answers so many questions at once in little more time than one. */
const BATCH_SIZE = 32

/** For a look at many entries: all of a batch at once, and then the next one. */
export function* inBatches<Item>(items: readonly Item[]): Generator<readonly Item[]> {
  for (let start = 0; start < items.length; start += BATCH_SIZE) {
    yield items.slice(start, start + BATCH_SIZE)
  }
}
