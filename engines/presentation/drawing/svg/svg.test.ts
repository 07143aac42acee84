/*
 * Checks the SVG drawing at two levels. Some tests render whole slides or decks, built from
 * fixtures, and search the resulting text with patterns, mostly by counting or comparing
 * attributes. Others call a single helper for transforms, shadows, filters, colours or tiles, with
 * numbers small enough to work out by hand. Ids are random, so patterns match their form, and the
 * comparison of two drawings numbers them first. Lengths in EMU are written as multiples of 9525,
 * which is one pixel.
 */
import { expect, it } from "vitest"
import { parseXmlTrees } from "../../../office-files/index.ts"
import { shape } from "../../fixtures/deckElements.ts"
import { writeDeck } from "../../fixtures/writeDeck.ts"
import { readPptx } from "../../reading/deck/readPptx.ts"
import { renderPptxSourceModelToSvg } from "../deck/renderPresentation.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import { createWarningLogger } from "../fonts/WarningLogger.ts"
import { buildTransformAttr } from "../markup/buildTransformAttr.ts"
import type { RendererOuterShadow } from "../model/RendererPaint.ts"
import type { RendererElement, RendererGroup, RendererShape } from "../model/RendererSlide.ts"
import { copyMatrix } from "../paint/effects/copyMatrix.ts"
import { filterRegion, transformedBox } from "../paint/effects/filterRegion.ts"
import { modifyHex } from "../paint/fills/modifiedFills.ts"
import { renderPatternFill } from "../paint/fills/renderPatternFill.ts"
import { renderTilePattern } from "../paint/fills/renderTilePattern.ts"
import { placeGroupChild } from "./elements/renderGroup.ts"
import { aFrame, anOutline, aShape, aSlide, sampleSlides } from "./fixtures/sampleSlides.ts"
import { renderSlide } from "./renderSlide.ts"
import { SlideMemory } from "./SlideMemory.ts"

const blue = { hex: "#4472C4", alpha: 1 }
const page = { width: 960, height: 540 }

