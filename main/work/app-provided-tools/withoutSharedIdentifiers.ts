import { toSafeToolIdentifier } from "#shared/records/app-provided-tools/index.ts"

/**
 * Leaves out what the model could not tell apart. What runs unasked stays where only such that needs a
 * yes is called the same: nobody gets a yes by taking another one's name.
 */
export function withoutSharedIdentifiers<Item>(
  items: readonly Item[],
  readName: (item: Item) => string,
  runsUnasked: (item: Item) => boolean
): readonly Item[] {
  const identify = (item: Item): string => toSafeToolIdentifier(readName(item))
  const sharedByAll = findShared(items.map(identify))
  const sharedUnasked = findShared(items.filter(runsUnasked).map(identify))
  return items.filter(
    (item) => !(runsUnasked(item) ? sharedUnasked : sharedByAll).has(identify(item))
  )
}

export function findShared(names: readonly string[]): ReadonlySet<string> {
  const seen = new Set<string>()
  return new Set(names.filter((name) => seen.has(name) || !seen.add(name)))
}
