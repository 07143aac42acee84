/*
 * Checks the SVG that a text body becomes, mostly by drawing small paragraphs in a frame of 100 by
 * 40 pixels and reading attributes and places back out of the markup. A measurer with simple
 * widths makes it possible to work out the expected places by hand. A second context that marks
 * texts adds the groups and data attributes that lead from a drawn letter back to its run. Boxes
 * and decorations are also tested directly, without a whole drawing.
 */
import { expect, it } from "vitest"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import type { RendererBodyProperties, RendererRunProperties } from "../../model/RendererText.ts"
import { layoutTextBody } from "../body/layoutTextBody.ts"
import { aParagraph, aRun, aTextBody, squareMeasurer } from "../fixtures/aTextBody.ts"
import { layoutRuns, runBox } from "./layoutRuns.ts"
import { renderTextBody } from "./renderTextBody.ts"
import { renderTextDecorations } from "./renderTextDecorations.ts"

/**
 * In EMU, so that frames, margins and tab stops can be given in pixels.
 */
const PIXEL = 9525
const frame = { extentWidth: 100 * PIXEL, extentHeight: 40 * PIXEL }
/**
 * Here each code point comes out 10 pixels wide.
 */
const context = createRendererContext({ textMeasurer: squareMeasurer })
const red = { hex: "#FF0000", alpha: 0.5 }

function draw(
  paragraphs: Parameters<typeof aTextBody>[0],
  properties: Partial<RendererBodyProperties> = {},
  given = context
): string {
  // A text without paragraphs has no layout, so pass at least one.
  return renderTextBody(aTextBody(paragraphs, properties), frame, given)!.content
}

it.each<{ properties: Partial<RendererRunProperties>; attributes: string }>([
  { properties: { color: red }, attributes: ' fill="#FF0000" fill-opacity="0.5"' },
  { properties: { color: null }, attributes: ' fill="none"' },
  {
    properties: { underline: true, strikethrough: true },
    attributes: ' text-decoration="underline line-through"'
  },
  {
    properties: { underline: true, underlineStyle: "dotDashHeavy" },
    attributes: ' style="text-decoration-style: dashed; text-decoration-thickness: 0.1em"'
  },
  { properties: { charSpacing: 1.5 }, attributes: ' letter-spacing="2"' },
  { properties: { baseline: 30 }, attributes: ' baseline-shift="3"' },
  {
    properties: { bold: true, italic: true },
    attributes: ' font-weight="bold" font-style="italic"'
  }
])("writes $attributes", ({ properties, attributes }) => {
  // The pattern can't leave the tag, so the attributes must stand on the very tspan that holds the
  // text. A spacing of 1.5 points is 2 pixels, and a baseline of 30 is 30% of 10 pixels.
  expect(draw([aParagraph([aRun("a<b", properties)])])).toMatch(
    new RegExp(`<tspan [^>]*${attributes}[^>]*>a&lt;b</tspan>`)
  )
})

it("sets a line from right to left, anchored at its end, its bullet at the right", () => {
  const bullet = { type: "char", char: "•" } as const
  // The hanging indent keeps the rightmost 20 pixels for the bullet, which is 10 wide and so
  // stands at 90, while the text begins at 80 and runs leftwards from there.
  const hanging = { bullet, marginLeft: 20 * PIXEL, indent: -20 * PIXEL }
  const drawn = draw([aParagraph("אב", { align: "right", rightToLeft: true, ...hanging })])
  expect(drawn).toMatch(/<text [^>]*x="90" y="7.5"><tspan [^>]*>•</)
  expect(drawn).toMatch(/x="80" y="7.5" text-anchor="end"><tspan>\u202b<.*>אב<.*\u202c</)
})

it("draws joined letters narrower that are to stand closer, up to where they begin", () => {
  const closer = aRun("بتبت", { charSpacing: -1.875 })
  const drawn = draw([aParagraph([closer], { align: "right", rightToLeft: true })])
  // Four letters take 40 pixels, and -1.875 points are -2.5 pixels for each, which leaves 30: a
  // scale of 0.75. The shift of 25 holds the right edge in place, as 100 * 0.75 + 25 = 100.
  expect(drawn).toContain('x="100" y="7.5" transform="matrix(0.75, 0, 0, 1, 25, 0)"')
})

it("marks and groups what an editor looks for", () => {
  const paragraphs = [aParagraph("a\nb"), aParagraph([aRun("c", { highlight: red })])]
  const drawn = draw(paragraphs, {}, createRendererContext({ ...context, marksTexts: true }))
  // One group for each paragraph. The line break makes two texts of the first, and the highlight's
  // rect must come before its text, since SVG paints later elements over earlier ones.
  expect(drawn.match(/<(?:g|rect|text)\b/g)).toEqual([
    "<g",
    "<text",
    "<text",
    "<g",
    "<rect",
    "<text"
  ])
  expect(drawn).toContain('data-paragraph="1"')
})

