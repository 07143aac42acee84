/*
 * Checks in which order the characters of a line stand on the slide. The runs' directions feed
 * bidiLevels, whose levels orderVisually then sorts by, and each case is tried in a left-to-right
 * and a right-to-left line. The first table passes no language, the second shows what a run's
 * language changes.
 */
import { expect, it } from "vitest"
import type { RendererRun } from "../../model/RendererText.ts"
import { aRun } from "../fixtures/aTextBody.ts"
import { bidiLevels } from "./bidiLevels.ts"
import { orderVisually } from "./orderVisually.ts"
import { runDirections } from "./runDirections.ts"

/** As it stands on the slide from left to right, before brackets are mirrored. */
function seen(runs: readonly RendererRun[], isRightToLeft: boolean): string {
  const text = runs.map((run) => run.text).join("")
  const levels = bidiLevels(text, isRightToLeft, runDirections(runs, isRightToLeft))
  // Splits by UTF-16 unit, since levels are looked up by index in the text.
  const characters = Array.from({ length: text.length }, (_, at) => ({
    char: text[at]!,
    level: levels[at]!
  }))
  return orderVisually(characters)
    .map(({ char }) => char)
    .join("")
}

// The expected strings are stored from left to right as seen. An editor may reorder them on
// screen, so compare them character by character.
it.each([
  { what: "a foreign word", text: "one אבג two", ltr: "one גבא two", rtl: "two גבא one" },
  { what: "two words and the blank between", text: "אב גד", ltr: "דג בא", rtl: "דג בא" },
  {
    what: "a number with its signs",
    text: "אב -1,250.5% גד",
    ltr: "דג 1,250.5%- בא",
    rtl: "דג 1,250.5%- בא"
  },
  {
    what: "a number behind a Latin word",
    text: "אב v 1.2 גד",
    ltr: "בא v 1.2 דג",
    rtl: "דג v 1.2 בא"
  },
  { what: "a fraction behind Arabic letters", text: "بت 1-2", ltr: "2-1 تب", rtl: "2-1 تب" },
  { what: "brackets around a foreign word", text: "אב (x) גד", ltr: "בא (x) דג", rtl: "דג )x( בא" },
  { what: "a full stop at the end", text: "אב.", ltr: "בא.", rtl: ".בא" }
])("orders $what", ({ text, ltr, rtl }) => {
  expect(seen([aRun(text)], false)).toBe(ltr)
  expect(seen([aRun(text)], true)).toBe(rtl)
})

const hebrew = { language: "he-IL" }
const english = { language: "en-US" }

// Blanks and signs go with their run's language. The full stop of a Hebrew run stands left of the
// word in both lines, whereas the table above has it on the right in a left-to-right line.
it.each([
  {
    what: "the blank of an English word in Hebrew text",
    runs: [aRun("אב ", hebrew), aRun("XML ", english), aRun("גד", hebrew)],
    ltr: " באXML דג",
    rtl: "דגXML  בא"
  },
  {
    what: "an English colon between Hebrew and a number",
    runs: [aRun("אב", hebrew), aRun(": ", english), aRun("3", hebrew)],
    ltr: "בא: 3",
    rtl: "3 :בא"
  },
  {
    what: "the full stop of a Hebrew run",
    runs: [aRun("אב.", hebrew)],
    ltr: ".בא",
    rtl: ".בא"
  },
  {
    what: "Hebrew that counts as English by the rules for plain text",
    runs: [aRun("אב גד.", english)],
    ltr: "דג בא.",
    rtl: ".דג בא"
  }
])("orders $what", ({ runs, ltr, rtl }) => {
  expect(seen(runs, false)).toBe(ltr)
  expect(seen(runs, true)).toBe(rtl)
})

it("orders a line as long as a book", () => {
  // Four characters 50,000 times. Only the length is checked, not the order.
  expect(seen([aRun("א(a)".repeat(50_000))], true)).toHaveLength(200_000)
})
