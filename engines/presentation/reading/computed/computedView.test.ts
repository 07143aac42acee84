/*
 * Tests the computed views from end to end: each deck is written as a file by the fixtures, read
 * back and computed, and the checks look at the resulting slides. They cover which slides appear,
 * where backgrounds, drawings and placeholder positions come from, group fills, links, and
 * templates shown alone. The helpers at the top reduce a result to short lists, so that an
 * expectation shows order as well as content.
 */
import { describe, expect, it } from "vitest"
import { group, picture, placeholder, shape, textBox } from "../../fixtures/deckElements.ts"
import { type Deck, writeDeck } from "../../fixtures/writeDeck.ts"
import { readPptx } from "../deck/readPptx.ts"
import { resolveComputedRelationships } from "../inherited/relationships/resolveComputedRelationships.ts"
import type { ComputedElement, ComputedSlide } from "./ComputedView.ts"
import { createComputedTemplateView } from "./createComputedTemplateView.ts"
import { createComputedView } from "./createComputedView.ts"

const solid = (color: string) => `<a:solidFill><a:srgbClr val="${color}"/></a:solidFill>`
const picturePart = { path: "ppt/media/a.png", content: new Uint8Array([1]) }

function compute(deck: Deck, options?: Parameters<typeof createComputedView>[1]) {
  return createComputedView(readPptx(writeDeck(deck)), options).slides
}

/**
 * For decks whose first slide is the one under test; the assertion holds as long as that slide can
 * be found.
 */
const slideOf = (deck: Deck): ComputedSlide => compute(deck)[0]!
/**
 * Gives a shape's text with its runs joined, and the kind for other elements, so one list shows
 * both the drawing order and what is missing.
 */
const textsOf = (elements: readonly ComputedElement[]) =>
  elements.map((element) =>
    element.kind === "shape"
      ? (element.textBody?.paragraphs
          .flatMap(({ runs }) => runs.map(({ text }) => text))
          .join("") ?? "")
      : element.kind
  )

describe("the choice of slides", () => {
  // The deck lists three slides, but the part of the second is taken out, which leaves a gap in
  // the numbers.
  const deck = { slides: [[], [], []], parts: { "ppt/slides/slide2.xml": null } }
  const numbers = (slides?: readonly number[]) =>
    compute(deck, slides && { slides }).map(({ slideNumber }) => slideNumber)

  it("follows the deck, and a missing slide keeps its number", () => {
    expect(numbers()).toEqual([1, 3])
    // Repeated numbers count once and the order asked for is ignored. 0 and 4 lie outside the
    // three slides and are skipped without an error.
    expect(numbers([3, 1, 3, 0, 4])).toEqual([1, 3])
  })
})

const background = (color: string) => `<p:bgPr>${solid(color)}<a:effectLst/></p:bgPr>`

/**
 * One digit stands for a whole colour, so "2" becomes 222222 and tells at once which part won.
 */
const backgroundOf = (digit: string | undefined) =>
  digit === undefined ? {} : { background: background(digit.repeat(6)) }

/**
 * A gradient stop in the placeholder colour `phClr`, which the reference has to replace. Positions
 * and shades are in thousandths of a percent, so 50000 is half.
 */
const stop = (position: number, shade: number) =>
  `<a:gs pos="${position}"><a:schemeClr val="phClr"><a:shade val="${shade}"/></a:schemeClr></a:gs>`

