/*
 * Checks which Markdown editabilityOf accepts and which reason it gives otherwise, and what
 * toEditableSource cuts off. Most rows set a construct that must be refused beside a similar one
 * that is only code, an escape or an address.
 */
import { expect, it } from "vitest"
import { editabilityOf, toEditableSource } from "./editability.ts"

const fence = "```"

// Four backticks are not closed by three, so the image between them stays code. Backticks later in
// the same line make a span and no fence, so the image after "npm start" counts. Two backslashes
// escape each other and leave the tag standing.
it.each([
  ["# Prices\n\n- a\n  - b\n\n| a |\n| - |\n\n> [x](y) `<b>` *z*", null],
  ["![a](b.png)", "images"],
  ["<IMG src=a>", "images"],
  [`${fence}\n![a](b)\n<b>\n${fence}`, null],
  [`${fence}\`\n${fence}\n![a](b)\n${fence}\`\n`, null],
  [`${fence}npm start${fence} runs it\n\n![a](b)`, "images"],
  ["a <b>c</b>", "html"],
  ["a </b>", "html"],
  ["a \\<b and \\<i>, and !\\[x](y)", null],
  ["a \\\\<b>", "html"],
  ["<https://a.test/?b=c> and <nora@a.test>", null],
  ["a ` <b> ` c", null],
  ["a ` b\n\n<b> ` c", "html"],
  ["see [^1]", "footnotes"],
  ["see [^]", "footnotes"],
  ["1. a\n   - b", "nested_numbered_list"],
  ["1. a\n\nb\n\n  - c", null]
])("tells whether the editor keeps %j as it is", (text, reason) => {
  expect(editabilityOf(text, { strict: false })).toEqual(
    reason === null ? { kind: "editable" } : { kind: "not_editable", reason }
  )
})

it("takes an ampersand for something to lose only where it is told to", () => {
  expect(editabilityOf("fish & chips", { strict: true })).toMatchObject({ reason: "entities" })
  expect(editabilityOf("fish & chips", { strict: false })).toEqual({ kind: "editable" })
})

it("takes no words for people away with what is for programs", () => {
  expect(toEditableSource("---\ntitle: Cod\n---\n# Cod\n")).toBe("# Cod\n")
  const framed = "---\n\nCod is dear.\n\n---\n\nHerring isn't.\n"
  expect(toEditableSource(framed)).toBe(framed)
})

it("reads a text of backticks in no time", () => {
  // Lengths go from 1 to 90 and begin again, so the next run of the same length is always 90 runs
  // ahead.
  const text = Array.from({ length: 20_000 }, (_, index) => "`".repeat((index % 90) + 1)).join("a")
  const begun = performance.now()
  editabilityOf(text, { strict: false })
  expect(performance.now() - begun).toBeLessThan(1000)
})
