/*
 * Feeds `showHiddenCharacters` with texts whose hidden characters are written as escapes, and
 * expects each of them back as a visible code point while what belongs to the writing stays.
 */
import { expect, it } from "vitest"
import { showHiddenCharacters } from "./showHiddenCharacters.ts"

// In the third row "\r\n" and the tab stay, but a lone "\r" is shown, as a terminal would go back
// and write over the line. In the last row the heart keeps the selector that is part of the emoji.
// A second selector behind it belongs to nothing and is shown, as is a joiner between the Latin
// letters r and m, while those in Persian and Hindi words stay.
it.each([
  {
    what: "a comment that is none",
    text: "echo tidy ; \u202Erm -f add.js # txt.seton mr\u202C",
    shown: "echo tidy ; ‹U+202E›rm -f add.js # txt.seton mr‹U+202C›"
  },
  {
    what: "letters that look like blanks, and nothing at all",
    text: "a\u115F\u1160\u3164\uFFA0\u2800\u200B\u00AD\uFE00\u{E0100}\u{E0041}b",
    shown: "a‹U+115F›‹U+1160›‹U+3164›‹U+FFA0›‹U+2800›‹U+200B›‹U+00AD›‹U+FE00›‹U+E0100›‹U+E0041›b"
  },
  {
    what: "what a terminal would obey, but lines as such",
    text: "one\r\n\ttwo\rthree\u001B[2K",
    shown: "one\r\n\ttwo‹U+000D›three‹U+001B›[2K"
  },
  {
    what: "emojis and joined scripts as they are written, and no message behind them",
    text: "Ship it ❤️ 👨‍👩‍👧 می‌خواهم क्‍ष, ❤️\uFE0F\uFE01 r\u200Dm",
    shown: "Ship it ❤️ 👨‍👩‍👧 می‌خواهم क्‍ष, ❤️‹U+FE0F›‹U+FE01› r‹U+200D›m"
  }
])("shows $what", ({ text, shown }) => {
  expect(showHiddenCharacters(text)).toBe(shown)
})

// The same line end and tab that pass in the default form must become visible in the "line" form.
it("takes no second line for a part of a name", () => {
  expect(showHiddenCharacters("a.txt\nb\t.txt", "line")).toBe("a.txt‹U+000A›b‹U+0009›.txt")
})
