/*
 * Runs `SlideInteraction` against a faked deck and looks at the intents it sends and at the state
 * it shows. The slide behind it never changes, even after a committed intent, so what an element
 * shows beyond its own bounds comes from the interaction alone. The cases cover drops, lines,
 * groups, tables, refusals and inserts in a row.
 */
import { expect, it } from "vitest"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { IntentOutcome } from "../session/IntentQueue.ts"
import { PresentationEditorClientError } from "../session/PresentationEditorClient.ts"
import { SlideInteraction } from "./SlideInteraction.ts"

/**
 * By default a shape of 100 by 50 at 100, 100, so that expected places are easy to work out.
 */
const anElement = (elementId: string, more: Partial<ElementState> = {}): ElementState => ({
  elementId,
  nodeId: elementId,
  kind: "shape",
  groupId: null,
  bounds: { x: 100, y: 100, width: 100, height: 50 },
  rotation: 0,
  canTransform: true,
  textParagraphs: [],
  ...more
})

/**
 * Its start is attached to "box", which matters only where a test also has an element of that id.
 */
const aLine = anElement("line", {
  kind: "connector",
  lineEnds: { start: { x: 100, y: 100 }, end: { x: 200, y: 150 } },
  lineConnections: { start: { elementId: "box", siteIndex: 1 } }
})

/**
 * Without `outcome` every intent is committed at once. An intent is recorded before its answer, so
 * `sent` also holds refused ones.
 */
function start(elements: readonly ElementState[], outcome?: () => Promise<IntentOutcome>) {
  const slide = { slideId: "s", slideNumber: 1, width: 1000, height: 600, elements } as SlideState
  const sent: PresentationIntent[] = []
  // An object, so that a test can change the answer between two calls.
  const texts = { now: "settled" as "settled" | "uncommitted" }
  const interaction = new SlideInteraction({
    applyIntent: async (intent) => {
      sent.push(intent)
      return outcome ? await outcome() : "committed"
    },
    settleTexts: async () => texts.now,
    openNewText: () => {},
    findSlide: () => slide
  })
  interaction.showSlide("s")
  return { interaction, sent, texts }
}
/**
 * One column and `rowCount` rows. There are no cells, as the tests only choose rows and lines.
 */
