import { expect, it } from "vitest"
import { createFontMapping } from "./fontMappings.ts"
import { getMappedFont } from "./getMappedFont.ts"

/**
 * ARIAL and arial fold to the same name and the first row keeps it, so Arial gives First.
 */
const mapping = {
  Calibri: "Carlito",
  "MS ゴシック": "Noto Sans CJK JP",
  ARIAL: "First",
  arial: "Second",
  "Arial Black": "Archivo Black"
}

it.each([
  { name: "Calibri", family: "Carlito" },
  { name: "Calibri Light", family: "Carlito" },
  { name: "Calibri-Semi Bold", family: "Carlito" },
  { name: "calibri", family: "Carlito" },
  { name: "Arial Black", family: "Archivo Black" },
  { name: "ＭＳ　ゴシック", family: "Noto Sans CJK JP" },
  { name: "Arial", family: "First" },
  { name: "Unheard Of Extra Light", family: "Unheard Of" },
  { name: "Unheard Of", family: null },
  { name: "Light", family: null },
  { name: "constructor", family: null },
  { name: "", family: null },
  { name: undefined, family: null }
])("draws $name with $family", ({ name, family }) => {
  expect(getMappedFont(name, mapping)).toBe(family)
  // For a name with letters the second answer comes from the cache, where null counts as an answer
  // too.
  expect(getMappedFont(name, mapping)).toBe(family)
})

it("takes a name as long as a novel", () => {
  // Above 200 characters no weight word is cut off, so these 1.2 million end after the plain
  // lookup.
  expect(getMappedFont(" Light".repeat(200_000), mapping)).toBeNull()
})

it("keeps the usual stand-ins beside those that a rendering asks for", () => {
  const mine = createFontMapping({ Arial: "Inter" })
  expect(["Arial", "Cambria"].map((name) => getMappedFont(name, mine))).toEqual([
    "Inter",
    "Caladea"
  ])
})
