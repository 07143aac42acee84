/*
 * Runs group, ungroup and move commands through an editor session, then checks both the session's
 * model and the saved package. The first slide has two shapes, a connector glued to both and a
 * chart; the second has one shape whose id is also used on the first, so that a move has to deal
 * with the clash.
 */
import { strFromU8, unzipSync } from "fflate"
import { expect, it } from "vitest"
import { chart, connector, shape } from "../fixtures/deckElements.ts"
import { writeDeck } from "../fixtures/writeDeck.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import type { EditorCommand } from "./commands/runCommand.ts"
import { createEditorSession } from "./session/EditorSession.ts"

const bars = { type: "barChart", categories: ["a"], series: { Sales: [1] } }
const file = writeDeck({
  slides: [
    [
      shape({ id: 2, at: [0, 0, 2, 1] }),
      shape({ id: 3, at: [4, 0, 1, 3], turn: `rot="5400000"` }),
      connector({ id: 4, from: 2, to: 3 }),
      chart(bars, { id: 5 })
    ],
    [shape({ id: 2 })]
  ]
})

function edited(commandsOf: (deck: PptxSourceModel) => readonly EditorCommand[]) {
  const session = createEditorSession(readPptx(file, { isEditable: true }))
  const result = session.applyAll(commandsOf(session.document))
  // A refused command is thrown as an error, so that a test can expect its message.
  if (!result.ok) throw new Error(result.message)
  const parts = unzipSync(session.save())
  return { deck: session.document, parts, slide: strFromU8(parts["ppt/slides/slide1.xml"]!) }
}

/**
 * The handles come in the order of the slide, whatever the order of the ids: "4", "2", "3" gives
 * those of 2, 3 and 4.
 */
const handlesOf = ({ slides }: PptxSourceModel, ...ids: readonly string[]) =>
  slides[0]!.shapes.flatMap(({ nodeId, handle }) => (ids.includes(nodeId!) ? [handle!] : []))

const group = (deck: PptxSourceModel): EditorCommand => ({
  kind: "groupShapes",
  shapeHandles: handlesOf(deck, "4", "2", "3")
})

it("groups shapes where they are, and lets them go as they were", () => {
  const { deck } = edited((before) => [group(before)])
  const [made, ...others] = deck.slides[0]!.shapes
  expect([
    made?.kind === "group" && made.children.map(({ nodeId }) => nodeId),
    others.length
  ]).toEqual([["2", "3", "4"], 1])
  // The turned one reaches from 3 to 6 inches, and from 1 to 2.
  const inch = 914_400
  // A quarter turn about the centre at 4.5, 1.5 makes the 1 by 3 shape 3 wide and 1 high. Together
  // with shape 2, which starts at 0, 0, that makes a box of 6 by 2.
  const box = { offsetX: 0, offsetY: 0, width: 6 * inch, height: 2 * inch }
  expect(made).toMatchObject({ transform: box, childTransform: box })
  // Ids 2 to 5 are taken on the slide, so the new group is number 6. The second command can name
  // it before it exists.
  const again = edited((before) => [
    group(before),
    { kind: "ungroupShape", groupHandle: { ...handlesOf(before, "2")[0]!, nodeId: "6" } }
  ])
  // Ungrouping has to give back the very text of the slide's XML, not just equal shapes.
  expect(again.slide).toBe(strFromU8(unzipSync(file)["ppt/slides/slide1.xml"]!))
  // Connector 4 is left out although it is glued to both shapes.
  const parting = () =>
    edited((before) => [{ kind: "groupShapes", shapeHandles: handlesOf(before, "2", "3") }])
  expect(parting).toThrow("groupShapes: connector endpoint crosses the selection boundary")
})

it("moves shapes to another slide with the lines between them, and a chart with its data", () => {
  const { deck, parts, slide } = edited((before) => [
    {
      kind: "moveShapesAcrossSlides",
      shapeHandles: handlesOf(before, "2", "3", "4", "5"),
      destinationSlideHandle: before.slides[1]!.handle
    }
  ])
  expect(slide).not.toContain("<p:sp>")
  const moved = deck.slides[1]!.shapes
  // Id 2 is taken on the second slide, so the arriving 2, 3, 4 and 5 become 3, 4, 5 and 6.
  expect(moved.map(({ nodeId }) => nodeId)).toEqual(["2", "3", "4", "5", "6"])
  // The connector's ends follow the new ids: what led from 2 to 3 now leads from 3 to 4.
  expect(moved[3]).toMatchObject({
    connection: { start: { shapeId: "3" }, end: { shapeId: "4" } }
  })
  const links = (place: number) => strFromU8(parts[`ppt/slides/_rels/slide${place}.xml.rels`]!)
  expect([links(1), links(2)].map((text) => text.includes("charts/chart"))).toEqual([false, true])
  // The chart was handed over and not doubled: one chart part is left, and only the second slide
  // links to it.
  expect(Object.keys(parts).filter((path) => path.includes("charts/"))).toHaveLength(1)
})
