/*
 * Checks how a run's text is cut by capitals, script and emoji, and which font list is written for
 * it. Pieces are flattened to short strings, so that text and offset or slot are compared
 * together.
 */
import { expect, it } from "vitest"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import { buildFontFamilyValue } from "./buildFontFamilyValue.ts"
import { capsParts } from "./capsParts.ts"
import { splitByScript } from "./splitByScript.ts"

// With small capitals, "b" becomes "B" at 0.8, while "ß" keeps its form and returns to full size.
// Raised text is 2/3 as large, rounded here to 0.67.
it.each([
  { cap: "small", baseline: 0, parts: ["A 0 1", "B 1 0.8", "ß 2 1"] },
  { cap: "all", baseline: 0, parts: ["ABß 0 1"] },
  { cap: undefined, baseline: 30, parts: ["Abß 0 0.67"] }
] as const)("draws capitals: $cap, raised by $baseline", ({ cap, baseline, parts }) => {
  const drawn = capsParts("Abß", { ...(cap && { cap }), baseline })
  expect(drawn.map(({ text, offset, scale }) => `${text} ${offset} ${+scale.toFixed(2)}`)).toEqual(
    parts
  )
})

// The comma, the digit and the blanks behind Hebrew stay with it, but behind Japanese only the
// blank does.
it("cuts a text where another of a run's fonts draws on", () => {
  const stretches = splitByScript("PDF סוף, 2 日本 x").map(({ text, slot }) => `${slot}:${text}`)
  expect(stretches).toEqual(["latin:PDF ", "complex:סוף, 2 ", "eastAsian:日本 ", "latin:x"])
})

// A bare ☎ stays among the text; with a variation selector it stands alone.
it.each([
  { text: "👍🏽👩‍⚕️ 🏳️‍🌈", stretches: ["👍🏽", "👩‍⚕️", " ", "🏳️‍🌈"] },
  { text: "🇩🇪🇫🇷1️⃣2 🏴󠁧󠁢󠁥󠁮󠁧󠁿", stretches: ["🇩🇪", "🇫🇷", "1️⃣", "2 ", "🏴󠁧󠁢󠁥󠁮󠁧󠁿"] },
  { text: "☎ ⚠ ©, ☎️", stretches: ["☎ ⚠ ©, ", "☎️"] }
])("keeps each emoji whole and apart: $text", ({ text, stretches }) => {
  expect(splitByScript(text).map(({ text }) => text)).toEqual(stretches)
})

it("names a font, its stand-ins and its kind, each once", () => {
  const context = createRendererContext()
  expect(buildFontFamilyValue(["Cambria", "", "Cambria", `A"'b`], context)).toBe(
    `'Cambria', 'Caladea', 'A&quot;\\'b', serif`
  )
  // Without a usable name there is no generic family either.
  expect(buildFontFamilyValue([null, ""], context)).toBeNull()
})
