/**
 * Finds the first entry with a key. A list is indexed once, so it must not change afterwards: asking a list
 * of thousands for each of thousands of parts would take minutes.
 */
export function createFinder<Item extends object>(
  keyOf: (item: Item) => string
): (list: readonly Item[], key: string) => Item | undefined {
  const indexes = new WeakMap<readonly Item[], ReadonlyMap<string, Item>>()
  return (list, key) => {
    let index = indexes.get(list)
    if (!index) {
      const byKey = new Map<string, Item>()
      for (const item of list) if (!byKey.has(keyOf(item))) byKey.set(keyOf(item), item)
      indexes.set(list, (index = byKey))
    }
    return index.get(key)
  }
}
