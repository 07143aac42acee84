/*
 * Feeds `readPptx` decks that `writeDeck` builds in memory and checks the model, the diagnostics
 * or the error that comes back. Many cases go through `read`, which fills in a one-slide deck, and
 * those on shape ids through `repaired`, which looks at the bytes left in the package graph. Later
 * cases use damaged or very large input to hold the reader to its limits, and the last table
 * resolves relationship targets without a deck.
 */
import { strToU8, zipSync } from "fflate"
import { describe, expect, it } from "vitest"
import {
  decodeXml,
  partBytesAt,
  resolveInternalRelationshipTarget
} from "../../../office-files/index.ts"
import { group, picture, shape, textBox } from "../../fixtures/deckElements.ts"
import { writeDeck, type Deck } from "../../fixtures/writeDeck.ts"
import { flattenSourceShapeTree } from "../shapes/flattenSourceShapeTree.ts"
import { readPptx } from "./readPptx.ts"

const LINKS = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
const SLIDE = "ppt/slides/slide1.xml"
/**
 * The spread comes last, so a test that passes `slides` replaces the "Hello" slide, and one that
 * passes only `parts` keeps it.
 */
const read = (deck: Partial<Deck>) => readPptx(writeDeck({ slides: [[textBox("Hello")]], ...deck }))
const textsOf = (deck: ReturnType<typeof readPptx>) =>
  deck.slides.flatMap(({ shapes }) =>
    flattenSourceShapeTree(shapes).flatMap((node) =>
      node.kind === "shape"
        ? (node.textBody?.paragraphs ?? []).flatMap(({ runs }) => runs.map(({ text }) => text))
        : []
    )
  )

/**
 * The message is undefined when nothing was reported. The 12 is the length of the empty tag
 * searched for, so `xml` starts right behind it, at the first shape written.
 */
const repaired = (shapes: string) => {
  const model = read({ slides: [[shapes]] })
  const xml = decodeXml(partBytesAt(model.packageGraph, SLIDE)!)
  return {
    message: model.diagnostics[0]?.message,
    xml: xml.slice(xml.indexOf("<p:grpSpPr/>") + 12)
  }
}
/**
 * A bare ">" is legal inside an attribute value, so this name would mislead a scan that takes the
 * first ">" for the end of the tag.
 */
const sp = (id: number) => `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="a > b"/></p:nvSpPr></p:sp>`
/**
 * One group takes three ids: `copy(20, 4)` gives group 20, shape 4 and connector 21, whose start
 * names shape 4.
 */
const copy = (group: number, id: number) =>
  `<p:grpSp><p:nvGrpSpPr><p:cNvPr id="${group}"/></p:nvGrpSpPr>${sp(id)}<p:cxnSp><p:nvCxnSpPr><p:cNvPr id="${group + 1}"/><p:cNvCxnSpPr><a:stCxn id="${id}" idx="0"/></p:cNvCxnSpPr></p:nvCxnSpPr></p:cxnSp></p:grpSp>`

it("links slides, layouts, masters and themes, and keeps every part as it was", () => {
  const deck: Deck = {
    slides: [{ shapes: [picture(new Uint8Array([1, 2]))], layout: 1 }, [textBox("Two")]],
    layouts: [{ name: "First" }, { type: "titleOnly" }],
    size: [10, 5]
  }
  const model = readPptx(writeDeck(deck))
  // The size is given in inches, at 914400 EMU each: 10 becomes 9144000 and 5 becomes 4572000.
  expect(model.presentation).toMatchObject({
    slideSize: { width: 9144000, height: 4572000 },
    slidePartPaths: ["ppt/slides/slide1.xml", "ppt/slides/slide2.xml"]
  })
  expect(model.slides.map(({ layoutPartPath }) => layoutPartPath)).toEqual([
    "ppt/slideLayouts/slideLayout2.xml",
    "ppt/slideLayouts/slideLayout1.xml"
  ])
  expect(model.slideLayouts[1]).toMatchObject({
    type: "titleOnly",
    masterPartPath: model.slideMasters[0]!.partPath
  })
  expect(model.slideMasters[0]!.themePartPath).toBe(model.themes[0]!.partPath)
  expect(model.packageGraph.media).toEqual([
    { partPath: "ppt/media/image6.png", contentType: "image/png", bytes: new Uint8Array([1, 2]) }
  ])
  expect(model.diagnostics).toEqual([])
})

