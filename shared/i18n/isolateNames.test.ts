/*
 * Runs a real use-intl translator inside isolateNames and looks for the invisible marks U+2068 and
 * U+2069 around inserted values.
 */
import { createTranslator } from "use-intl/core"
import { expect, it } from "vitest"
import { isolateNames } from "./isolateNames.ts"

const messages = {
  open: "Open {name} ({count})",
  bot: "{bot, select, none {A bot} other {{bot}}} wrote",
  link: "See <link>{name}</link>"
}

const say = (locale: string) => isolateNames(createTranslator({ locale, messages }), locale)

// In Arabic, a string that does not look like a choice word is wrapped; in Korean, one with Arabic
// or Hebrew letters. The number 3 is no string and stays bare.
it.each([
  { locale: "ar", name: "2026 budget", text: "Open \u20682026 budget\u2069 (3)" },
  { locale: "ko", name: "ميزانية", text: "Open \u2068ميزانية\u2069 (3)" },
  { locale: "ko", name: "2026 budget", text: "Open 2026 budget (3)" }
])(
  "keeps $name apart from a text in $locale where it would disturb it",
  ({ locale, name, text }) => {
    expect(say(locale)("open", { name, count: 3 })).toBe(text)
  }
)

it("leaves the words by which a text chooses", () => {
  // Wrapped in marks, "none" would no longer match its branch and the text would fall to "other".
  expect(say("ar")("bot", { bot: "none" })).toBe("A bot wrote")
  expect(say("ar")("bot", { bot: "Brie" })).toBe("\u2068Brie\u2069 wrote")
})

it("does so in texts with elements, too", () => {
  // The link function is not a string, so it passes through unchanged.
  const values = { name: "Brie", link: (words: string) => `<a>${words}</a>` }
  expect(say("ar").markup("link", values)).toBe("See <a>\u2068Brie\u2069</a>")
  expect(say("ar").has("link")).toBe(true)
})
