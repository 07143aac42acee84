export interface SeenList<Item> {
  /** As it was drawn last. */
  readonly seen: readonly Item[]
  /** As it is now. */
  readonly items: readonly Item[]
  readonly keyOf: (item: Item) => string
  /** The user waits for it, so that it may push others away. */
  readonly isAwaited: (item: Item) => boolean
}

/**
 * The list in the order in which somebody sees it, with each item as it is now. What is new waits if it would
 * push a seen one away; where one has gone it takes the free place, as a session does that has got its final
 * id. The very same list when nothing has changed.
 */
export function keepSeenOrder<Item>({
  seen,
  items,
  keyOf,
  isAwaited
}: SeenList<Item>): readonly Item[] {
  const fresh = new Map(items.map((item) => [keyOf(item), item]))
  const kept = seen.flatMap((item) => fresh.get(keyOf(item)) ?? [])
  if (kept.length === 0) return items
  const keptKeys = new Set(kept.map(keyOf))

  // How many places are free before a seen item, by its key.
  const free = new Map<string | null, number>()
  let follower: string | null = null
  for (const key of seen.map(keyOf).toReversed()) {
    if (keptKeys.has(key)) follower = key
    else free.set(follower, (free.get(follower) ?? 0) + 1)
  }
  const takePlace = (before: string | null): boolean => {
    const count = free.get(before) ?? 0
    free.set(before, count - 1)
    return count > 0
  }

  // By the key of the seen item that they belong before; null for those at the end.
  const added = new Map<string | null, Item[]>()
  let next: string | null = null
  for (const item of items.toReversed()) {
    const key = keyOf(item)
    if (keptKeys.has(key)) next = key
    else if (next === null || isAwaited(item) || takePlace(next)) {
      const others = added.get(next)
      if (others) others.unshift(item)
      else added.set(next, [item])
    }
  }
  const shown: Item[] = []
  for (const item of kept) shown.push(...(added.get(keyOf(item)) ?? []), item)
  shown.push(...(added.get(null) ?? []))
  const isSame = shown.length === seen.length && shown.every((item, i) => item === seen[i])
  return isSame ? seen : shown
}