it("reads a strict file like a usual one", () => {
  const slides = [[textBox("Hello"), group([shape({ paint: "<a:noFill/>" })])]]
  const { packageGraph: _, ...usual } = read({ slides })
  const { packageGraph: __, ...strict } = read({ slides, isStrict: true })
  expect(strict).toEqual(usual)
})

it("finds the presentation by its type, and each type by its part or extension", () => {
  // A null removes the part from the written package. Without the root relationships,
  // `locatePresentationPart` has only the content type overrides to go by.
  const model = read({ parts: { "_rels/.rels": null, "ppt/media/photo.PNG": new Uint8Array(3) } })
  expect(textsOf(model)).toEqual(["Hello"])
  expect(model.packageGraph.parts).toContainEqual({
    partPath: SLIDE,
    contentType: "application/vnd.openxmlformats-officedocument.presentationml.slide+xml"
  })
  expect(model.packageGraph.media.map(({ partPath }) => partPath)).toEqual(["ppt/media/photo.PNG"])
})

describe("shapes that share an id", () => {
  it("leaves the first its id and all other bytes as they were", () => {
    // The shapes hold 4, 4 and 7, so the next free id is 8. The comment repeats the text of the
    // attribute and must survive, which a plain search and replace would not manage.
    const { message, xml } = repaired(`${sp(4)}<!-- id="4" -->${sp(4)}${sp(7)}`)
    expect(xml.startsWith(`${sp(4)}<!-- id="4" -->${sp(8)}${sp(7)}</p:spTree>`)).toBe(true)
    expect(message).toBe(
      "drawing part 'ppt/slides/slide1.xml' had duplicate shape ids, renumbered '4' -> '8'"
    )
  })

  it("finds them whatever stands between name and id", () => {
    // The line break and tab keep `firstId` from matching, so the id has to come from
    // `readAttribute`.
    expect(repaired(sp(4) + sp(4).replace("cNvPr id", "cNvPr\n\tid")).message).toContain(
      "'4' -> '5'"
    )
  })

  it("renames a shape in both branches of an alternate content", () => {
    const alternate = (id: number) =>
      `<mc:AlternateContent><mc:Choice Requires="new">${sp(id)}</mc:Choice><mc:Fallback>${sp(id)}</mc:Fallback></mc:AlternateContent>`
    // Id 4 is written twice here, so the quick text check sees a repeat, but only one branch
    // counts and nothing is renamed.
    expect(repaired(alternate(4) + sp(5)).message).toBeUndefined()
    // The shape in the taken branch becomes 5, and its twin in the other branch has to follow.
    expect(repaired(sp(4) + alternate(4)).xml.startsWith(sp(4) + alternate(5))).toBe(true)
  })

  it("keeps a copied group's connectors with its own shapes", () => {
    // The highest id in use is 21, the second connector, so the second shape 4 becomes 22 and that
    // connector's start moves with it. The first group keeps its 4.
    expect(repaired(copy(10, 4) + copy(20, 4)).xml.startsWith(copy(10, 4) + copy(20, 22))).toBe(
      true
    )
  })
})

it.each([
  {
    what: "a slide that isn't there",
    parts: { [SLIDE]: null },
    code: "part-missing",
    message: `part '${SLIDE}' referenced by the package graph is missing`
  },
  {
    what: "a slide that is something else",
    parts: { [SLIDE]: "<p:notes/>" },
    code: "part-root-unexpected",
    message: `part '${SLIDE}' does not have the expected <sld> root`
  }
])("goes on without $what", ({ parts, code, message }) => {
  const model = read({ slides: [[textBox("One")], [textBox("Two")]], parts })
  expect(textsOf(model)).toEqual(["Two"])
  // The path stays in the list although no slide was read for it, so the list can be longer than
  // `slides`.
  expect(model.presentation.slidePartPaths).toHaveLength(2)
  expect(model.diagnostics).toEqual([
    { severity: "warning", code, message, handle: { partPath: SLIDE } }
  ])
})

