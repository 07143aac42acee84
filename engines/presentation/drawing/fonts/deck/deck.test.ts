/*
 * Tests how a deck comes by its fonts and picture addresses: which shipped families it needs,
 * which characters call for the machine's fonts, how files are loaded, and what embedded fonts
 * yield. Most cases write a tiny deck with `read`, and `withParts` adds parts that the deck writer
 * isn't asked for. The font files are read from node_modules by relative path, so the tests depend
 * on the working directory.
 */
import { readFileSync } from "node:fs"
import { expect, it } from "vitest"
import { shape, textBox } from "../../../fixtures/deckElements.ts"
import { writeDeck, type Deck } from "../../../fixtures/writeDeck.ts"
import type { PptxSourceModel } from "../../../reading/deck/PptxSourceModel.ts"
import { readPptx } from "../../../reading/deck/readPptx.ts"
import { googleFont, parseFont, provideTestModules } from "../fixtures/readFonts.ts"
import { wrapEot } from "../fixtures/writeEot.ts"
import { faceFamily } from "../names/fontFamilies.ts"
import { FONT_MAPPING } from "../names/fontMappings.ts"
import { faceStyleSuffix } from "../registry/registerFonts.ts"
import { collectPresentationFontFamilies } from "./collectPresentationFontFamilies.ts"
import { createPresentationFontLoader } from "./createPresentationFontLoader.ts"
import { createPresentationMediaReferences } from "./createPresentationMediaReferences.ts"
import { listedStyles } from "./listedStyles.ts"
import { collectForeignScripts, loadSystemFaces } from "./loadSystemFaces.ts"
import { PRESENTATION_FONT_FILES } from "./presentationFontFiles.ts"
import { readEmbeddedFontFaces } from "./readEmbeddedFontFaces.ts"

const SYMBOLS = "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans.ttf"
const BULLETS = "node_modules/@expo-google-fonts/arimo/400Regular/Arimo_400Regular.ttf"

/**
 * `more` is spread last, so a case can bring its own theme.
 */
const read = (slide: Deck["slides"][number], more: Partial<Deck> = {}) =>
  readPptx(writeDeck({ slides: [slide], theme: { majorFont: "", minorFont: "" }, ...more }))

const inFont = (typeface: string) =>
  shape({
    textXml: `<a:bodyPr/><a:p><a:r><a:rPr><a:latin typeface="${typeface}"/></a:rPr><a:t>x</a:t></a:r></a:p>`
  })

it.each([
  { names: "no font", deck: read([textBox("x")]), families: ["Carlito"] },
  { names: "an Office font", deck: read([inFont("Cambria")]), families: ["Carlito", "Caladea"] },
  { names: "a symbol font", deck: read([inFont("WingDings")]), families: ["Carlito", SYMBOLS] },
  { names: "a web font", deck: read([inFont("Lato")]), families: ["Carlito", BULLETS, "Lato"] },
  {
    names: "a font in its theme",
    deck: read([], { theme: { majorFont: "", minorFont: "Georgia" } }),
    families: ["Carlito", "Gelasio"]
  },
  {
    names: "no font for its Arabic",
    deck: read([textBox("سلام")]),
    families: ["Carlito", "DejaVu Sans"]
  }
])("brings what a deck needs that names $names", ({ deck, families }) => {
  // Both sides are sorted, since the result follows the manifest and not the order in which the
  // cases list their families.
  expect(collectPresentationFontFamilies(deck).toSorted()).toEqual(families.toSorted())
})

it("finds the fonts of diagrams, which are no part of the model", () => {
  const deck = withParts(read([textBox("x")]), {
    "ppt/diagrams/drawing1.xml": {
      contentType: "application/vnd.ms-office.drawingml.diagramDrawing+xml",
      content: `<dsp:drawing><a:latin typeface='Georgia'/><a:ea typeface=""/></dsp:drawing>`
    }
  })
  // Georgia stands in single quotes here, which the second half of the typeface pattern reads. It
  // is not shipped itself, but mapped to Gelasio.
  expect(collectPresentationFontFamilies(deck)).toEqual(["Carlito", "Gelasio"])
})

// Hebrew, Arabic and Cyrillic ask for nothing. Kana make the whole text Japanese, with the kana
// put first. Beside Hangul, the Chinese characters and brackets are wanted twice, from a Korean
// and from a simplified Chinese font. The language zh-HK turns the same kind of characters into
// traditional Chinese.
it.each([
  { text: "Ação, שלום, سلام, Привет", scripts: {} },
  { text: "한국", scripts: { korean: "한국" } },
  { text: "日本の「美」", scripts: { japanese: "の日本「美」" } },
  { text: "한국「美」", scripts: { korean: "한국「美」", "simplified-chinese": "「美」" } },
  { text: "中文", language: "zh-HK", scripts: { "traditional-chinese": "中文" } },
  { text: "कท", scripts: { devanagari: "क", thai: "ท" } }
])("asks the machine for fonts for $text", ({ text, language = "en-US", scripts }) => {
  // The East Asian typeface has a Korean name in each case, yet the first case expects no script:
  // characters count in texts, not in names of fonts.
  const textXml = `<a:bodyPr/><a:p><a:r><a:rPr lang="${language}"><a:ea typeface="맑은 고딕"/></a:rPr><a:t>${text}</a:t></a:r></a:p>`
  const found = Array.from(
    collectForeignScripts(read([shape({ textXml })])),
    ([script, characters]) => [script, characters.join("")]
  )
  expect(Object.fromEntries(found)).toEqual(scripts)
})

