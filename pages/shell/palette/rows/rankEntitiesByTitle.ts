import { scoreSivoCommand } from "../../../base/design-system/index.ts"

export interface EntityTitle {
  readonly title: string
  readonly keywords?: readonly string[]
}

export interface RankedEntities<Item> {
  /** The best first. */
  readonly items: readonly Item[]
  /** None of them holds the words themselves, only their letters. */
  readonly isScattered: boolean
}

/** What a search finds among the items. Scattered letters count only where nothing holds the words. */
export function rankEntitiesByTitle<Item>(
  items: readonly Item[],
  search: string,
  titleOf: (item: Item) => EntityTitle
): RankedEntities<Item> {
  const wanted = search.trim()
  if (!wanted) return { items: [], isScattered: false }
  const holding: { readonly item: Item; readonly score: number }[] = []
  const scattered: typeof holding = []
  // A loop leaves nothing behind of the thousands that don't match.
  for (const item of items) {
    const { title, keywords = [] } = titleOf(item)
    const score = scoreSivoCommand(title, wanted, keywords)
    if (score === 0) continue
    const found = holdsWords([title, ...keywords].join(" "), wanted) ? holding : scattered
    found.push({ item, score })
  }
  const isScattered = holding.length === 0 && scattered.length > 0
  const found = isScattered ? scattered : holding
  return {
    items: found.toSorted((left, right) => right.score - left.score).map(({ item }) => item),
    isScattered
  }
}

export function holdsWords(text: string, search: string): boolean {
  const given = text.toLowerCase()
  const words = search.toLowerCase().split(/\s+/)
  return words.every((word) => given.includes(word))
}
