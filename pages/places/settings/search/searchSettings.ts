import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { ProfileSidebarMenu, SettingsSearchItem } from "../SettingsSection.ts"
import { matchQuality } from "./matchQuality.ts"
import { readSearchText, type SearchText } from "./searchText.ts"

/** A setting as the search knows it, with the way there. */
export interface SettingsSearchEntry extends SettingsSearchItem {
  readonly breadcrumb: readonly string[]
  readonly menu: ProfileSidebarMenu
  readonly section: string | undefined
}

type FieldName = "title" | "keywords" | "breadcrumb" | "description"

interface IndexedEntry {
  readonly entry: SettingsSearchEntry
  /** The title is the first. */
  readonly fields: readonly (readonly [FieldName, SearchText])[]
}

const FIELD_WEIGHT = { title: 4, keywords: 3, breadcrumb: 1.5, description: 1 }

/** In long texts nearly everything is found by a typo or by letters with gaps. */
const FUZZY_FIELDS: ReadonlySet<FieldName> = new Set(["title", "keywords"])

/** The settings that have every word of the query, the best first. */
export function searchSettings(
  entries: readonly SettingsSearchEntry[],
  query: string
): SettingsSearchEntry[] {
  const { text, words: tokens } = readSearchText(query)
  const phrase = toOneLine(text)
  if (tokens.length === 0) return []
  return entries
    .map((entry) => ({ entry, score: scoreEntry(tokens, phrase, indexEntry(entry)) }))
    .filter((found): found is typeof found & { score: number } => found.score !== undefined)
    .toSorted((left, right) => right.score - left.score)
    .map(({ entry }) => entry)
}

function scoreEntry(
  tokens: readonly string[],
  phrase: string,
  { fields }: IndexedEntry
): number | undefined {
  let total = 0
  for (const token of tokens) {
    const best = Math.max(
      ...fields.map(
        ([name, text]) => matchQuality(token, text, FUZZY_FIELDS.has(name)) * FIELD_WEIGHT[name]
      )
    )
    if (best === 0) return undefined
    total += best
  }
  const title = fields[0]?.[1].text ?? ""
  if (title === phrase) return total + 2
  return title.startsWith(phrase) ? total + 1 : total
}

const indexed = new WeakMap<SettingsSearchEntry, IndexedEntry>()

/** Kept for as long as the entry, since each letter of a query asks for all of them. */
function indexEntry(entry: SettingsSearchEntry): IndexedEntry {
  const known = indexed.get(entry)
  if (known) return known
  const { title, keywords = [], breadcrumb, description } = entry
  const fields = [
    ["title", title] as const,
    ...keywords.map((keyword) => ["keywords", keyword] as const),
    ...breadcrumb.map((crumb) => ["breadcrumb", crumb] as const),
    ...(description ? [["description", description] as const] : [])
  ]
  const index = {
    entry,
    fields: fields.map(([name, text]) => [name, readSearchText(text)] as const)
  }
  indexed.set(entry, index)
  return index
}
