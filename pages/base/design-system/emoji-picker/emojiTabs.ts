/*
 * Narrows the emoji data to what one tab of the picker shows. A custom tab takes its category and
 * emojis from the prepared ones, a Unicode tab filters the base data by category index, and
 * everything else gets both together. The base data is never changed.
 */
import type { EmojiData } from "frimousse"
import type { PreparedCustomCategories } from "./customEmojiCategories.ts"

/** The groups of Unicode that get a tab. Number 2 holds parts of emojis: tones and hair. */
export const UNICODE_EMOJI_CATEGORY_ORDERS = [0, 1, 3, 4, 5, 6, 7, 8, 9] as const
export type UnicodeCategoryIndex = (typeof UNICODE_EMOJI_CATEGORY_ORDERS)[number]

export type EmojiTab =
  | { readonly kind: "all" }
  | { readonly kind: "unicode"; readonly categoryIndex: UnicodeCategoryIndex }
  | { readonly kind: "custom"; readonly categoryId: string }

/** What a tab shows. Where a custom category is gone, that is everything. */
export function selectEmojiDataForTab(
  baseData: EmojiData,
  preparedCustom: PreparedCustomCategories,
  tab: EmojiTab
): EmojiData {
  const custom = tab.kind === "custom" ? preparedCustom.byId.get(tab.categoryId) : undefined
  // A custom tab whose id is not in the map falls past this and the Unicode case, down to the
  // lines for everything.
  if (custom) {
    const { index, label, emojis } = custom
    return { ...baseData, categories: [{ index, label }], emojis: [...emojis] }
  }
  if (tab.kind === "unicode") {
    const isInTab = (index: number) => index === tab.categoryIndex
    const categories = baseData.categories.filter(({ index }) => isInTab(index)).slice(0, 1)
    // Without its category the tab gets no emojis either, so none is left pointing to a category
    // that is not listed.
    const emojis =
      categories.length > 0 ? baseData.emojis.filter(({ category }) => isInTab(category)) : []
    return { ...baseData, categories, emojis }
  }
  // With nothing to add, the caller gets the very object it passed in, not a copy.
  if (preparedCustom.allEngineCategories.length === 0) return baseData
  return {
    ...baseData,
    categories: [...baseData.categories, ...preparedCustom.allEngineCategories],
    emojis: [...baseData.emojis, ...preparedCustom.allEngineEmojis]
  }
}
