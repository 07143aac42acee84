/** The heights of rows that have been drawn. */
export interface RowHeights<Item extends object> {
  readonly byItem: WeakMap<Item, number>
  /** Counts the changes. */
  readonly version: number
  /** The first row that the last change was about. */
  readonly changedFrom: number
}

/** Where each row of a list begins. Rows above a change keep their places, so that adding one to thousands is cheap. */
export class RowPlaces<Item extends object> {
  #items: readonly Item[] = []
  #tops = new Float64Array(1)
  #version = 0

  /** The top of each row, and at the end the bottom of the last one. */
  read(
    items: readonly Item[],
    { byItem, version, changedFrom }: RowHeights<Item>,
    estimateHeight: (item: Item) => number
  ): Float64Array {
    const changed = items.findIndex((item, index) => item !== this.#items[index])
    let kept = changed === -1 ? items.length : changed
    if (version === this.#version + 1) kept = Math.min(kept, changedFrom)
    else if (version !== this.#version) kept = 0
    const tops = new Float64Array(items.length + 1)
    tops.set(this.#tops.subarray(0, kept + 1))
    for (let index = kept; index < items.length; index += 1) {
      const item = items[index]!
      tops[index + 1] = tops[index]! + (byItem.get(item) ?? estimateHeight(item))
    }
    this.#items = items
    this.#tops = tops
    this.#version = version
    return tops
  }
}

/** The row at this height, or else the nearest one. */
export function findRowAt(tops: Float64Array, y: number): number {
  let first = 0
  let last = Math.max(0, tops.length - 2)
  while (first < last) {
    const middle = Math.ceil((first + last) / 2)
    if (tops[middle]! <= y) first = middle
    else last = middle - 1
  }
  return first
}
