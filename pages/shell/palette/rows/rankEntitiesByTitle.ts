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
  return items
    .map((item) => {
      const { title, keywords } = titleOf(item)
      return { item, score: scoreSivoCommand(title, wanted, keywords) }
    })
    .filter(({ score }) => score > 0)
    .toSorted((left, right) => right.score - left.score)
    .map(({ item }) => item)
}