describe("backgrounds", () => {
  it.each([
    { has: { slide: "1", layout: "2", master: "3" }, layer: "slide", color: "#111111" },
    { has: { layout: "2", master: "3" }, layer: "layout", color: "#222222" },
    { has: { master: "3" }, layer: "master", color: "#333333" },
    { has: {}, layer: undefined, color: undefined }
  ])("come from the nearest part: $layer", ({ has, layer, color }) => {
    // The rows have different keys, so the type is widened to let the missing ones be read as
    // undefined.
    const { slide, layout, master }: Partial<Record<"slide" | "layout" | "master", string>> = has
    const found = slideOf({
      slides: [backgroundOf(slide)],
      layouts: [backgroundOf(layout)],
      master: backgroundOf(master)
    })
    expect(found.background?.sourceLayer).toBe(layer)
    // The last row has no background anywhere, so there is no fill to compare.
    if (color)
      expect(found.background).toMatchObject({ kind: "fill", fill: { color: { hex: color } } })
  })

  it("keep the gradient of the theme, in the colour of the reference", () => {
    // The gradient comes second in the list, after a plain black fill, so a reference that took
    // the wrong entry would fail on the kind.
    const fills = `<a:bgFillStyleLst>${solid("000000")}<a:gradFill><a:gsLst>${stop(0, 100000)}${stop(100000, 50000)}</a:gsLst></a:gradFill></a:bgFillStyleLst>`
    const { background } = slideOf({
      slides: [[]],
      master: { background: `<p:bgRef idx="1002"><a:schemeClr val="accent1"/></p:bgRef>` },
      theme: { colors: { accent1: "4F81BD" }, formatScheme: `<a:fmtScheme>${fills}</a:fmtScheme>` }
    })
    // The first stop has a shade of 100000 and keeps the accent as it is; the second, at 50000,
    // has to come out darker.
    expect(background).toMatchObject({
      kind: "styleReference",
      index: 1002,
      color: { hex: "#4F81BD" },
      fill: {
        kind: "gradient",
        stops: [{ color: { hex: "#4F81BD" } }, { color: { hex: "#385D8A" } }]
      }
    })
  })

  it("find their pictures among the links of their own part", () => {
    // Only the master's links are given this "rId9", so the picture is found just when the lookup
    // starts from the master and not from the slide.
    const { background } = slideOf({
      slides: [[]],
      master: {
        background: `<p:bgPr><a:blipFill><a:blip r:embed="rId9"/></a:blipFill></p:bgPr>`
      },
      parts: {
        [picturePart.path]: picturePart.content,
        "ppt/slideMasters/_rels/slideMaster1.xml.rels": `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId9" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/image" Target="../media/a.png"/></Relationships>`
      }
    })
    expect(background).toMatchObject({
      sourceLayer: "master",
      fill: { kind: "image", media: { partPath: picturePart.path } }
    })
  })
})

/**
 * Layout and master also carry placeholders with the text "prompt". It appears in none of the
 * expected lists, which shows that these are not drawn on a slide.
 */
const deckWithDrawings = (slide: string, layout: string): Deck => ({
  slides: [{ shapes: [textBox("slide")], attributes: slide }],
  layouts: [{ shapes: [textBox("layout"), placeholder("", "prompt")], attributes: layout }],
  master: { shapes: [placeholder(`type="title"`, "prompt"), textBox("master")] }
})

describe("drawings of layout and master", () => {
  const hidden = `showMasterSp="0"`

  it.each([
    { when: "lie below the slide's", slide: "", layout: "", texts: ["master", "layout", "slide"] },
    {
      when: "stay away from a layout without its master's",
      slide: "",
      layout: hidden,
      texts: ["layout", "slide"]
    },
    { when: "stay away from a slide without them", slide: hidden, layout: "", texts: ["slide"] }
  ])("$when", ({ slide, layout, texts }) => {
    expect(textsOf(slideOf(deckWithDrawings(slide, layout)).elements)).toEqual(texts)
  })
})

const atInch = (x: number) => ({ at: [x, 0, 1, 1] as const })

/**
 * The file counts in EMU, 914400 to the inch.
 */
const emuOf = (x: number) => x * 914400

describe("placeholders", () => {
  // Each place has its own distance in inches, so an offset alone tells which counterpart was
  // used: 1 to 3 are the layout's, 5 to 7 the master's. The layout's footer has no place of its
  // own.
  const layoutAndMaster = {
    layouts: [
      {
        shapes: [
          shape({ placeholder: `type="title"`, ...atInch(1), paint: solid("FF0000") }),
          shape({ placeholder: `idx="1"`, ...atInch(2) }),
          shape({ placeholder: `type="body" idx="2"`, ...atInch(3) }),
          shape({ placeholder: `type="ftr" idx="11"` })
        ]
      }
    ],
    master: {
      shapes: [
        shape({ placeholder: `type="title"`, ...atInch(5) }),
        shape({ placeholder: `type="body"`, ...atInch(6) }),
        shape({ placeholder: `type="ftr" idx="3"`, ...atInch(7) })
      ]
    }
  }
  // Gives false or undefined for an element without a place, so a lost position fails the
  // comparison instead of dropping out of the list.
  const offsets = (...placeholders: readonly string[]) =>
    slideOf({
      ...layoutAndMaster,
      slides: [placeholders.map((attributes) => placeholder(attributes, "text"))]
    }).elements.map((element) => "transform" in element && element.transform?.offsetX)

  // In the third row "chart" with index 9 has no match by index or type and still gets 3, since
  // `idx="1"` has already taken 2. In the last row the index is the largest of 32 bits, and the
  // body goes to the master's 6 although the layout has a body at 3.
  it.each([
    { when: "by index", placeholders: [`type="pic" idx="2"`], places: [3] },
    { when: "not by an index of another kind", placeholders: [`type="body"`], places: [6] },
    {
      when: "by type where one is left",
      placeholders: [`idx="1"`, `type="chart" idx="9"`],
      places: [2, 3]
    },
    {
      when: "the master's where the layout has no place",
      placeholders: [`type="ftr" idx="11"`],
      places: [7]
    },
    {
      when: "the master's when they are orphans",
      placeholders: [`idx="1"`, `type="body" idx="4294967295"`],
      places: [2, 6]
    }
  ])("take the place of their counterpart: $when", ({ placeholders, places }) => {
    expect(offsets(...placeholders)).toEqual(places.map(emuOf))
  })

  it("are left out when empty, but for those that paint", () => {
    const slides = [
      [
        placeholder(`type="title"`),
        placeholder(`idx="1"`),
        placeholder(`type="body" idx="2"`),
        group([placeholder(`type="body" idx="7"`)])
      ]
    ]
    const kept = (keepEmptyPlaceholders: boolean) =>
      compute({ ...layoutAndMaster, slides }, { keepEmptyPlaceholders })[0]!.elements.map(
        ({ sourceNode }) => ("placeholder" in sourceNode ? sourceNode.placeholder : sourceNode.kind)
      )
    // The title stays because its counterpart in the layout has a red fill. The group stays too,
    // though its single child is an empty placeholder.
    expect(kept(false)).toEqual([{ type: "title" }, "group"])
    // The place for any content has no type, and people write most of their texts there.
    expect(kept(true)).toEqual([
      { type: "title" },
      { index: 1 },
      { type: "body", index: 2 },
      "group"
    ])
  })
})

