/*
 * Checks the path from registered faces to drawn and measured text, with made-up fonts instead of
 * files. Each test registers its faces in a chosen order, since that order decides who keeps a
 * name, and then asks the map, the resolver or the measurer. Faces are compared by identity, so
 * two of the same family stay distinct.
 */
import { expect, it } from "vitest"
import { aFont } from "../fixtures/aFont.ts"
import { buildReverseMapping, createFontMapping } from "../names/fontMappings.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import { createRendererContext } from "../RendererContext.ts"
import { createWarningLogger } from "../WarningLogger.ts"
import { buildOpentypeSetupFromState } from "./createOpentypeSetup.ts"
import { createOpentypeSetupState, registerParsedFont } from "./registerFonts.ts"

type Entry = ParsedFont | readonly [name: string, font: ParsedFont]

/**
 * Needs at least one entry, because without faces the setup is null. A pair gives its face an
 * explicit name besides those that the face has itself.
 */
function setUp(...entries: readonly Entry[]) {
  const mapping = createFontMapping()
  const reverseMap = buildReverseMapping(mapping)
  const state = createOpentypeSetupState()
  for (const entry of entries) {
    // A bare face has a glyphIndex and a pair has none, which tells the two apart.
    const [name, font] = "glyphIndex" in entry ? [undefined, entry] : entry
    registerParsedFont(font, reverseMap, state, name)
  }
  return { ...buildOpentypeSetupFromState(state, mapping)!, fonts: state.fonts }
}

const carlito = aFont("Carlito")
const carlitoBold = aFont("Carlito", { bold: true })
const inter = aFont("Inter")
/**
 * Same family and style as the first Carlito, to show which of two equal claims wins.
 */
const other = aFont("Carlito")

it.each([
  { when: "the regular face comes second", fonts: [carlitoBold, carlito], serves: carlito },
  { when: "there is only a bold one", fonts: [carlitoBold], serves: carlitoBold },
  { when: "two regular ones come", fonts: [carlito, other], serves: carlito }
])("serves a family's name when $when", ({ fonts, serves }) => {
  const names = setUp(...fonts).fonts
  expect(names.get("Carlito")).toBe(serves)
  // And the font of decks that it stands in for.
  expect(names.get("Calibri")).toBe(serves)
})

it("names styled faces after their style, and as the caller says", () => {
  const slanted = aFont("Carlito", { bold: true, italic: true })
  // The bold face gets the plain name Their Own, because an explicit name counts as a regular
  // claim whatever the style.
  const { fonts } = setUp(slanted, ["Their Own", carlitoBold])
  expect(fonts.get("Carlito Bold Italic")).toBe(slanted)
  expect(fonts.get("Their Own")).toBe(carlitoBold)
})

it("draws with the font that a deck brings along, not with one that looks like it", () => {
  const brought = aFont("Be Vietnam Pro")
  // Inter comes first and takes the name Be Vietnam Pro as a look-alike; the brought font then
  // claims it as its own and replaces Inter.
  const { fontResolver } = setUp(["Inter", inter], ["Be Vietnam Pro", brought])
  expect(fontResolver.resolveFont("Be Vietnam Pro", null)).toBe(brought)
  // And emboldens it rather than changing to the other.
  expect(fontResolver.resolveVariantFont!("Be Vietnam Pro", true, false)).toBeNull()
})

it("finds faces by family, East Asian family and style", () => {
  const { fontResolver } = setUp(carlito, carlitoBold, inter)
  // Without any name the first registered face serves, but an unknown name alone gives null.
  expect(fontResolver.resolveFont(null, null)).toBe(carlito)
  expect(fontResolver.resolveFont("Unheard Of", "Inter")).toBe(inter)
  expect(fontResolver.resolveFont("Unheard Of", null)).toBeNull()
  // Calibri Bold isn't registered, so the mapping leads to Carlito Bold; for italic there is no
  // Carlito Italic to find.
  expect(fontResolver.resolveVariantFont!("Calibri", true, false)).toBe(carlitoBold)
  expect(fontResolver.resolveVariantFont!("Calibri", false, true)).toBeNull()
})

