import type { CustomEmojiCatalog } from "#shared/custom-emoji/index.ts"

/** What a list of emojis opens for, after the colon. */
export const CUSTOM_EMOJI_TRIGGER_ARM_PATTERN = /^[\w+-]+$/

const MAX_OPTIONS = 8

/** The shortcodes that fit best: those that begin with the query, then those that hold it, then tags. */
export function findCustomEmojis(catalog: CustomEmojiCatalog, query: string): string[] {
  const typed = query.toLowerCase()
  const rank = (shortcode: string): number => {
    if (shortcode.startsWith(typed)) return 0
    if (shortcode.includes(typed)) return 1
    const { tags } = catalog[shortcode]!
    return tags.some((tag) => tag.toLowerCase().startsWith(typed)) ? 2 : 3
  }
  return Object.keys(catalog)
    .map((shortcode) => ({ shortcode, rank: rank(shortcode) }))
    .filter((found) => found.rank < 3)
    .toSorted((a, b) => a.rank - b.rank || (a.shortcode < b.shortcode ? -1 : 1))
    .slice(0, MAX_OPTIONS)
    .map(({ shortcode }) => shortcode)
}
