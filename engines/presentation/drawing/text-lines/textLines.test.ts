/*
 * Writes small decks, reads and renders them with text lines switched on, and checks where the
 * lines lie. One test follows a single word through flips, turns and vertical text, the other
 * checks which texts are found and in what order.
 */
import { expect, it } from "vitest"
import { chart, group, shape } from "../../fixtures/deckElements.ts"
import { type DeckElement, writeDeck } from "../../fixtures/writeDeck.ts"
import { readPptx } from "../../reading/deck/readPptx.ts"
import { renderPptxSourceModelToSvg } from "../deck/renderPresentation.ts"
import { multiplyMatrices, translation } from "../markup/matrix.ts"

const body = (attributes: string, text = "Word") =>
  `<a:bodyPr ${attributes}/><a:p><a:r><a:t>${text}</a:t></a:r></a:p>`
/**
 * Left, top, width and height in inches of 96 pixels.
 */
const tall = { at: [2, 1, 1, 3] } as const

// From 192 to 288 pixels across and from 96 to 384 down. The text begins at the top left of its own frame.
it.each([
  { what: "a shape", element: shape({ ...tall, text: "Word" }), way: [1, 0], start: [202, 101] },
  {
    what: "a mirrored shape",
    element: shape({ ...tall, text: "Word", turn: 'flipH="1"' }),
    way: [1, 0],
    start: [202, 101]
  },
  {
    what: "a mirrored group",
    element: group([shape({ ...tall, text: "Word" })], { ...tall, turn: 'flipH="1"' }),
    way: [1, 0],
    start: [202, 101]
  },
  {
    what: "a turned shape",
    element: shape({ at: [1, 2, 3, 1], text: "Word", turn: 'rot="5400000"' }),
    way: [0, 1],
    start: [283, 106]
  },
  {
    what: "text from top to bottom",
    element: shape({ ...tall, textXml: body('vert="vert"') }),
    way: [0, 1],
    start: [278, 101]
  },
  {
    what: "text from bottom to top",
    element: shape({ ...tall, textXml: body('vert="vert270"') }),
    way: [0, -1],
    start: [202, 379]
  }
])("finds the text of $what where it is drawn", async ({ element, way, start }) => {
  // The expected starts are corners moved in by the text's margins, about 10 pixels at the sides
  // and 5 at the top. The turned shape covers the same area, but its top left is now at the top
  // right: 288 - 5 = 283 and 96 + 10 = 106.
  const [line] = await textLinesOf(element)
  expect(line?.text).toBe("Word")
  const { matrix, x, baseline, fontSize } = line!
  // The translation goes to the top left of the letters, so `e` and `f` are that point on the
  // slide, while `a` and `b` tell which way the text runs. Mirrored text would give -1 for `a`.
  const [a, b, , , e, f] = multiplyMatrices(matrix, translation(x, baseline - fontSize))
  expect([a, b].map(Math.round)).toEqual(way)
  // Letters are a little lower than their size above the baseline.
  expect(Math.hypot(e - start[0]!, f - start[1]!)).toBeLessThan(6)
})

it("finds the labels of charts and the numbers of lists, but no blanks and no dots", async () => {
  const list = `<a:bodyPr/>${['<a:buAutoNum type="arabicPeriod"/>', '<a:buChar char="•"/>']
    .map((bullet) => `<a:p><a:pPr>${bullet}</a:pPr><a:r><a:t>Item</a:t></a:r></a:p>`)
    .join("")}`
  const pie = { type: "pieChart", categories: ["R&D"], series: { Cost: [1] }, title: "Cost" }
  const lines = await textLinesOf(
    shape({ textXml: list }),
    shape({ textXml: body("", " ") }),
    chart(pie)
  )
  // The dot of the second item and the shape with just a blank leave nothing. "R&D" must come back
  // unescaped, as the labels are read from markup.
  expect(lines.map(({ text }) => text)).toEqual(["1.", "Item", "Item", "Cost", "R&D"])
})

async function textLinesOf(...elements: readonly DeckElement[]) {
  const source = readPptx(writeDeck({ slides: [elements] }))
  const { slides } = await renderPptxSourceModelToSvg(source, { withTextLines: true })
  return slides[0]!.textLines!
}