it("takes of the machine's fonts what the deck shows", async () => {
  provideTestModules()
  const asked: string[] = []
  const faces = await loadSystemFaces(read([textBox("क")]), async (script, style) => {
    asked.push(`${script} ${style}`)
    return googleFont("Poppins_400Regular").slice().buffer
  })
  // Both styles are asked for, though the deck has no bold text. The answer is the same regular
  // file each time, so one face remains.
  expect(asked).toEqual(["devanagari regular", "devanagari bold"])
  // The file has no bold face.
  expect(faces.map(({ name }) => name)).toEqual(["devanagari"])
  // The face is cut down to what is needed: क stays because the deck shows it, ख goes because it
  // doesn't, and A stays although the deck has none.
  const face = await parseFont(new Uint8Array(faces[0]!.data))
  expect(["क", "A", "ख"].map((character) => face.glyphIndex(character) > 0)).toEqual([
    true,
    true,
    false
  ])
})

// Neither a rejected request nor nine bytes that are no font may fail the deck; both just yield no
// faces.
it("does without the machine's fonts when they can't be read", async () => {
  const deck = read([textBox("한국")])
  expect(await loadSystemFaces(deck, () => Promise.reject(new Error("Gone")))).toEqual([])
  expect(await loadSystemFaces(deck, async () => new ArrayBuffer(9))).toEqual([])
})

it("ships the fonts that it names", async () => {
  const shipped = await Promise.all(
    PRESENTATION_FONT_FILES.map(async ({ path }) => {
      const font = await parseFont(new Uint8Array(readFileSync(path)))
      const family = faceFamily(font)!
      // A family that the mapping knows is expected under its mapped name. The filter drops the
      // empty suffix of a regular face, so that no space is left at the end.
      return [FONT_MAPPING[family] ?? family, faceStyleSuffix(font)].filter(Boolean).join(" ")
    })
  )
  // Compared in order, so each manifest entry must name the very face that its path holds.
  expect(shipped).toEqual(PRESENTATION_FONT_FILES.map(({ name }) => name))
})

it("reads a font file once, but again after it failed", async () => {
  const asked: string[] = []
  let isBroken = true
  const load = createPresentationFontLoader(async ({ name }) => {
    asked.push(name)
    if (name === "Caladea" && isBroken) throw new Error("No such file")
    return new Uint8Array([1])
  })
  const styles = ["", " Bold", " Italic", " Bold Italic"]
  const carlito = styles.map((style) => `Carlito${style}`)
  // The second call starts while the first still waits. The loader remembers promises and not
  // results, so the four faces of Carlito are asked for once and the second call adds just DejaVu
  // Sans.
  const [faces] = await Promise.all([load([]), load([SYMBOLS])])
  expect(faces.map(({ name }) => name)).toEqual(carlito)
  expect(asked).toEqual([...carlito, "DejaVu Sans"])
  // One failed face rejects the whole call, but only that face is forgotten.
  await expect(load(["Caladea"])).rejects.toThrow("No such file")
  isBroken = false
  // Emptied in place, because the loader's callback pushes to this very array. Other faces of the
  // family stay remembered, so just the broken one is asked for again.
  asked.length = 0
  await load(["Caladea"])
  expect(asked).toEqual(["Caladea"])
})

// In the first case "a" is left out because it stands outside an embedded font, and "d" because
// its font has no typeface. Entities in names are decoded, and ids may stand in single quotes.
it.each([
  {
    when: "there are some",
    xml: `<p:embeddedFontLst><p:regular r:id="a"/><p:embeddedFont><p:font typeface="B&amp;W"/><p:regular r:id="b"/><p:boldItalic r:id='c'/></p:embeddedFont><p:embeddedFont><p:font/><p:bold r:id="d"/></p:embeddedFont></p:embeddedFontLst>`,
    styles: [
      { typeface: "B&W", suffix: "", id: "b" },
      { typeface: "B&W", suffix: " Bold Italic", id: "c" }
    ]
  },
  { when: "there is no list", xml: `<p:font typeface="A"/><p:bold r:id="d"/>`, styles: [] },
  {
    when: "the list has no end",
    xml: `<p:embeddedFontLst><p:font typeface="A"/><p:bold r:id="d"/>`,
    styles: []
  }
])("lists the embedded fonts when $when", ({ xml, styles }) => {
  expect(listedStyles(xml)).toEqual(styles)
})

