/*
 * Checks how a shape's style references and its own paint combine, from end to end: a deck of one
 * slide and a small theme is written, read back and computed, and its one shape is compared. The
 * cases share a format scheme whose entries take their colour from the reference, save for the red
 * background fill. Fills, lines and effects follow in turn.
 */
import { expect, it } from "vitest"
import { shape } from "../../../fixtures/deckElements.ts"
import { writeDeck } from "../../../fixtures/writeDeck.ts"
import type { ComputedShape } from "../../computed/ComputedView.ts"
import { createComputedView } from "../../computed/createComputedView.ts"
import { readPptx } from "../../deck/readPptx.ts"

const PLACEHOLDER = `<a:schemeClr val="phClr"/>`
const solid = (color: string) => `<a:solidFill>${color}</a:solidFill>`
const red = solid(`<a:srgbClr val="FF0000"/>`)
const gradient = `<a:gradFill><a:gsLst><a:gs pos="0">${PLACEHOLDER}</a:gs><a:gs pos="100000"><a:schemeClr val="phClr"><a:shade val="50000"/></a:schemeClr></a:gs></a:gsLst></a:gradFill>`
/**
 * Two fills, one line, one effect and one background fill. Fill index 3 has to stay past the end,
 * as a case below expects nothing there.
 */
const formatScheme = `<a:fmtScheme><a:fillStyleLst>${solid(PLACEHOLDER)}${gradient}</a:fillStyleLst><a:lnStyleLst><a:ln w="6350">${solid(PLACEHOLDER)}<a:prstDash val="dash"/></a:ln></a:lnStyleLst><a:effectStyleLst><a:effectStyle><a:effectLst><a:outerShdw sx="50000" kx="1800000">${PLACEHOLDER}</a:outerShdw></a:effectLst></a:effectStyle></a:effectStyleLst><a:bgFillStyleLst>${red}</a:bgFillStyleLst></a:fmtScheme>`

function compute(references: string, paint = ""): ComputedShape {
  const element = shape({ style: `<p:style>${references}</p:style>`, paint })
  const deck = writeDeck({
    slides: [[element]],
    theme: { colors: { accent1: "4F81BD" }, formatScheme }
  })
  return createComputedView(readPptx(deck)).slides[0]!.elements[0] as ComputedShape
}
const reference = (name: string, index: number) =>
  `<a:${name} idx="${index}"><a:schemeClr val="accent1"/></a:${name}>`

it.each([
  { index: 0, fill: undefined },
  { index: 1, fill: { kind: "solid", color: { hex: "#4F81BD" } } },
  {
    index: 2,
    fill: {
      kind: "gradient",
      stops: [{ color: { hex: "#4F81BD" } }, { color: { hex: "#385D8A" } }]
    }
  },
  { index: 3, fill: undefined },
  { index: 1000, fill: undefined },
  { index: 1001, fill: { kind: "solid", color: { hex: "#FF0000" } } }
])("takes fill $index from the theme, with all its shades", ({ index, fill }) => {
  const shape = compute(reference("fillRef", index))
  // Without a fill the key itself has to be missing; one that holds undefined would fail here.
  if (fill) expect(shape.fill).toMatchObject(fill)
  else expect(shape).not.toHaveProperty("fill")
})

it("takes the style's fill in place of a gradient without stops", () => {
  // The shape's own gradient has an empty list of stops and counts for nothing, so fill 1 of the
  // theme shows in accent1.
  const { fill } = compute(reference("fillRef", 1), "<a:gradFill><a:gsLst/></a:gradFill>")
  expect(fill).toMatchObject({ kind: "solid", color: { hex: "#4F81BD" } })
})

// Lines merge field by field: an own width of 12700 replaces 6350 but leaves the style's colour,
// and an own red leaves the style's width.
it.each([
  {
    own: "",
    outline: { width: 6350, fill: { color: { hex: "#4F81BD" } }, source: { dashStyle: "dash" } }
  },
  { own: `<a:ln w="12700"/>`, outline: { width: 12700, fill: { color: { hex: "#4F81BD" } } } },
  { own: `<a:ln>${red}</a:ln>`, outline: { width: 6350, fill: { color: { hex: "#FF0000" } } } },
  { own: "<a:ln><a:noFill/></a:ln>", outline: { fill: { kind: "none" } } }
])("lays the line $own over that of the style", ({ own, outline }) => {
  expect(compute(reference("lnRef", 1), own).outline).toMatchObject(outline)
})

it("takes effects from the theme where the shape has none of its own, be it none at all", () => {
  const { effects } = compute(reference("effectRef", 1))
  // The file's 50000 stands for a scale of 0.5, and 1800000 sixty-thousandths of a degree make 30.
  expect(effects?.outerShadow).toMatchObject({ scaleX: 0.5, skewX: 30, color: { hex: "#4F81BD" } })
  expect(effects?.outerShadow).not.toHaveProperty("scaleY")
  // An empty effect list of the shape's own is a choice too, and hides the theme's shadow.
  expect(compute(reference("effectRef", 1), "<a:effectLst/>").effects).toEqual({})
})