it("gives a slide one place, however often the deck lists it", () => {
  const entries = [1, 2, 3, 4].map((id) => `<p:sldId r:id="rId${id}"/>`).join("")
  const presentation = `<p:presentation xmlns:r="r"><p:sldIdLst>${entries.repeat(2)}</p:sldIdLst></p:presentation>`
  const { slidePartPaths } = read({ parts: { "ppt/presentation.xml": presentation } }).presentation
  expect(slidePartPaths.filter((partPath) => partPath === SLIDE)).toEqual([SLIDE])
})

describe("what can't be read fails with one clear error", () => {
  it.each([
    { what: "no archive", bytes: strToU8("a text"), message: /archive/ },
    { what: "another archive", bytes: zipSync({ "a.txt": strToU8("a") }), message: /presentation/ },
    {
      what: "a broken part",
      bytes: writeDeck({ slides: [[]], parts: { [SLIDE]: "<p:sld>" } }),
      message: /slide1\.xml/
    },
    {
      what: "an archive that would fill the memory",
      bytes: zipSync({ "a.bin": new Uint8Array(60_000_000) }),
      message: /unpacks/
    }
  ])("$what", ({ bytes, message }) => {
    expect(() => readPptx(bytes)).toThrow(
      expect.objectContaining({ name: "PptxReadError", message: expect.stringMatching(message) })
    )
  })

  // 1000 slides times 6000 layout shapes make 6,000,000 drawings, over the 5,000,000 that
  // `checkTemplateDrawings` lets pass, though the file stores those shapes once.
  it.each([
    { what: "more XML than allowed", options: { maxXmlBytes: 1000 } },
    {
      what: "a layout that draws thousands of shapes on each of a thousand slides",
      deck: {
        slides: Array.from({ length: 1000 }, () => []),
        layouts: [{ shapes: ["<p:sp/>".repeat(6000)] }]
      }
    },
    {
      what: "a million elements in a part that only some slides need",
      deck: { parts: { "ppt/tableStyles.xml": "<a/>".repeat(1_100_000) } }
    }
  ])("$what", ({ options, deck }) => {
    expect(() => readPptx(writeDeck({ slides: [[]], ...deck }), options)).toThrow(
      expect.objectContaining({ name: "PptxXmlLimitError" })
    )
  })
})

/**
 * Spreading a list into a call, as in `push(...items)`, puts each item on the stack and throws a
 * RangeError when there are too many. Code that reads children has to loop instead.
 */
const MANY = 150_000
// In the second row 5000 shapes stand beside 150,000 branches. Searching the branches again for
// each shape would take 750 million steps.
it.each([
  {
    what: "alternative drawings",
    shapes: `<mc:AlternateContent><mc:Choice>${"<p:sp/>".repeat(MANY)}</mc:Choice></mc:AlternateContent>`
  },
  {
    what: "branches beside shapes that share an id",
    shapes: `<mc:AlternateContent>${`<mc:Choice Requires="new"/>`.repeat(MANY)}<mc:Choice>${sp(4).repeat(5000)}</mc:Choice></mc:AlternateContent>`
  },
  {
    what: "bullets in one paragraph",
    shapes: `<p:sp><p:txBody><a:p>${"<a:pPr><a:buChar/></a:pPr>".repeat(MANY)}</a:p></p:txBody></p:sp>`
  },
  {
    what: "unknown properties",
    shapes: `<p:sp><p:nvSpPr><p:cNvPr>${"<a:new/>".repeat(MANY)}</p:cNvPr></p:nvSpPr></p:sp>`
  }
])("reads more $what than a call takes arguments", ({ shapes }) => {
  expect(read({ slides: [[shapes]] }).slides[0]!.shapes.length).toBeGreaterThan(0)
})

// Targets are relative to the folder of `SLIDE`: `./a/../b.xml` stays in ppt/slides, surplus `..`
// stops at the package root, and an external link has no part to name.
it.each([
  { target: "../media/image1.png", resolved: "ppt/media/image1.png" },
  { target: "/ppt/media/image2.png", resolved: "ppt/media/image2.png" },
  { target: "./a/../b.xml", resolved: "ppt/slides/b.xml" },
  { target: "../../../../x.xml", resolved: "x.xml" },
  { target: "http://a.example/", targetMode: "External" as const, resolved: undefined }
])("follows $target", ({ resolved, ...link }) => {
  const relationship = { id: "rId1", type: `${LINKS}/image`, ...link }
  expect(resolveInternalRelationshipTarget(SLIDE, relationship)).toBe(resolved)
})