// Three styles are listed and one comes out: "bad" holds bytes without the EOT wrapping, and
// "none" links to no part.
it("hands out the fonts that a deck brings along, but for damaged ones", () => {
  const font = Uint8Array.of(1, 2, 3)
  const list = `<p:embeddedFontLst><p:embeddedFont><p:font typeface="Own"/><p:regular r:id="bad"/><p:bold r:id="good"/><p:italic r:id="none"/></p:embeddedFont></p:embeddedFontLst>`
  const type = "application/x-fontdata"
  const deck = withParts(read([], { presentation: list }), {
    "ppt/fonts/bad.fntdata": { contentType: type, content: font },
    "ppt/fonts/good.fntdata": { contentType: type, content: wrapEot(font, 0) }
  })
  const { faces } = readEmbeddedFontFaces(deck)
  expect(faces).toEqual([{ name: "Own Bold", data: font }])
  // The same array, not an equal one: a second call for the same deck gives back what the first
  // one made.
  expect(readEmbeddedFontFaces(deck).faces).toBe(faces)
})

// The bit 0x4 makes a font protected, also together with 0x2 as in 0x6. With 0x8 beside it, as in
// 0xc, it no longer does.
it.each([
  { rights: 0x0, isProtected: false },
  { rights: 0x4, isProtected: true },
  { rights: 0x6, isProtected: true },
  { rights: 0xc, isProtected: false }
])("knows a font that forbids editing by its rights: $rights", ({ rights, isProtected }) => {
  const list = `<p:embeddedFontLst><p:embeddedFont><p:font typeface="Own"/><p:bold r:id="own"/></p:embeddedFont></p:embeddedFontLst>`
  const deck = withParts(read([], { presentation: list }), {
    "ppt/fonts/own.fntdata": {
      contentType: "application/x-fontdata",
      content: wrapEot(Uint8Array.of(1), 0, rights)
    }
  })
  expect(readEmbeddedFontFaces(deck).hasPreviewAndPrintFonts).toBe(isProtected)
})

/**
 * Makes a new object on each call. Addresses are remembered by the identity of a part, so equal
 * bytes in another part get another address.
 */
const part = (contentType: string) => ({ partPath: "x", contentType, bytes: Uint8Array.of(7) })

it("gives each picture one address, and each of them away once", async () => {
  const references = createPresentationMediaReferences()
  const [photo, drawing] = [part("image/jpg"), part("image/x-emf")]
  const href = references.href(photo)
  expect(references.href(photo)).toBe(href)
  expect(references.href(drawing)).toBeUndefined()
  const taken = references.take()
  expect(taken.map((reference) => reference.href)).toEqual([href])
  // The type is the corrected one from the table, not the "image/jpg" that the part states.
  expect(taken[0]!.blob.type).toBe("image/jpeg")
  expect(new Uint8Array(await taken[0]!.blob.arrayBuffer())).toEqual(photo.bytes)
  expect(references.take()).toEqual([])
  // The number goes from 1 to 2, so the refused drawing used none up. The rest of the address
  // stays the same within one set of references.
  expect(references.href(part("image/png"))).toBe(href!.replace(/1$/, "2"))
})

/**
 * A string is stored as its UTF-8 bytes, a byte array as it is.
 */
interface AddedPart {
  readonly contentType: string
  readonly content: string | Uint8Array
}

/** With more parts, to which the presentation links by the names of their files. */
function withParts(
  source: PptxSourceModel,
  parts: Readonly<Record<string, AddedPart>>
): PptxSourceModel {
  const { rawParts = [], relationships, ...graph } = source.packageGraph
  const sourcePartPath = source.presentation.partPath
  // The id is the file name without its extension, so "ppt/fonts/bad.fntdata" is linked as "bad"
  // and a font list can name it by `r:id`. Two parts with the same file name would share an id.
  // The slash in front makes the target start at the root of the package.
  const links = Object.keys(parts).map((path) => ({
    id: /([^/]*)\.\w+$/.exec(path)![1]!,
    type: "font",
    target: `/${path}`
  }))
  const added = Object.entries(parts).map(([partPath, { contentType, content }]) => ({
    kind: "binary" as const,
    partPath,
    contentType,
    bytes: typeof content === "string" ? new TextEncoder().encode(content) : content
  }))
  // Builds a new model around the old one, which stays as it was. The added links stand before the
  // deck's own, so a search from the front meets them first.
  return {
    ...source,
    packageGraph: {
      ...graph,
      rawParts: [...rawParts, ...added],
      relationships: [{ sourcePartPath, relationships: links }, ...relationships]
    }
  }
}
