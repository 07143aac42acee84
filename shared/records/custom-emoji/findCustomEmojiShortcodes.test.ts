/*
 * Checks which shortcodes a text holds complete, and where one begins that its end leaves open.
 */
import { expect, it } from "vitest"
import { findCustomEmojiShortcodes, findTrailingCandidateStart } from "./index.ts"

it.each([
  ["no colon", []],
  ["Hi :Our-Logo:!", ["our-logo"]],
  [":one::two: :three:", ["one", "two", "three"]],
  ["at 10:30:45, std::string::npos, a:b1:c", []],
  [":x: is too short", []]
])("finds the emojis of %j", (text, shortcodes) => {
  const matches = findCustomEmojiShortcodes(text)
  expect(matches.map(({ shortcode }) => shortcode)).toEqual(shortcodes)
  // The offsets take in the colons and keep the text's own case, unlike the shortcode.
  for (const { start, end, value } of matches) expect(text.slice(start, end)).toBe(value)
})

// In ":one::tw" the last colon, at 5, follows another colon and passes only because an accepted
// emoji ends there.
it.each([
  ["Hi :par", 0, -1, 3],
  ["Hi :", 0, -1, 3],
  ["Note:", 0, -1, undefined],
  [":one::tw", 5, 5, 5],
  [":one: two", 5, 5, undefined],
  [`:${"a".repeat(65)}`, 0, -1, undefined]
])("finds what %j leaves open", (text, searchFrom, lastAcceptedEnd, start) => {
  expect(findTrailingCandidateStart(text, searchFrom, lastAcceptedEnd)).toBe(start)
})