const aTable = (rowCount: number): ElementState => {
  const lines = { columns: [null, null], rows: [] }
  const table = { columns: [100], rows: Array(rowCount).fill(20), lines, cells: [] }
  return anElement("table", {
    kind: "table",
    table,
    bounds: { x: 0, y: 0, width: 100, height: 20 }
  })
}
/**
 * A timer fires after the promise callbacks already waiting, so the faked answers have been dealt
 * with by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 0))
const target = (elementId: string) => ({ slideId: "s", slideNumber: 1, elementId })
const plain = { snap: false, constrain: false }

it("shows what was dropped in its new place until the slide is drawn so, and puts it back when refused", async () => {
  // Left open, so that the test can look at the time between the drop and the answer.
  const answer = Promise.withResolvers<IntentOutcome>()
  const { interaction, sent } = start([anElement("box")], () => answer.promise)
  const [box] = interaction.slide!.elements
  const shownX = () => interaction.placementFor(box!)?.bounds.x
  // The pointer goes from 0 to 30 at a scale of 1, which takes the box from x 100 to 130.
  const drag = () => {
    interaction.selectElement(box!)
    interaction.beginGesture(box!, { kind: "move" }, { x: 0, y: 0 })
    interaction.moveGesture({ x: 30, y: 0 }, 1, plain)
    expect(interaction.endGesture()).toBe(true)
  }
  drag()
  // Comes too early: the drop isn't committed yet, so it has to go on being shown.
  interaction.releaseCommitted()
  expect(shownX()).toBe(130)
  answer.resolve("committed")
  await settle()
  expect(shownX()).toBe(130)
  // Now the drop is let go. The faked slide was never redrawn, so its own x of 100 shows again.
  interaction.releaseCommitted()
  expect(shownX()).toBe(100)
  expect(sent).toEqual([
    {
      kind: "shape.transform",
      transforms: [{ target: target("box"), transform: { ...box!.bounds!, x: 130 } }]
    }
  ])

  const refused = start([anElement("box")], async () => {
    throw new PresentationEditorClientError("stale-shape-target", "gone")
  })
  // The box of the first interaction will do, as both slides hold one with the same id and bounds.
  refused.interaction.selectElement(box!)
  refused.interaction.nudgeSelection(10, 0)
  await settle()
  expect(refused.interaction.placementFor(box!)?.bounds.x).toBe(100)
  expect(refused.interaction.getSnapshot().refused).toEqual({ reason: "gone" })
})

it("takes a line off its shape when it is moved alone, and leaves it on when both are", async () => {
  const { interaction, sent } = start([anElement("box"), aLine])
  // Alone, the line is sent by its ends, both 10 further right, and with empty connections.
  interaction.selectElements(["line"])
  interaction.nudgeSelection(10, 0)
  // Together with its shape it goes as a common transform, which says nothing of connections.
  interaction.selectElements(["line", "box"])
  interaction.nudgeSelection(10, 0)
  await settle()
  expect(sent).toEqual([
    {
      kind: "connector.setEnds",
      target: target("line"),
      ends: { start: { x: 110, y: 100 }, end: { x: 210, y: 150 } },
      connections: {}
    },
    expect.objectContaining({ kind: "shape.transform" })
  ])
})

it("leaves a line as it was whose end was dropped on the other one", async () => {
  const { interaction, sent } = start([aLine])
  // The grab begins exactly on the end, so the end follows the pointer to 103, 101. That is about
  // 3 from the start at 100, 100, too short for a line, and nothing is sent.
  interaction.beginGesture(aLine, { kind: "lineEnd", end: "end" }, { x: 200, y: 150 })
  interaction.moveGesture({ x: 103, y: 101 }, 1, plain)
  interaction.endGesture()
  await settle()
  expect(sent).toEqual([])
})

it("deletes what was selected then, and keeps what is selected since", async () => {
  const { interaction, sent, texts } = start([anElement("one"), anElement("two")])
  interaction.selectElements(["one"])
  // A text that isn't saved holds the deletion back and is given as the reason.
  texts.now = "uncommitted"
  await interaction.deleteSelection()
  expect(sent).toEqual([])
  expect(interaction.getSnapshot().refused).toEqual({ reason: "text-unsaved" })
  texts.now = "settled"
  // Not awaited, so the selection changes while the texts are still settling. The deletion has to
  // keep to the ids from its start and leave the newer selection alone.
  const deleted = interaction.deleteSelection()
  interaction.selectElements(["two"])
  await deleted
  expect(sent).toEqual([{ kind: "shape.delete", targets: [target("one")] }])
  expect(interaction.getSnapshot().selectedIds).toEqual(["two"])
})

it("moves a group once, with what lies in it", async () => {
  const { interaction, sent } = start([
    anElement("group", { kind: "group" }),
    anElement("member", { groupId: "group" })
  ])
  // Both are selected, but the member goes along with its group. A second transform would move it
  // twice.
  interaction.selectElements(["group", "member"])
  interaction.nudgeSelection(0, 1)
  await settle()
  expect(sent).toMatchObject([{ transforms: [{ target: target("group") }] }])
})

// The index counts from 0, so this is the second of two rows. Afterwards the table stays selected,
// without a part.
it("deletes of a table what is selected of it, and all of it only with its last row", async () => {
  const row = { kind: "track", axis: "row", index: 1 } as const
  const { interaction, sent } = start([aTable(2)])
  const [table] = interaction.slide!.elements
  interaction.selectTablePart(table!, row)
  await interaction.deleteSelection()
  expect(sent).toEqual([{ kind: "table.delete", target: target("table"), axis: "row", index: 1 }])
  expect(interaction.getSnapshot()).toMatchObject({ selectedIds: ["table"], tablePart: null })

  // A line between rows is no row: deleting it takes away the border. The region has no height,
  // from 1 to 1, and spans the one column from 0 to 1.
  interaction.selectTablePart(table!, { ...row, kind: "line" })
  await interaction.deleteSelection()
  const region = { column: { from: 0, to: 1 }, row: { from: 1, to: 1 } }
  expect(sent[1]).toMatchObject({ kind: "table.borders", region, border: null })

  // A table can't go on without rows, so deleting its only one deletes the element.
  const last = start([aTable(1)])
  last.interaction.selectTablePart(last.interaction.slide!.elements[0]!, { ...row, index: 0 })
  await last.interaction.deleteSelection()
  expect(last.sent).toEqual([{ kind: "shape.delete", targets: [target("table")] }])
})

// A diagram is refused before anything is sent, and the snapshot says so.
it("says so when something can't be deleted", async () => {
  const { interaction, sent } = start([anElement("diagram", { kind: "smartArt" })])
  interaction.selectElements(["diagram"])
  await interaction.deleteSelection()
  expect(sent).toEqual([])
  expect(interaction.getSnapshot().refused).toEqual({ reason: "failed" })
})

it("takes all that is dropped in a row, and goes on behind what fails", async () => {
  const { interaction, sent } = start([])
  const bounds = { x: 0, y: 0, width: 1, height: 1 }
  // The insert is handed over as a function, so that it starts only when its turn comes.
  const insert = (name: string) =>
    interaction.insertInTurn(() =>
      interaction.insertElement({
        kind: "image.add",
        picture: { bytes: new Uint8Array(), name },
        bounds
      })
    )
  // All three are queued before the first is awaited. The failure reaches only its own caller, and
  // the two behind it still run in the order in which they were given.
  const failed = interaction.insertInTurn(() => Promise.reject(new Error("no")))
  const outcomes = Promise.all([insert("one"), insert("two")])
  await expect(failed).rejects.toThrow("no")
  expect(await outcomes).toEqual(["committed", "committed"])
  expect(sent).toMatchObject([{ picture: { name: "one" } }, { picture: { name: "two" } }])
})
