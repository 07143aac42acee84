/*
 * Checks the edits of a cached emoji list without a page or a service. The list has two pages,
 * with an alias on the first and its emoji on the second, so an edit has to reach across pages.
 */
import { expect, it } from "vitest"
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import { removeEmojis, updateEmoji, type EmojiList } from "./emojiList.ts"

const anEmoji = (shortcode: string, fields: Partial<CustomEmojiItem> = {}): CustomEmojiItem => ({
  shortcode,
  aliasOf: null,
  isPinned: false,
  description: null,
  tags: [],
  createdBy: null,
  createdAt: new Date(0),
  ...fields
})

const list: EmojiList = {
  pageParams: [null, "done"],
  pages: [
    { items: [anEmoji("boat"), anEmoji("done", { aliasOf: "on-it" })], nextCursor: "done" },
    { items: [anEmoji("on-it", { isPinned: true }), anEmoji("wave")] }
  ]
}
/**
 * Gives one string for each page, here "boat done" and "on-it wave", so a test also sees on which
 * page an emoji stands.
 */
const names = ({ pages }: EmojiList) =>
  pages.map(({ items }) => items.map(({ shortcode }) => shortcode).join(" "))

it("takes an emoji's other names off the list with it", () => {
  expect(names(removeEmojis(list, new Set(["on-it"])))).toEqual(["boat", "wave"])
})

it("keeps an unpinned emoji, except among the pinned ones", () => {
  const unpinned = anEmoji("on-it", { description: "Soon" })
  // Among the pinned ones on-it leaves the second page; in the full list it keeps its place and
  // takes the new description.
  expect(names(updateEmoji(list, "pinned", unpinned))).toEqual(["boat done", "wave"])
  expect(updateEmoji(list, "all", unpinned).pages[1]?.items[0]).toEqual(unpinned)
})
