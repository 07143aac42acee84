import { scoreSivoCommand } from "../../../base/design-system/index.ts"

export interface EntityTitle {
  readonly title: string
  readonly keywords?: readonly string[]
}

/** What a search finds among the items, the best first. */
export function rankEntitiesByTitle<Item>(
  items: readonly Item[],
  search: string,
  titleOf: (item: Item) => EntityTitle
): readonly Item[] {
  const wanted = search.trim()
  if (!wanted) return []
  const found: { readonly item: Item; readonly score: number }[] = []
  // A loop leaves nothing behind of the thousands that don't match.
  for (const item of items) {
    const { title, keywords } = titleOf(item)
    const score = scoreSivoCommand(title, wanted, keywords)
    if (score > 0) found.push({ item, score })
  }
  return found.toSorted((left, right) => right.score - left.score).map(({ item }) => item)
}
