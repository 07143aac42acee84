import { getOwn } from "#shared/helpers/values/getOwn.ts"
import {
  buildCustomEmojiImageUrl,
  normalizeShortcode as normalizeCustomEmojiShortcode,
  type CustomEmojiCatalog,
  type CustomEmojiCatalogEntry
} from "#shared/records/custom-emoji/index.ts"

export interface ResolvedCustomEmoji extends CustomEmojiCatalogEntry {
  /** Normalized, without colons. */
  readonly shortcode: string
  readonly imageUrl: string
}

export function resolveCustomEmojiEntry(
  emojis: CustomEmojiCatalog,
  workspaceId: string,
  rawShortcode: string
): ResolvedCustomEmoji | undefined {
  const shortcode = normalizeCustomEmojiShortcode(rawShortcode)
  const entry = getOwn(emojis, shortcode)
  return (
    entry && {
      ...entry,
      shortcode,
      imageUrl: buildCustomEmojiImageUrl(workspaceId, entry.asset),
      description: resolveAliasDescription(emojis, shortcode, entry)
    }
  )
}

/** An alias without a description has that of the emoji that it stands for, but not of a third one. */
export function resolveAliasDescription(
  emojis: CustomEmojiCatalog,
  shortcode: string,
  { description, aliasOf }: CustomEmojiCatalogEntry
): string | null {
  if (description !== null || aliasOf === null) return description
  const target = normalizeCustomEmojiShortcode(aliasOf)
  return (target !== shortcode && getOwn(emojis, target)?.description) || null
}

export interface IndexedCustomEmoji {
  readonly item: CustomEmojiCatalogEntry & { readonly shortcode: string }
  /** For the search that uses the index to fill in. */
  readonly searchText: string | null
}

const indexes = new WeakMap<CustomEmojiCatalog, readonly IndexedCustomEmoji[]>()

/** All of them by their shortcodes; the same list for the same catalogue. */
export function getIndexedCustomEmojis(emojis: CustomEmojiCatalog): readonly IndexedCustomEmoji[] {
  const known = indexes.get(emojis)
  if (known) return known
  const index = Object.keys(emojis)
    .toSorted()
    .flatMap((shortcode) => {
      const entry = emojis[shortcode]
      if (!entry) return []
      const description = resolveAliasDescription(emojis, shortcode, entry)
      return [{ item: { ...entry, shortcode, description }, searchText: null }]
    })
  indexes.set(emojis, index)
  return index
}
