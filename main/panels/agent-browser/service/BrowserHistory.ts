import { Schema } from "effect"
import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"

/** The pages of a tab, also of one that is asleep. Never empty. */
export const BrowserHistory = Schema.Struct({
  entries: Schema.NonEmptyArray(Schema.Struct({ url: Schema.String, title: Schema.String })),
  /** The current entry; the first one where it names none. */
  index: Schema.Int
})
export type BrowserHistory = typeof BrowserHistory.Type
export type BrowserHistoryEntry = BrowserHistory["entries"][number]

export const browserHistoryForUrl = (url: string): BrowserHistory => ({
  entries: [{ url, title: "" }],
  index: 0
})

export const currentHistoryEntry = ({ entries, index }: BrowserHistory): BrowserHistoryEntry =>
  entries[index] ?? entries[0]

export function browserHistoriesEqual(a: BrowserHistory, b: BrowserHistory): boolean {
  return (
    a.index === b.index &&
    a.entries.length === b.entries.length &&
    a.entries.every(({ url, title }, place) => {
      const other = b.entries[place]
      return url === other?.url && title === other.title
    })
  )
}

/** Pages can have titles without end. */
const KEPT_TITLE_CHARS = 300
/** Some put all that they know into their address, and again with every letter that is typed. */
const KEPT_URL_CHARS = 16_000

/** What is kept of a history; null when that is nothing. */
export function keptHistory({ entries, index }: BrowserHistory): BrowserHistory | null {
  const [first, ...others] = entries
    .filter(isKept)
    .map(({ url, title }) => ({ url, title: clampUtf16(title, KEPT_TITLE_CHARS) }))
  if (!first) return null
  const leftOut = entries.slice(0, index + 1).filter((entry) => !isKept(entry)).length
  return { entries: [first, ...others], index: Math.max(0, index - leftOut) }
}

const isKept = ({ url }: BrowserHistoryEntry): boolean => url.length <= KEPT_URL_CHARS
