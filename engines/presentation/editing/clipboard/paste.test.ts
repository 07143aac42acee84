/*
 * Tries to paste broken input into a small deck. One test runs the deck through pasteDamaged with
 * a fixed count and seed; the other applies a pasteDrawings command for each handmade case and
 * expects a refusal that names the reason.
 */
import { expect, it } from "vitest"
import { pasteDamaged } from "../../fixtures/damageClipboards.ts"
import { connector, group, picture, shape, table, textBox } from "../../fixtures/deckElements.ts"
import { writeDeck } from "../../fixtures/writeDeck.ts"
import { readPptx } from "../../reading/deck/readPptx.ts"
import { createEditorSession } from "../session/EditorSession.ts"

const png = new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10, 0])
const deck = writeDeck({
  slides: [
    [
      textBox("One", { id: 2 }),
      connector({ id: 3, from: 2 }),
      group([shape({}), picture(png)]),
      table([["a", "b"]])
    ]
  ]
})

it("refuses damaged clipboards, or pastes them whole", () => {
  const taken = pasteDamaged(deck, { count: 300, seed: 1 })
  // Keeps the test from passing when next to nothing comes back from the 300 tries.
  expect(taken.length).toBeGreaterThan(10)
})

const PREFIXES = `xmlns:p="http://schemas.openxmlformats.org/presentationml/2006/main" xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main"`
const drawing = (text: string, place = `<a:off x="0" y="0"/><a:ext cx="9" cy="9"/>`) =>
  `<p:sp ${PREFIXES}><p:nvSpPr><p:cNvPr id="2" name=""/><p:cNvSpPr/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm>${place}</a:xfrm></p:spPr><p:txBody><a:bodyPr/><a:p>${text}</a:p></p:txBody></p:sp>`

// Each case is meant to get past the checks before its own: 1e3 is a number in range but not
// written in plain digits, and 1,500,000 times the five characters of an escaped ampersand make
// 7.5 million, below MAX_PASTED_XML_LENGTH, so another limit has to refuse it.
it.each([
  { what: "two of them", xml: drawing("") + drawing(""), reason: "exactly one slide drawing" },
  { what: "one nested without an end", xml: "<a>".repeat(9000), reason: "exactly one" },
  {
    what: "a shape of another namespace",
    xml: drawing("").replaceAll("p:sp>", "a:sp>").replace("<p:sp ", "<a:sp "),
    reason: "must be a PresentationML element"
  },
  { what: "no place", xml: drawing("", ""), reason: "has no position" },
  {
    what: "a place nowhere near",
    xml: drawing("", `<a:off x="1e3" y="0"/><a:ext cx="9" cy="9"/>`),
    reason: "out of range"
  },
  {
    what: "more than a file may unpack to",
    xml: drawing(`<a:r><a:t>${"&amp;".repeat(1_500_000)}</a:t></a:r>`),
    reason: "more than anybody could open"
  }
])("refuses $what", ({ xml, reason }) => {
  // A session for each case, so that none builds on what another one left.
  const session = createEditorSession(readPptx(deck, { isEditable: true }))
  const [slide] = session.document.slides
  const result = session.apply({
    kind: "pasteDrawings",
    slideHandle: slide!.handle,
    drawings: [{ xml }],
    relationships: [],
    tableStyles: [],
    offsetX: 0,
    offsetY: 0
  })
  // What pasteDrawings throws has to arrive as a message in the result, not as an exception.
  expect(result).toMatchObject({ ok: false, message: expect.stringContaining(reason) })
})
