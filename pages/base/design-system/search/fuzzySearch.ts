export interface FuzzyOptions {
  readonly caseSensitive?: boolean
}

/** For each letter of a text that is exactly the query. */
const EXACT_MATCH_SCORE = 10

/**
 * How well a text answers a query whose letters it holds in that order: one point for each, two more
 * where it directly follows the one before. Null when a letter is missing.
 */
export function fuzzyMatch(
  query: string,
  text: string,
  { caseSensitive = false }: FuzzyOptions = {}
): number | null {
  const wanted = caseSensitive ? query : query.toLowerCase()
  const given = caseSensitive ? text : text.toLowerCase()
  if (wanted === given) return given.length * EXACT_MATCH_SCORE
  let score = 0
  let last = -2
  for (let index = 0; index < wanted.length; index++) {
    const place = given.indexOf(wanted.charAt(index), Math.max(last + 1, 0))
    if (place === -1) return null
    score += place === last + 1 ? 3 : 1
    last = place
  }
  return score
}

/** The items that answer a query, the best first. `key` names the text of items that are records. */
export function fuzzySearch<Item>(
  items: readonly Item[],
  query: string | undefined,
  options?: FuzzyOptions
): readonly Item[]
export function fuzzySearch<Item>(
  items: readonly Item[],
  key: keyof Item & string,
  query: string,
  options?: FuzzyOptions
): readonly Item[]
export function fuzzySearch(
  items: readonly unknown[],
  first: string | undefined,
  second: string | FuzzyOptions = {},
  third: FuzzyOptions = {}
): readonly unknown[] {
  const [key, query, options] =
    typeof second === "string" ? [first, second, third] : [undefined, first, second]
  if (!query) return items
  const textOf = (item: unknown): string => {
    const text = key === undefined ? item : (item as Readonly<Record<string, unknown>>)[key]
    return typeof text === "string" ? text : JSON.stringify(text ?? "")
  }
  return items
    .map((item) => ({ item, score: fuzzyMatch(query, textOf(item), options) }))
    .filter(({ score }) => score !== null)
    .toSorted((a, b) => (b.score ?? 0) - (a.score ?? 0))
    .map(({ item }) => item)
}
