interface Index<Item> {
  asked: number
  byKey?: ReadonlyMap<string, Item>
}

/** An editor makes new lists with every change, and asks most of them a few times: an index costs more. */
const ASKED_WITHOUT_INDEX = 10

/**
 * Finds the first entry with a key. A list that is asked more often is indexed, so it must not change
 * afterwards: asking a list of thousands for each of thousands of parts would take minutes.
 */
export function createFinder<Item extends object>(
  keyOf: (item: Item) => string
): (list: readonly Item[], key: string) => Item | undefined {
  const indexes = new WeakMap<readonly Item[], Index<Item>>()
  return (list, key) => {
    let index = indexes.get(list)
    if (!index) indexes.set(list, (index = { asked: 0 }))
    if (index.asked++ < ASKED_WITHOUT_INDEX) return list.find((item) => keyOf(item) === key)
    index.byKey ??= indexByKey(list, keyOf)
    return index.byKey.get(key)
  }
}

function indexByKey<Item>(
  list: readonly Item[],
  keyOf: (item: Item) => string
): ReadonlyMap<string, Item> {
  const byKey = new Map<string, Item>()
  for (const item of list) {
    const key = keyOf(item)
    if (!byKey.has(key)) byKey.set(key, item)
  }
  return byKey
}
