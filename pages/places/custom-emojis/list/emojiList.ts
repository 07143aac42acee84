import type { InfiniteData } from "@tanstack/react-query"
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

export const emojiFilters = ["all", "pinned"] as const
export type EmojiFilter = (typeof emojiFilters)[number]

interface EmojiPage {
  readonly items: CustomEmojiItem[]
  readonly nextCursor?: string | undefined
}
export type EmojiList = InfiniteData<EmojiPage>

/** Deleted emojis leave the list, and their other names with them. */
export const removeEmojis = (list: EmojiList, shortcodes: ReadonlySet<string>): EmojiList =>
  filterItems(
    list,
    ({ shortcode, aliasOf }) =>
      !shortcodes.has(shortcode) && !(aliasOf !== null && shortcodes.has(aliasOf))
  )

/** An emoji that has lost its pin leaves the list of pinned ones. */
export function updateEmoji(
  list: EmojiList,
  filter: EmojiFilter,
  updated: CustomEmojiItem
): EmojiList {
  if (filter === "pinned" && !updated.isPinned) {
    return filterItems(list, ({ shortcode }) => shortcode !== updated.shortcode)
  }
  return changeItems(list, (items) =>
    items.map((item) => (item.shortcode === updated.shortcode ? { ...item, ...updated } : item))
  )
}

/** An emoji and its other names, as far as the page has read them. */
export function findNames(emoji: string): readonly string[] {
  const aliases = emojiFilters
    .flatMap((filter) =>
      queryClient.getQueriesData<EmojiList>({
        queryKey: procedureUtils.customEmoji.list.infiniteQueryKey({ filter })
      })
    )
    .flatMap(([, list]) => list?.pages.flatMap(({ items }) => items) ?? [])
    .filter(({ aliasOf }) => aliasOf === emoji)
  return [emoji, ...aliases.map(({ shortcode }) => shortcode)]
}

/** Changes the page's copies of the list, whatever was searched for. */
export function editEmojiLists(change: (list: EmojiList, filter: EmojiFilter) => EmojiList): void {
  for (const filter of emojiFilters) {
    queryClient.setQueriesData<EmojiList>(
      { queryKey: procedureUtils.customEmoji.list.infiniteQueryKey({ filter }) },
      (list) => list && change(list, filter)
    )
  }
}

const filterItems = (list: EmojiList, isKept: (item: CustomEmojiItem) => boolean): EmojiList =>
  changeItems(list, (items) => items.filter(isKept))

const changeItems = (
  list: EmojiList,
  change: (items: readonly CustomEmojiItem[]) => CustomEmojiItem[]
): EmojiList => ({
  ...list,
  pages: list.pages.map((page) => ({ ...page, items: change(page.items) }))
})
