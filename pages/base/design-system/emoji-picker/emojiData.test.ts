/*
 * Tests what lies behind the picker: which emojis a font can show, what each tab gives the engine,
 * when the emojis are loaded again, and how a merged reference lets go. A fake drawing context and
 * a mocked resolver stand in for the font and the source of the data, so the tests decide which
 * pictures exist and which loads fail.
 */
import type { EmojiData, EmojiDataResolver } from "frimousse"
import { expect, it, vi } from "vitest"
import { createMergedRef } from "./createMergedRef.ts"
import { createBaseDataCache, createTabResolver } from "./createTabResolver.ts"
import {
  EMPTY_PREPARED_CUSTOM_CATEGORIES,
  prepareCustomCategories
} from "./customEmojiCategories.ts"
import { selectEmojiDataForTab, type EmojiTab } from "./emojiTabs.ts"
import { filterSupportedEmojis, type EmojiContext } from "./filterSupportedEmojis.ts"

/**
 * `more` is spread last, so it can replace a default, as the cheese below does with its category.
 */
const anEmoji = (emoji: string, version: number, more: object = {}) => ({
  emoji,
  label: emoji,
  category: 0,
  version,
  tags: [],
  ...more
})

/** A machine whose font has these pictures. All else is drawn as letters, in the colour of the pen. */
function createFont(pictures: readonly string[]): EmojiContext {
  // The last text drawn leaves its colour here, and getImageData reads it back. A read therefore
  // tells only of the fillText just before it.
  let pixel = 0
  const context: EmojiContext = {
    font: "",
    textBaseline: "middle",
    fillStyle: "",
    clearRect: () => {},
    measureText: () => ({ width: 2 }) as TextMetrics,
    fillText: (text) => {
      // A picture gives 1 with any pen, while letters give 1 with "#00f" and 2 with another
      // colour. So only letters change with the pen.
      pixel = pictures.includes(text) || context.fillStyle === "#00f" ? 1 : 2
    },
    getImageData: () => ({ data: new Uint8ClampedArray([pixel, 0, 0, 9]) }) as unknown as ImageData
  }
  return context
}

const emojis = [
  anEmoji("old", 1),
  anEmoji("new", 15),
  anEmoji("newest", 16),
  anEmoji("norway", 1, { countryFlag: true })
]

// The first font lacks "newest", so version 16 goes and 15 stays. The second lacks the flag 🇪🇺,
// and norway goes although its version is as old as that of "old". The third has none of the
// versions' pictures, and then everything is kept.
it.each([
  { pictures: ["old", "new", "🇪🇺"], kept: ["old", "new", "norway"] },
  { pictures: ["old"], kept: ["old"] },
  { pictures: ["🇪🇺"], kept: ["old", "new", "newest", "norway"] }
])("of a font with $pictures, $kept can be chosen", ({ pictures, kept }) => {
  const supported = filterSupportedEmojis(emojis, createFont(pictures))
  expect(supported.map(({ emoji }) => emoji)).toEqual(kept)
})

const base: EmojiData = {
  locale: "en",
  categories: [
    { index: 0, label: "Smileys" },
    { index: 4, label: "Food" }
  ],
  emojis: [anEmoji("smile", 1), anEmoji("cheese", 1, { category: 4 })],
  skinTones: { light: "", "medium-light": "", medium: "", "medium-dark": "", dark: "" }
}
const custom = prepareCustomCategories([
  { id: "dairy", label: "Dairy", emojis: [{ shortcode: "ost", imageUrl: "ost.png" }] }
])

// An index without emojis, such as 9, gives no category either. An id that is not in the set gives
// the same as the tab for all.
it.each<{ tab: EmojiTab; categories: number[]; shown: string[] }>([
  { tab: { kind: "all" }, categories: [0, 4, -1], shown: ["smile", "cheese", ":ost:"] },
  { tab: { kind: "unicode", categoryIndex: 4 }, categories: [4], shown: ["cheese"] },
  { tab: { kind: "unicode", categoryIndex: 9 }, categories: [], shown: [] },
  { tab: { kind: "custom", categoryId: "dairy" }, categories: [-1], shown: [":ost:"] },
  {
    tab: { kind: "custom", categoryId: "gone" },
    categories: [0, 4, -1],
    shown: ["smile", "cheese", ":ost:"]
  }
])("the tab $tab shows $shown", ({ tab, categories, shown }) => {
  const data = selectEmojiDataForTab(base, custom, tab)
  expect(data.categories.map(({ index }) => index)).toEqual(categories)
  expect(data.emojis.map(({ emoji }) => emoji)).toEqual(shown)
})

it("loads the emojis once for all tabs, and again after a failure", async () => {
  const load = vi.fn<EmojiDataResolver>(() => Promise.resolve(base))
  const cache = createBaseDataCache()
  const options = { cache, preparedCustom: EMPTY_PREPARED_CUSTOM_CATEGORIES }
  const resolveTab = (tab: EmojiTab, baseResolver: EmojiDataResolver = load) =>
    createTabResolver({ ...options, baseResolver, tab })

  // The failed load leaves the cache, so the next request loads again. The two tabs then wait for
  // the same promise, which makes two calls in all.
  load.mockRejectedValueOnce(new Error("offline"))
  await expect(resolveTab({ kind: "all" })("en", {})).rejects.toThrow("offline")
  const [all, food] = await Promise.all([
    resolveTab({ kind: "all" })("en", {}),
    resolveTab({ kind: "unicode", categoryIndex: 4 })("en", {})
  ])
  expect(all).toBe(base)
  expect(food.emojis).toHaveLength(1)
  expect(load).toHaveBeenCalledTimes(2)

  // The data is in the cache by now, so this request fails by its signal alone and adds no call.
  const signal = AbortSignal.abort(new Error("closed"))
  await expect(resolveTab({ kind: "all" })("en", { signal })).rejects.toThrow("closed")
  // Another resolver empties the cache. Going back to `load` empties it once more, hence the third
  // call.
  await resolveTab({ kind: "all" }, () => base)("en", {})
  await resolveTab({ kind: "all" })("en", {})
  expect(load).toHaveBeenCalledTimes(3)
})

it("cleans a reference up in its own way", () => {
  const calls: unknown[] = []
  const element = {} as Element
  // A function that returns a clean-up gets no call with null: on detaching, its clean-up runs
  // instead, after the picker's own side was told.
  const withCleanup = createMergedRef(
    (node: Element | null) => {
      calls.push(node)
      return () => void calls.push("cleaned up")
    },
    (node) => calls.push(["register", node])
  )
  const detach = withCleanup(element) as () => void
  detach()
  expect(calls).toEqual([["register", element], element, ["register", null], "cleaned up"])
  // An object has no clean-up to run, so its `current` is set back to null.
  const ref = { current: null as Element | null }
  const detachRef = createMergedRef(ref, undefined)(element) as () => void
  expect(ref.current).toBe(element)
  detachRef()
  expect(ref.current).toBeNull()
})
