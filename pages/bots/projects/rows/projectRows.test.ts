/*
 * Checks that a title borrows the emoji at the start of the name only while the chosen emoji is
 * blank or the default, and only if some name is left behind it.
 */
import { expect, it } from "vitest"
import { DEFAULT_EMOJI, projectTitleOf } from "./projectTitleOf.ts"

// “2 cows” keeps the default, as a bare digit is no RGI emoji.
it.each([
  { emoji: "⛵", name: "🌼 Festival", title: { emoji: "⛵", name: "🌼 Festival" } },
  { emoji: DEFAULT_EMOJI, name: " 👩‍🌾 Farm ", title: { emoji: "👩‍🌾", name: "Farm" } },
  { emoji: " ", name: "🧀", title: { emoji: DEFAULT_EMOJI, name: "🧀" } },
  { emoji: DEFAULT_EMOJI, name: "2 cows", title: { emoji: DEFAULT_EMOJI, name: "2 cows" } }
])("shows “$emoji” and “$name” as a title", ({ emoji, name, title }) => {
  expect(projectTitleOf(emoji, name)).toEqual(title)
})