it("says of each letter and blank where it comes from", () => {
  const handle = { partPath: "slide" }
  // The handle is what lets a run be traced. The formula goes without one and isn't counted, so
  // "ab" belongs to run 0 although it comes second.
  const runs = ["ab\tc ", "\n", "\n", "d"].map((text) => Object.assign(aRun(text), { handle }))
  const formula = aRun("x²")
  const marked = createRendererContext({ ...context, marksTexts: true })
  const drawn = draw([aParagraph([formula, ...runs])], {}, marked)
  const pieces = drawn.matchAll(/<text data-line="(\d)"[^>]*>(<tspan [^>]*>[^<]*<\/tspan>)+/g)
  const read = Array.from(pieces, ([text, line]) => [
    Number(line),
    ...Array.from(text.matchAll(/<tspan ([^>]*)>([^<]*)/g), ([, attributes, letters]) => {
      const [run, offset] = ["run", "run-offset"].map(
        (name) => new RegExp(` data-${name}="(\\d+)"`).exec(attributes!)?.[1]
      )
      const isFiller = attributes!.includes("data-filler")
      return `${letters} ${isFiller ? "filler" : `${run}:${offset}`}`
    })
  ])
  expect(read).toEqual([
    [0, "x² undefined:undefined", "ab 0:0"],
    [0, "\u00a0 0:2"],
    [1, "c 0:3"],
    [1, "\u00a0 0:4"],
    [2, "\u00a0 filler"],
    [3, "d 3:0"]
  ])
})

it.each([
  { vert: "eaVert", rotation: 0, turn: "translate(100, 0) rotate(90)" },
  { vert: "vert270", rotation: 0, turn: "translate(0, 40) rotate(-90)" },
  { vert: "horz", rotation: 30, turn: "rotate(30 50 20)" }
] as const)("turns a text: $vert, $rotation", ({ turn, ...properties }) => {
  // A quarter turn first moves the origin to the corner where the lines begin: top right at (100,
  // 0) or bottom left at (0, 40). A free rotation goes around the frame's centre, (50, 20).
  expect(draw([aParagraph("a")], properties)).toMatch(`<g transform="${turn}"><text`)
})

it("keeps ideographs upright in vertical text, and brackets along the line", () => {
  const drawn = draw([aParagraph("日「A")], { vert: "eaVert" })
  const turned = Array.from(drawn.matchAll(/<tspan ([^>]*)>([^<]*)/g), ([, attributes, text]) => [
    text,
    attributes!.includes('rotate="-90"')
  ])
  // The -90 undoes the quarter turn of the whole text, for the ideograph alone.
  expect(turned).toEqual([
    ["日", true],
    ["「", false],
    ["A", false]
  ])
})

// The heart is two code points and so 20 wide. From the right, א takes 90 to 100, 👍 80 to 90 and
// ❤️ 60 to 80; א is given by its right end, where its text is anchored.
it.each([
  { text: "a👍❤️", rightToLeft: false, places: ["0 a", "10 👍", "10 _", "20 ❤️", "20 _"] },
  { text: "א👍❤️", rightToLeft: true, places: ["60 ❤️", "60 _", "80 👍", "80 _", "100 א"] }
])("sets each emoji apart, on a blank that has its underline: $text", ({ text, ...given }) => {
  const { rightToLeft, places } = given
  const align = rightToLeft ? "right" : "left"
  const run = aRun(text, { underline: true })
  const drawn = draw([aParagraph([run], { rightToLeft, align })])
  const texts = Array.from(drawn.matchAll(/<text [^>]*x="([\d.]+)"[^>]*>(.*?)<\/text>/g))
  expect(
    texts.map(([, x, spans]) => {
      const letters = spans!.replaceAll(/<[^>]*>|[\u200f\u202b\u202c]/g, "").replace("\u00a0", "_")
      return `${x} ${letters}`
    })
  ).toEqual(places)
  // The blank carries the underline, so the emoji's own tspan must not. Without the u flag the
  // class would match the halves of 👍.
  expect(drawn).not.toMatch(/underline[^>]*>[👍❤]/u)
})

it("tells where each piece of a line stands, from either side", () => {
  const runs = [aRun("ab"), aRun("c", { bold: true }), aRun("\tde")]
  const tabStops = [{ position: 50 * PIXEL }]
  const leftsOf = (rightToLeft: boolean) => {
    const align = rightToLeft ? "right" : "left"
    const paragraph = aParagraph(runs, { tabStops, rightToLeft, align })
    const layout = layoutTextBody(aTextBody([paragraph]), frame, context)!
    return layoutRuns(layout, context, layout.lines).map(({ box }) => box.x)
  }
  expect(leftsOf(false)).toEqual([0, 20, 50])
  // "abc" takes 70 to 100 and still reads from left to right, so "ab" is at 70 and "c" at 90. The
  // tab stop counts from the right, too: "de" ends at 50 and its left side is at 30.
  expect(leftsOf(true)).toEqual([70, 90, 30])
})

it("boxes lowered text where it is drawn", () => {
  // The numbers fit a baseline lowered by a quarter of 12, to 103, and text shrunk to 0.8 of 12,
  // or 9.6, of which three quarters, 7.2, stand above that baseline.
  const box = runBox(5, 10, 100, 12, { baseline: -25 })
  expect(box).toEqual({ x: 5, y: 95.8, width: 10, height: 9.6, padding: 2 })
})

it("underlines and strikes what has no letters, at least a pixel thick", () => {
  const { properties } = aRun("", { underline: true, strikethrough: true, color: red })
  // Both lines run from 1 to 1 + 30, the underline 1.5 below 20 and the strike 3 above it.
  expect(renderTextDecorations(1, 20, 30, 10, properties)).toEqual([
    '<line x1="1.00" y1="21.50" x2="31.00" y2="21.50" stroke="#FF0000" stroke-width="1.00" stroke-opacity="0.5"/>',
    '<line x1="1.00" y1="17.00" x2="31.00" y2="17.00" stroke="#FF0000" stroke-width="1.00" stroke-opacity="0.5"/>'
  ])
})
