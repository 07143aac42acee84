import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import { getIndexedCustomEmojis, type IndexedCustomEmoji } from "../../../parts/markdown/index.ts"

/** What a list of emojis opens for, after the colon. */
export const CUSTOM_EMOJI_TRIGGER_ARM_PATTERN = /^[\w+-]+$/

const MAX_OPTIONS = 8

/** The shortcodes that fit best: those that begin with the query, then those that hold it, then tags. */
export function findCustomEmojis(catalog: CustomEmojiCatalog, query: string): string[] {
  const typed = query.toLowerCase()
  const rank = ({ shortcode, tags }: IndexedCustomEmoji["item"]): number => {
    if (shortcode.startsWith(typed)) return 0
    if (shortcode.includes(typed)) return 1
    return tags.some((tag) => tag.toLowerCase().startsWith(typed)) ? 2 : 3
  }
  return getIndexedCustomEmojis(catalog)
    .map(({ item }) => ({ shortcode: item.shortcode, rank: rank(item) }))
    .filter((found) => found.rank < 3)
    .toSorted((a, b) => a.rank - b.rank)
    .slice(0, MAX_OPTIONS)
    .map(({ shortcode }) => shortcode)
}
