/*
 * Feeds the text renderer with random mixtures of awkward texts and numbers, then with two
 * enormous texts. Small generators build on each other, from numbers and strings to runs,
 * paragraphs and whole bodies, and all draw from one shared sequence, so adding or moving a call
 * changes the values that later ones get. The drawn markup has to parse as XML and hold no broken
 * numbers.
 */
import { expect, it } from "vitest"
import { parseXmlTrees } from "../../../office-files/index.ts"
import { randomNumbers } from "../fonts/fixtures/damage.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import { layoutTextBody } from "./body/layoutTextBody.ts"
import { renderTextBody, renderTextLayout } from "./drawing/renderTextBody.ts"
import { aParagraph, aRun, aTextBody } from "./fixtures/aTextBody.ts"

const random = randomNumbers(161)
const oneOf = <Choice>(choices: readonly Choice[]): Choice => choices[random(choices.length)]!
/**
 * Zero, negative and fractional values, one pixel in EMU, and sizes far beyond any slide, used
 * alike for points, percentages and lengths.
 */
const aNumber = () => oneOf([0, 1, -1, 0.3, 18, -40, 9525, -9525, 5e6, -5e6, 1e15, -1e15])
/**
 * Among them are half a surrogate pair, an accent with nothing before it, and a control character
 * that XML 1.0 forbids even when escaped.
 */
const aText = () =>
  oneOf([
    "",
    " ",
    "\t",
    "\n",
    "word ",
    "a-b/c",
    "漢字。「",
    "سلام",
    "ไทย",
    "\ud800",
    "\u0301",
    "<&\u0001",
    "😀"
  ])

const color = { hex: "#123456", alpha: 0.5 }
const spacing = () => ({ type: oneOf(["pts", "pct"] as const), value: aNumber() })

function anyRun() {
  // Three in a row, so that odd pieces also meet within one run.
  return aRun(aText() + aText() + aText(), {
    fontSize: aNumber(),
    baseline: aNumber(),
    charSpacing: aNumber(),
    bold: oneOf([true, false]),
    italic: oneOf([true, false]),
    underline: oneOf([true, false]),
    color: oneOf([color, null]),
    ...oneOf([{}, { highlight: color }, { cap: "small" }])
  })
}

function anyParagraph() {
  return aParagraph(Array.from({ length: random(5) }, anyRun), {
    align: oneOf(["left", "center", "right", "justify", "distribute"]),
    rightToLeft: oneOf([true, false]),
    level: random(9),
    marginLeft: aNumber(),
    marginRight: aNumber(),
    indent: aNumber(),
    defaultTabSize: aNumber(),
    tabStops: [{ position: aNumber(), align: oneOf(["left", "center", "decimal"]) }],
    lineSpacing: spacing(),
    spaceBefore: spacing(),
    spaceAfter: spacing(),
    bullet: oneOf([
      null,
      { type: "char", char: aText() },
      { type: "autoNum", scheme: "romanLcPeriod", startAt: aNumber() }
    ]),
    bulletSizePct: oneOf([null, aNumber()])
  })
}

it("draws whatever texts and numbers a file may hold, as XML that can be read", () => {
  for (let turn = 0; turn < 1500; turn++) {
    const textBody = aTextBody(Array.from({ length: random(4) }, anyParagraph), {
      anchor: oneOf(["t", "ctr", "b"]),
      autoFit: oneOf(["normAutofit", "noAutofit"]),
      fontScale: aNumber(),
      lnSpcReduction: aNumber(),
      numCol: aNumber(),
      spcCol: aNumber(),
      marginLeft: aNumber(),
      vert: oneOf(["horz", "vert", "eaVert", "vert270"]),
      wrap: oneOf(["square", "none"])
    })
    const frame = { extentWidth: aNumber(), extentHeight: aNumber() }
    const drawn = renderTextBody(textBody, frame, createRendererContext())
    const svg = `<svg>${drawn?.content ?? ""}</svg>`
    expect(() => parseXmlTrees(svg)).not.toThrow()
    // NaN in an attribute is still well-formed XML, so parsing alone wouldn't notice it.
    expect(svg).not.toMatch(/="[^"]*(NaN|Infinity|undefined)/)
  }
})

// The box is one pixel wide, so each letter gets a line of its own and the number of lines equals
// the number of letters. No time is asserted: slowness shows only in the test runner's own limit.
it("ends soon with a word as long as a book, and with a run for each letter", () => {
  const frame = { extentWidth: 9525, extentHeight: 9525 }
  const book = aTextBody([aParagraph("x".repeat(100_000))])
  const runs = aTextBody([aParagraph(Array.from({ length: 50_000 }, () => aRun("x")))])
  const context = createRendererContext()
  for (const [text, lineCount] of [[book, 100_000] as const, [runs, 50_000] as const]) {
    const layout = layoutTextBody(text, frame, context)!
    expect(layout.lines).toHaveLength(lineCount)
    // What runs on far below every slide isn't drawn.
    const drawn = renderTextLayout(text, layout, context)!.content.match(/<text/g)
    // If nothing were drawn, the match would be null and this would throw, so some text must
    // appear.
    expect(drawn!.length).toBeLessThan(2000)
  }
})
