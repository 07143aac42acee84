import type { EmojiData } from "frimousse"

type EmojiRecord = EmojiData["emojis"][number]

export interface CustomEmoji {
  /** Without colons. */
  readonly shortcode: string
  readonly label?: string | undefined
  readonly imageUrl: string
}

export interface CustomEmojiCategory {
  readonly id: string
  readonly label: string
  readonly emojis: readonly CustomEmoji[]
}

/** The emojis of an organization, in the form that the picker's engine takes. */
export interface PreparedCustomCategories {
  /** In the order of their tabs. */
  readonly categories: readonly CustomEmojiCategory[]
  readonly byId: ReadonlyMap<
    string,
    { readonly index: number; readonly label: string; readonly emojis: readonly EmojiRecord[] }
  >
  /** By the text that stands for an emoji, such as ":cheese:". */
  readonly emojiMap: ReadonlyMap<string, CustomEmoji>
  readonly allEngineCategories: EmojiData["categories"]
  readonly allEngineEmojis: EmojiData["emojis"]
  /** Another key is another set. */
  readonly cacheKey: string
}

/** From here on downwards: those of Unicode go upwards from 0. */
const CUSTOM_EMOJI_CATEGORY_INDEX_START = -1

export const EMPTY_PREPARED_CUSTOM_CATEGORIES: PreparedCustomCategories = {
  categories: [],
  byId: new Map(),
  emojiMap: new Map(),
  allEngineCategories: [],
  allEngineEmojis: [],
  cacheKey: "standard"
}

export function prepareCustomCategories(
  categories: readonly CustomEmojiCategory[]
): PreparedCustomCategories {
  if (categories.length === 0) return EMPTY_PREPARED_CUSTOM_CATEGORIES
  const prepared = categories.map(({ id, label, emojis }, place) => {
    const index = CUSTOM_EMOJI_CATEGORY_INDEX_START - place
    return [id, { index, label, emojis: emojis.map((emoji) => toRecord(emoji, index)) }] as const
  })
  const all = categories.flatMap(({ emojis }) => emojis)
  return {
    categories,
    byId: new Map(prepared),
    emojiMap: new Map(all.map((emoji) => [toText(emoji), emoji])),
    allEngineCategories: prepared.map(([, { index, label }]) => ({ index, label })),
    allEngineEmojis: prepared.flatMap(([, { emojis }]) => emojis),
    cacheKey: JSON.stringify(categories)
  }
}

const toText = ({ shortcode }: CustomEmoji): string => `:${shortcode}:`

function toRecord(emoji: CustomEmoji, category: number): EmojiRecord {
  const { shortcode, label = shortcode } = emoji
  return { emoji: toText(emoji), label, category, version: 0, tags: [shortcode] }
}
