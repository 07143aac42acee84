/*
 * Checks the settings search from its parts up to the whole: how well one word matches a text,
 * which settings a query finds and in what order, and how entries with the same id are reduced to
 * one. The small list of entries is shared by the query cases, and its order matters where scores
 * are equal.
 */
import { expect, it, vi } from "vitest"
import { ProfileSidebarMenu } from "../SettingsSection.ts"
import { editDistance, isSubsequence, matchQuality } from "./matchQuality.ts"
import { searchSettings, type SettingsSearchEntry } from "./searchSettings.ts"
import { readSearchText } from "./searchText.ts"
import { toSearchEntries } from "./toSearchEntries.ts"

/**
 * The title doubles as the id, and `more` is spread last, so it can replace any of the defaults.
 */
function anEntry(title: string, more: Partial<SettingsSearchEntry> = {}): SettingsSearchEntry {
  const { Application: menu } = ProfileSidebarMenu
  return { id: title, title, breadcrumb: [], menu, section: "a", ...more }
}

const entries = [
  anEntry("Theme", { breadcrumb: ["Appearance"], keywords: ["night mode", "colours"] }),
  anEntry("Text size", { breadcrumb: ["Appearance"], description: "Grows in every window" }),
  anEntry("Language", { breadcrumb: ["Appearance"], keywords: ["translation"] }),
  anEntry("Size", { breadcrumb: ["Window"] }),
  anEntry("Reduce transparency", { breadcrumb: ["Réduire"] })
]

// Each word of a query must be found in the same entry, so "lang window" gives nothing. "windwo"
// fails too, since typing errors count in titles and keywords but not in breadcrumbs or
// descriptions. The three for "appearance" score alike and keep the order of the list. A query
// without letters or digits has no words and finds nothing.
it.each([
  ["size", ["Size", "Text size"]],
  ["  TEXT   si ", ["Text size"]],
  ["languaeg", ["Language"]],
  ["nihgt", ["Theme"]],
  ["lang appear", ["Language"]],
  ["lang window", []],
  ["reduire", ["Reduce transparency"]],
  ["appearance", ["Theme", "Text size", "Language"]],
  ["windwo", []],
  ["  ", []],
  ["…", []]
])("finds by “%s”: %s", (query, titles) => {
  expect(searchSettings(entries, query).map(({ title }) => title)).toEqual(titles)
})

it.each([
  ["a word's beginning beats a part of a word", "set", "reset settings", "offset"],
  ["a part beats a typo", "ttings", "settings", "tings"],
  ["a typo beats letters with gaps", "sttings", "settings", "s t t i n g s x"]
])("%s", (_, token, better, worse) => {
  const [first, second] = [better, worse].map((text) =>
    matchQuality(token, readSearchText(text), true)
  )
  expect(first).toBeGreaterThan(second!)
})

// Two letters are too few for a loose match, so "st" gets 0 although both letters are in
// "setting". "sonud" needs one swap to become the beginning of "soundboard".
it.each([
  ["st", "setting", 0],
  ["stt", "setting", 0.3],
  ["sonud", "soundboard", 0.5],
  ["stetings", "settings", 0.5]
])("%s in %s counts %d", (token, text, quality) => {
  expect(matchQuality(token, readSearchText(text), true)).toBe(quality)
  // With the last argument false, typing errors and gaps count for nothing.
  expect(matchQuality(token, readSearchText(text), false)).toBe(0)
})

it("counts edits up to a limit, and gaps between letters", () => {
  // Two swapped neighbours are one edit. Beyond the limit the answer is the limit plus one: "abcd"
  // and "xyzw" differ in four letters, yet give 3.
  expect([
    editDistance("abcd", "abdc", 2),
    editDistance("abcd", "xyzw", 2),
    editDistance("a", "abcd", 2)
  ]).toEqual([1, 3, 3])
  expect(["stng", "sig"].map((token) => isSubsequence(token, "settings"))).toEqual([true, false])
})

it("keeps the first of two settings with one id, and says so once", () => {
  const report = vi.spyOn(console, "warn").mockImplementation(() => {})
  const item = { id: "twice", title: "Twice" }
  const sidebarItem = {
    label: "Sound",
    icon: () => null,
    menu: ProfileSidebarMenu.Application,
    group: "App",
    isUnseen: false
  }
  const section = { title: "Sound", searchItems: [item, item], sidebarItem, content: () => null }
  // The first call reports the id, and the second finds it in the module's set of reported ids.
  // Both drop the second item, but one warning is expected in all.
  toSearchEntries([section])
  expect(toSearchEntries([section])).toMatchObject([{ id: "twice", breadcrumb: ["App", "Sound"] }])
  expect(report).toHaveBeenCalledOnce()
  report.mockRestore()
})