it("gives children the fill of the nearest group that has one", () => {
  // `grpFill` asks for the fill of the group around it. The same child stands in three places:
  // directly in the outer group, in one with its own fill, and in one without, where the search
  // must go on outwards.
  const child = shape({ paint: "<a:grpFill/>" })
  const inner = group([child], { paint: solid("222222") })
  const plain = group([child])
  const [outer] = slideOf({
    slides: [[group([child, inner, plain], { paint: solid("111111") })]]
  }).elements
  const colors = (element: ComputedElement | undefined): unknown =>
    element?.kind === "group"
      ? element.children.map(colors)
      : element?.kind === "shape" && element.fill?.kind === "solid" && element.fill.color?.hex
  expect(colors(outer)).toEqual(["#111111", ["#222222"], ["#111111"]])
})

describe("links", () => {
  // Both tests below use this one model, so an answer remembered for it in the first would show up
  // in the second.
  const model = readPptx(writeDeck({ slides: [[picture(new Uint8Array([1]))]] }))
  const partPath = "ppt/slides/slide1.xml"

  it("are the caller's own list each time", () => {
    const links = resolveComputedRelationships(model, partPath)
    expect(links.map(({ targetPartPath }) => targetPartPath)).toEqual([
      "ppt/slideLayouts/slideLayout1.xml",
      expect.stringMatching(/^ppt\/media\/image/)
    ])
    // Emptying the returned array must leave the next answer whole, which fails if a remembered
    // array is handed out itself.
    links.length = 0
    expect(resolveComputedRelationships(model, partPath)).toHaveLength(2)
  })

  it("lead to new pictures after an edit", () => {
    // The edit makes new objects around the changed bytes and leaves the old model alone, so both
    // can be asked in turn and must each give their own picture.
    const media = model.packageGraph.media.map((part) => ({ ...part, bytes: new Uint8Array([2]) }))
    const edited = { ...model, packageGraph: { ...model.packageGraph, media } }
    expect(resolveComputedRelationships(model, partPath)[1]!.media!.bytes[0]).toBe(1)
    expect(resolveComputedRelationships(edited, partPath)[1]!.media!.bytes[0]).toBe(2)
  })
})

it("shows a layout or master alone, with its placeholders", () => {
  const model = readPptx(
    writeDeck({
      slides: [],
      layouts: [{ shapes: [placeholder(`type="title"`, "Layout")] }],
      master: { shapes: [shape({ placeholder: `type="title"`, text: "Master", at: [1, 2, 3, 4] })] }
    })
  )
  const viewOf = (kind: "slideMaster" | "slideLayout", partPath: string) =>
    createComputedTemplateView(model, { kind, partPath }).slides
  const [layout] = viewOf("slideLayout", "ppt/slideLayouts/slideLayout1.xml")
  expect(textsOf(layout!.elements)).toEqual(["Layout"])
  // The layout's title has no place, so it takes the master's at 1 inch, which is 914400.
  expect(layout!.elements[0]).toMatchObject({ transform: { offsetX: 914400 } })
  const [master] = viewOf("slideMaster", "ppt/slideMasters/slideMaster1.xml")
  expect(textsOf(master!.elements)).toEqual(["Master"])
  // A path of the other kind gives an empty view, not the layout under the name of a master.
  expect(viewOf("slideMaster", "ppt/slideLayouts/slideLayout1.xml")).toEqual([])
})
