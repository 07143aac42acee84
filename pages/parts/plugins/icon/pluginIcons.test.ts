/*
 * Checks how pixel rows merge into rectangles, which message a faulty icon gets, and that unknown
 * variants give no drawing.
 */
import { expect, it } from "vitest"
import { checkPixels } from "./checkPixels.ts"
import { getPluginIconDrawing } from "./getPluginIconDrawing.ts"
import { getPluginIconPaths } from "./getPluginIconPaths.ts"

const nothing = ".".repeat(16)
/**
 * Fills up to 16 rows with empty ones, so that a case fails for its given rows and not for their
 * number.
 */
const rows = (...first: unknown[]) => [
  ...first,
  ...Array.from({ length: 16 - first.length }, () => nothing)
]

// The third outline run starts at 2 instead of 1, so it opens a second rectangle, while the fill
// goes on through all three rows.
it("draws equal runs below each other as one rectangle", () => {
  expect(getPluginIconPaths([".OO.F", ".OO.F", "..O.F"])).toEqual({
    outline: "M1 0h2v2h-2zM2 2h1v1h-1z",
    fill: "M4 0h1v3h-1z"
  })
})

// `toThrow` with a string looks for a part of the message, so the rule in front needn't be
// repeated. "OOOp" is also too short, but the stray character is reported first.
it.each([
  { pixels: [nothing], says: "; it has 1 row." },
  { pixels: rows(7), says: "; row 1 is not a string." },
  { pixels: rows(nothing, "OOOp"), says: '; row 2 has "p".' },
  { pixels: rows("OOO"), says: "; row 1 has 3." },
  { pixels: rows(), says: '"pixels" draws nothing: paint some pixels with O, F or P.' }
])("tells the author: $says", ({ pixels, says }) => {
  expect(() => checkPixels(pixels)).toThrow(says)
})

it("has no drawing for a colour that it does not know", () => {
  expect(getPluginIconDrawing({ variant: "toString", glyph: "plugin" })).toBeNull()
})