it("cuts a text where its own face lacks characters", () => {
  const latin = aFont("Carlito", { characters: "ab " })
  const wide = aFont("DejaVu Sans", { characters: "ab שלום→" })
  const { fontResolver, measurer } = setUp(latin, wide)
  // The accent stays with its b although the Latin face lacks it. The arrow goes to the only face
  // that has it.
  const pieces = fontResolver.splitByFace!("ab שלום b\u0301→한", { latin, eastAsian: latin })
  expect(pieces).toEqual([
    { text: "ab ", font: latin },
    { text: "שלום", font: wide },
    { text: " b\u0301", font: latin },
    { text: "→", font: wide },
    { text: "한", font: null }
  ])
  // No face has the last one, which then is as wide as it is high.
  const sum = 10 * 0.5 + 1
  // At 75 points an em is 100 pixels here: ten characters of half an em and one of a whole em make
  // 6 em, or 600 pixels.
  expect(measurer.measureTextWidth("ab שלום b→한", 75, false, "Calibri")).toBeCloseTo(sum * 100)
})

it("reports a missing font once in each rendering", () => {
  const { measurer } = setUp(carlito)
  for (let rendering = 0; rendering < 2; rendering++) {
    // The measurer stays the same while each round gets a new context, so the second warning shows
    // that reported names belong to the context.
    const context = createRendererContext({ warningLogger: createWarningLogger("collect") })
    // Calibri is served by Carlito and isn't reported; the repeated name is reported once.
    for (const name of ["Unheard Of", "Calibri", "Unheard Of"]) {
      measurer.measureTextWidth("a", 10, false, name, null, context)
    }
    expect(context.warningLogger.warnings).toEqual([
      { feature: "font.notFound", message: 'Font not found: "Unheard Of"' }
    ])
  }
})

const boldCalibri = (...entries: readonly Entry[]) =>
  setUp(...entries).measurer.resolveBoldFont("Calibri")

it("prefers a bold face of the font itself to one of its stand-in", () => {
  const [spaced, joined] = [aFont("A", { bold: true }), aFont("B", { bold: true })]
  // The spaced name is asked for first, so it wins although it was registered last.
  expect(boldCalibri(carlitoBold, ["Calibri-Bold", joined], ["Calibri Bold", spaced])).toBe(spaced)
  expect(boldCalibri(carlitoBold, ["Calibri-Bold", joined])).toBe(joined)
  expect(boldCalibri(carlitoBold)).toBe(carlitoBold)
  // Only the regular Carlito is there, and it must not be passed off as a bold face.
  expect(boldCalibri(carlito)).toBeNull()
})

it.each([
  { what: "its own font", text: "ab", exact: true, family: "Carlito" },
  { what: "a font of the same widths", text: "ab", exact: true, family: "Calibri" },
  { what: "a font that only looks like it", text: "ab", exact: false, family: "Corbel" },
  { what: "a missing font", text: "ab", exact: false, family: "Unheard Of" },
  { what: "no text", text: "", exact: true, family: "Unheard Of" },
  { what: "a character that it lacks", text: "ab→", exact: false, family: "Carlito" },
  { what: "italic text", text: "ab", exact: false, family: "Carlito", italic: true },
  { what: "bold text with a bold face", text: "ab", exact: true, family: "Carlito", bold: true },
  { what: "bold text without one", text: "ab", exact: false, family: "Inter", bold: true },
  { what: "a heavy face", text: "ab", exact: true, family: "Archivo Black", bold: true },
  { what: "Chinese without its font", text: "a中", exact: false, family: "Carlito" }
])("measures $what exactly: $exact", ({ text, exact, family, bold = false, italic = false }) => {
  // Carlito has both weights but only two letters, Inter has no bold face, and Archivo Black is
  // heavy by itself, so bold text in it needs no other face.
  const { measurer } = setUp(
    aFont("Carlito", { characters: "ab" }),
    aFont("Carlito", { bold: true, characters: "ab" }),
    inter,
    aFont("Archivo Black")
  )
  // No East Asian family is given, so a Chinese character has no exact face and fails the whole
  // text.
  expect(measurer.measuresExactly(text, bold, italic, family, null)).toBe(exact)
})