it("writes every sample slide as a document whose references all lead somewhere", async () => {
  for (const [name, slide] of Object.entries(sampleSlides())) {
    const svg = await renderSlide(slide, page, createRendererContext())
    expect(() => parseXmlTrees(svg), name).not.toThrow()
    // Arithmetic or a lookup that went wrong still gives well-formed XML, so its traces are sought
    // in the text.
    expect(svg, name).not.toMatch(/NaN|Infinity|undefined|data-fill/)
    // The space before the name keeps out attributes that merely end in "id".
    const ids = new Set(Array.from(svg.matchAll(/ id="([^"]+)"/g), ([, id]) => id))
    // References come in two forms, as url(#…) in paints, masks and filters and as href="#…" in
    // links. Repeated ones may stay, since each is just looked up.
    const references = Array.from(svg.matchAll(/(?:url\(|href=")#([^)"]+)/g), ([, id]) => id)
    expect(
      references.filter((id) => !ids.has(id)),
      name
    ).toEqual([])
  }
})

/** With its random ids numbered. */
function withPlainIds(svg: string): string {
  // The set keeps the order in which the ids first appear, so two drawings of the same structure
  // get the same numbers. Without it the random ids would make any two drawings differ.
  const ids = [...new Set(svg.match(/[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g))]
  return ids.reduce((text, id, place) => text.replaceAll(id, `${place}`), svg)
}

it("draws a changed slide out of what it was as it would draw a new one", async () => {
  for (const [name, slide] of Object.entries(sampleSlides())) {
    const memory = new SlideMemory()
    const draw = (elements: readonly RendererElement[], known?: SlideMemory) =>
      renderSlide({ ...slide, elements }, page, createRendererContext(), known)
    // Differs from the slide in its first element alone. The others are the very same objects, so
    // the second drawing meets both a changed element and known ones.
    const former = [aShape(), ...slide.elements.slice(1)]
    await draw(former, memory)
    expect(withPlainIds(await draw(slide.elements, memory)), name).toBe(
      withPlainIds(await draw(slide.elements))
    )
  }
})

// SVG applies the rightmost transform first: the frame is mirrored in its own box, then turned
// around its centre, then moved. Mirroring throws the drawing to the negative side, which is why a
// translation by the width or height goes with it. Of a box of 100 by 50 the centre is 50, 25.
it.each([
  { frame: {}, transform: "translate(10, 20)" },
  {
    frame: { flipH: true, flipV: true },
    transform: "translate(10, 20) translate(100, 50) scale(-1, -1)"
  },
  {
    frame: { rotation: 90, flipH: true },
    transform: "translate(10, 20) rotate(90, 50, 25) translate(100, 0) scale(-1, 1)"
  }
])("moves a frame by $transform", ({ frame, transform }) => {
  expect(buildTransformAttr(aFrame(10, 20, 100, 50, frame))).toBe(transform)
})

// Across, 200 pixels stand for 100 units, so the scale is 2: x becomes (60 - 50) * 2 = 20 and the
// width 20. Down, the extent is 0 and dividing by it would give infinity, so the scale stays 1: y
// is 70 - 50 = 20 and the height 10. The rotation isn't touched.
it("places a group's children in its box, and keeps their scale where the group has no extent", () => {
  const group = {
    transform: aFrame(300, 300, 200, 100),
    childTransform: aFrame(50, 50, 100, 0)
  }
  const child = { transform: aFrame(60, 70, 10, 10, { rotation: 45 }) }
  expect(placeGroupChild(child, group).transform).toEqual(aFrame(20, 20, 20, 10, { rotation: 45 }))
})

// The point named by the alignment stays where it is. Flipped at the bottom of a box 50 high, y
// becomes 100 - y, and 50 remains 50. Skewed by 45 degrees from the bottom left, x becomes x + y -
// 50, and the distance of one pixel in direction 90 adds 1 to y.
it.each([
  { copy: {}, alignment: "br", distance: 0, matrix: [1, 0, 0, 1, 0, 0] },
  { copy: { scaleY: -1 }, alignment: "b", distance: 0, matrix: [1, 0, 0, -1, 0, 100] },
  { copy: { skewX: 45 }, alignment: "bl", distance: 9525, matrix: [1, 0, 1, 1, -50, 1] }
] as const)("copies a drawing by $matrix", ({ copy, alignment, distance, matrix }) => {
  const given = { scaleX: 1, scaleY: 1, skewX: 0, skewY: 0, ...copy }
  const made = copyMatrix(given, alignment, distance, 90, { width: 100, height: 50 })
  made.forEach((value, index) => expect(value).toBeCloseTo(matrix[index]!, 9))
})

// The margin is 4. A plain box of 100 by 50 gets 8 pixels on each side, which are 8% of its width
// and 16% of its height. Percentages of a height of 0 would leave no region, so a flat box gets
// its region in user space, as a tight one does with exactly 4 on each side. Text, or no box at
// all, gets the wide default.
it.each([
  { box: undefined, region: 'x="-50%" y="-50%" width="200%" height="200%"' },
  {
    box: { width: 100, height: 50, holdsText: true },
    region: 'x="-50%" y="-50%" width="200%" height="200%"'
  },
  { box: { width: 100, height: 50 }, region: 'x="-8%" y="-16%" width="116%" height="132%"' },
  {
    box: { width: 100, height: 0 },
    region: 'filterUnits="userSpaceOnUse" x="-50" y="-4" width="200" height="8"'
  },
  {
    box: { width: 100, height: 50, tight: true },
    region: 'filterUnits="userSpaceOnUse" x="-4" y="-4" width="108" height="58"'
  }
])("gives a filter the region $region", ({ box, region }) => {
  expect(filterRegion(box, 4)).toBe(region)
})

// Each large shape covers the whole page. The limit may take away effects but no shapes: 12
// filters are left, while all 1001 geometries are still drawn.
it("keeps the small effects of a slide that asks for far too many", async () => {
  const effects = { softEdge: { radius: 9525 } }
  const large = aShape({ transform: aFrame(0, 0, 960, 540), effects })
  const small = aShape({ effects })
  const svg = await renderSlide(
    aSlide([...Array.from({ length: 1000 }, () => large), small]),
    page,
    createRendererContext()
  )
  expect(svg.match(/<filter /g)).toHaveLength(12)
  expect(svg.match(/data-geometry/g)).toHaveLength(1001)
})

// The matrix turns (x, y) into (7 - y, 2x). With y from 0 to 4 the box spans 3 to 7 across, and
// with x from 0 to 10 it spans 0 to 20 down. The padding grows by the larger stretch, 2, to 4.
it("finds the box around a turned box", () => {
  expect(transformedBox({ width: 10, height: 4, padding: 2 }, [0, 2, -1, 0, 7])).toEqual({
    x: 3,
    y: 0,
    width: 4,
    height: 20,
    padding: 4
  })
})

// Each channel goes a fifth of the way to white or to black: 68 (44) becomes 68 + 187 * 0.2, about
// 105 (69), or 68 * 0.8, about 54 (36). In the cube the darker face must come before the lighter
// one.
it("makes colours lighter and darker", async () => {
  expect(modifyHex("#4472c4", "lightenLess")).toBe("#698ED0")
  expect(modifyHex("#4472c4", "darkenLess")).toBe("#365B9D")
  const cube = { type: "preset", preset: "cube", adjustValues: {} } as const
  expect(await draw(aShape({ geometry: cube }))).toMatch(/fill="#365B9D".*fill="#698ED0"/)
})

it("paints patterns as dots on a background, and unknown ones in one colour", () => {
  const fill = {
    type: "pattern",
    preset: "dkHorz",
    foregroundColor: { ...blue, alpha: 0.5 },
    backgroundColor: { hex: "#FFFFFF", alpha: 0.25 }
  } as const
  const { attributes, definitions } = renderPatternFill(fill, "stroke")
  expect(attributes).toMatch(/^stroke="url\(#patt-[\da-f-]{36}\)"$/)
  expect(definitions[0]).toContain(
    '<rect width="8" height="8" fill="#FFFFFF" fill-opacity="0.25"/>'
  )
  expect(definitions[0]).toContain('<path fill="#4472C4" opacity="0.5"')
  // Every plain object inherits a "constructor", so looking up this name carelessly would find a
  // function instead of nothing.
  expect(renderPatternFill({ ...fill, preset: "constructor" })).toEqual({
    attributes: 'fill="#4472C4" fill-opacity="0.5"',
    definitions: []
  })
})

// Half of 40 pixels makes a tile 20 wide, and with its mirrored twin the pattern is 40 wide.
// Aligned at the bottom right and shifted by 1, it starts at x = 100 - 20 + 1 = 81 and y = 50 - 10
// = 40.
it("lays tiles from where the picture is aligned, every second one flipped", () => {
  const tile = { tx: 9525, ty: 0, sx: 0.5, sy: 1, flip: "x", align: "br" } as const
  const size = { width: 40 * 9525, height: 10 * 9525 }
  const box = { width: 100, height: 50 }
  expect(renderTilePattern("t", tile, size, box, drawTile)).toBe(
    '<pattern id="t" patternUnits="userSpaceOnUse" x="81" y="40" width="40" height="10">' +
      '<rect width="20" height="10"/>' +
      '<g transform="matrix(-1, 0, 0, 1, 40, 0)"><rect width="20" height="10"/></g></pattern>'
  )
  // Of a tile larger than the box only what the box shows repeats itself.
  const large = renderTilePattern("t", { ...tile, sx: 5, align: "tl" }, size, box, drawTile)
  // The tile is 200 wide and starts at 1, so the pattern is cut to the box's 100. The mirrored
  // neighbour ends at 1 and fills the first pixel.
  expect(large).toBe(
    '<pattern id="t" patternUnits="userSpaceOnUse" x="0" y="0" width="100" height="10">' +
      '<g transform="matrix(-1, 0, 0, 1, 1, 0)"><rect width="200" height="10"/></g>' +
      '<g transform="matrix(1, 0, 0, 1, 1, 0)"><rect width="200" height="10"/></g></pattern>'
  )
  // Millions of tiles that nobody can tell apart.
  expect(renderTilePattern("t", { ...tile, sx: 1e-6 }, size, box, drawTile)).toBeUndefined()
})

// The shaft stops 10 pixels before the end at 100, or its blunt end, 4 wide, would show beside the
// tip of the triangle.
it("ends a line under its head", async () => {
  const line = {
    type: "connector",
    transform: aFrame(0, 0, 100, 0),
    geometry: { type: "preset", preset: "line", adjustValues: {} },
    outline: anOutline({
      width: 4 * 9525,
      tailEnd: { type: "triangle", width: "med", length: "med" }
    }),
    effects: null
  } as const
  expect(await draw(line)).toMatch(
    /<line [^>]*x1="0" y1="0" x2="90" y2="0" marker-end="url\(#marker-/
  )
  const curved = { ...line, geometry: { ...line.geometry, preset: "curvedConnector3" } } as const
  // Takes the x of the last point in the path. If nothing matches, the number is NaN and the check
  // fails.
  const path = / d="M 0 0 [^"]* ([\d.]+) [\d.]+"/.exec(await draw(curved))
  expect(Number(path?.[1])).toBeCloseTo(90, 6)
})

// In a mask black hides, so a black stroke of 1 along the middle of a stroke of 3 leaves two lines
// of 1.
it("draws a double outline as one stroke without its middle", async () => {
  const svg = await draw(aShape({ outline: anOutline({ width: 3 * 9525, compound: "dbl" }) }))
  expect(svg).toMatch(/<mask id="outline-gap-.*stroke="black" stroke-width="1"/)
  expect(svg).toMatch(
    /data-outline="" stroke="#1F3864" stroke-width="3"[^>]* mask="url\(#outline-gap/
  )
})

// A shadow that copies a group shows its content twice, so 40 nested ones would show the shape 2
// to the power of 40 times. The copying has to stop after a few levels.
it("copies no copies of copies without end", async () => {
  const outerShadow: RendererOuterShadow = {
    blurRadius: 0,
    distance: 0,
    direction: 0,
    scaleX: 1,
    scaleY: 1,
    skewX: 0,
    skewY: 0,
    alignment: "b",
    rotateWithShape: true,
    color: blue
  }
  const transform = aFrame(0, 0, 10, 10)
  let element: RendererElement = aShape()
  for (let depth = 0; depth < 40; depth++) {
    const effects = { outerShadow }
    element = { type: "group", transform, childTransform: transform, children: [element], effects }
  }
  expect((await draw(element)).match(/<use /g)).toHaveLength(3)
})

it("costs an element that can't be drawn, never the slide", async () => {
  // The cast gets a shape past the compiler that its type forbids, so that drawing it fails.
  const broken = { ...aShape(), geometry: null } as unknown as RendererShape
  const group: RendererGroup = {
    type: "group",
    transform: aFrame(0, 0, 10, 10),
    childTransform: aFrame(0, 0, 10, 10),
    children: [broken, aShape({ elementId: '7"' })],
    effects: null
  }
  const warningLogger = createWarningLogger("collect")
  const svg = await renderSlide(aSlide([group]), page, createRendererContext({ warningLogger }))
  expect(svg).toContain('<g data-element="7&quot;">')
  // Exactly one warning is expected, and its slide number comes from the logger that renderSlide
  // wraps. The sibling in the same group is still drawn, with the quote in its id escaped.
  expect(warningLogger.warnings).toMatchObject([
    { feature: "element.failed", context: { slideNumber: 1 } }
  ])
})

// The three geometries are two from the layout and one from the slide. Id 2 occurs in both, so
// marking the layout's shapes too would make it ambiguous.
it("marks only the slide's own elements for an editor: layouts use the same ids", async () => {
  const layouts = [{ shapes: [shape({ id: 2 }), shape({ id: 3 })] }]
  const deck = readPptx(writeDeck({ slides: [[shape({ id: 2 })]], layouts }))
  const [slide] = (await renderPptxSourceModelToSvg(deck)).slides
  expect(slide!.svg.match(/data-geometry/g)).toHaveLength(3)
  expect(slide!.svg.match(/data-element="\d"/g)).toEqual(['data-element="2"'])
})

function drawTile(width: number, height: number): string {
  return `<rect width="${width}" height="${height}"/>`
}

it("draws a deck whose slides have no size as large as slides usually are", async () => {
  const deck = readPptx(writeDeck({ size: [0, 0], slides: [[]] }))
  const [slide] = (await renderPptxSourceModelToSvg(deck)).slides
  expect(slide!.svg).toContain('viewBox="0 0 960 720"')
})

// The chosen slide keeps its number in the deck, and the coverage counts its 2 elements, not the 3
// of the whole deck.
it("draws chosen slides of a deck and says what it could not", async () => {
  const deck = readPptx(writeDeck({ slides: [[shape()], [shape({ name: "A" }), shape()], []] }))
  const report = await renderPptxSourceModelToSvg(deck, { slides: [2] })
  expect(report.slides.map(({ slideNumber }) => slideNumber)).toEqual([2])
  expect(report.slides[0]!.svg.match(/data-geometry/g)).toHaveLength(2)
  expect(report.supportCoverage.overall).toMatchObject({ inputElements: 2, outputElements: 2 })
})

/**
 * Draws one element alone on a page, with a fresh context so that nothing carries over between
 * tests.
 */
function draw(element: RendererElement): Promise<string> {
  return renderSlide(aSlide([element]), page, createRendererContext())
}
