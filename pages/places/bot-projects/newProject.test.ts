/*
 * Checks how a sentence becomes a name, an emoji and a deadline, how a mention is read at the end
 * of a text, and how stored pieces become room text. The patterns are built from the real English
 * and French texts, so a change to a word list there can change what is expected here.
 */
import { createTranslator } from "use-intl/core"
import { expect, it } from "vitest"
import texts from "./en.json" with { type: "json" }
import french from "./fr.json" with { type: "json" }
import { createLeadWords } from "./lead/createLeadWords.ts"
import { capWords, leadNameFor } from "./lead/leadNameFor.ts"
import { shownNameOf } from "./lead/suggestedName.ts"
import { mentionQueryOf } from "./sentence/mentionAtCaret.ts"
import { toPiece, toRoomText } from "./sentence/pieces.ts"

const t = createTranslator({ locale: "en", messages: texts, namespace: "Bots.new_project" })
const words = createLeadWords("en", t)

// A country goes before the words of the sentence: "trip" and "norway" make "Norway trip", and
// without a topic the project word takes its place. "?!" has no words left once the punctuation is
// split off, so it gets the default name. No provisional name is passed, so a description can only
// be a deadline.
it.each([
  ["Launch our new website before the end of June", "New website", "🌐", "Before the end of June"],
  ["plan a trip to norway", "Norway trip", "🇳🇴", null],
  ["Sell cheese in Papua New Guinea", "Papua New Guinea project", "🇵🇬", null],
  ["Organise the harbour festival by 14 August.", "Harbour festival", "🎪", "By 14 August"],
  ["iPhone repair", "iPhone repair", "✨", null],
  ["?!", "New project", "✨", null]
])("names what %j is about", (sentence, name, emoji, description) => {
  expect(leadNameFor(sentence, null, words)).toEqual({ name, emoji, description })
})

// "l'" ends in an apostrophe, not a space, and still has to be cut off as an article.
it("reads other languages, also where no space stands", () => {
  const fr = createTranslator({ locale: "fr", messages: french, namespace: "Bots.new_project" })
  const sentence = "Préparer l'anniversaire de Léa avant le 14 juillet"
  expect(leadNameFor(sentence, null, createLeadWords("fr", fr as typeof t))).toEqual({
    name: "Anniversaire de Léa",
    emoji: "🎉",
    description: "Avant le 14 juillet"
  })
})

it("ends names where a word does, and never with one that belongs to another", () => {
  // "boats for the" has 13 letters and spaces and fits into 14, "harbour" doesn't. Then "the" and
  // "for" are cut from the end, one after the other.
  expect(capWords("boats for the harbour", 14, words)).toBe("Boats")
  expect(capWords("of the", 24, words)).toBe("")
})

it("shows a name once there is one, and none that is still sought", () => {
  expect(shownNameOf({ kind: "naming", previous: "Boats" }, "a")).toEqual({
    name: "Boats",
    isNaming: true
  })
  // Without a name of its own, a settled sentence is called after its first clause.
  expect(shownNameOf({ kind: "named", name: null }, "Paint boats. Soon.").name).toBe("Paint boats")
  expect(shownNameOf({ kind: "waiting" }, "Paint").name).toBeNull()
})

it.each([
  ["With @", ""],
  ["With @idr", "idr"],
  ["With @Idris Oka", "Idris Oka"],
  ["nora@tide", null],
  ["@idris ", null]
])("reads the mention at the end of %j", (text, query) => {
  expect(mentionQueryOf(text)).toBe(query)
})

it("calls only whom somebody has chosen", () => {
  const person = { id: "i", name: "Idris", shortName: "Idris", avatarUrl: 3 }
  const stored = [
    { kind: "text", text: "<!here> " },
    { kind: "person", person },
    { kind: "text" },
    4
  ]
  // A text piece without text and a bare number are dropped, while a person with an unusable
  // avatar is kept without it.
  const pieces = stored.flatMap((piece) => toPiece(piece) ?? [])
  expect(pieces).toEqual([
    { kind: "text", text: "<!here> " },
    { kind: "person", person: { ...person, avatarUrl: null } }
  ])
  // The typed "<!here>" is escaped and calls nobody. Only the person piece becomes a mention.
  expect(toRoomText(pieces)).toBe("<~!here> <@p:i>")
})
