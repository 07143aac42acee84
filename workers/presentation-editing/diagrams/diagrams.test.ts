/*
 * Checks through a Page how the lines and labels of a diagram follow its boxes: when boxes move,
 * when a table grows, when a line is led to another box and when it gets a label. Each test opens
 * a page of its own, so no edit reaches the next one. Where a box is dragged, the routes shown
 * beforehand are compared with what the edit then writes; where the router has to fail, its
 * answers are replaced. Expected numbers are slide units that follow from the inches given to the
 * shapes.
 */
import { describe, expect, it, onTestFinished, vi } from "vitest"
import { table } from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import { diagramName } from "#shared/records/presentations/diagramNames.ts"
import type { DiagramRoute } from "#shared/records/presentations/editorMessages.ts"
import { runsThrough } from "../../diagram-router/routeGeometry.ts"
import type { RouterMessage, RouterWorker } from "../../diagram-router/RouteRequest.ts"
import { startRouter } from "../../diagram-router/startRouter.ts"
import { edge, label, node } from "../fixtures/aDiagram.ts"
import { Page } from "../fixtures/Page.ts"

// Inches become 96 units of a slide.
const shapes = [
  node("start", [1, 1, 2, 1]),
  node("middle", [4, 3, 2, 1]),
  node("end", [7, 1, 2, 1], "diamond"),
  edge(1, "start", "end", [3, 1.5, 4, 0]),
  label(1, [4.5, 1.25, 1, 0.5]),
  edge(2, "start", "middle", [2, 2, 2, 1])
]
/**
 * Places in the list above, so both have to keep the same order. A shape added later comes after
 * these, at place 6.
 */
const [START, MIDDLE, END, LONG, LABEL, SHORT] = [0, 1, 2, 3, 4, 5] as const

async function openDiagram(startDiagramRouter: () => RouterWorker = startRouter): Promise<Page> {
  const page = new Page({ startDiagramRouter })
  await page.open(writeDeck({ slides: [shapes] }))
  return page
}

/**
 * Width and height stay as they are: a frame of another size would not count as a mere shift, and
 * its lines would be routed anew instead of carried along.
 */
const frameAt = (page: Page, place: number, { x, y }: SlidePoint) => ({
  ...page.element(place).bounds!,
  x,
  y
})

const move = (page: Page, place: number, to: SlidePoint) =>
  page.apply({
    kind: "shape.transform",
    transforms: [{ target: page.target(place), transform: frameAt(page, place, to) }]
  })

/**
 * Only asks where the lines would run and applies nothing, so a test can make the same move
 * afterwards and compare.
 */
async function drag(page: Page, place: number, to: SlidePoint): Promise<readonly DiagramRoute[]> {
  const { slideId, elementId } = page.target(place)
  const moved = [{ elementId, frame: frameAt(page, place, to) }]
  const answer = await page.ask({ id: 7, kind: "routeDiagrams", slideId, moved })
  if (answer.status === "error" || answer.value.kind !== "routeDiagrams")
    throw new Error("no routes")
  return answer.value.routes
}

const endsOf = (page: Page, place: number) => {
  const { diagram } = page.element(place)
  return diagram?.part === "edge" ? diagram.ends : undefined
}

/**
 * Here the middle box covers x 384 to 576 and y 96 to 192, right across the long line, which runs
 * at y 144 from x 288 to 672.
 */
const BETWEEN = { x: 384, y: 96 }

describe("a diagram whose box is moved", () => {
  it("leads lines to it and around it, as the drag has shown", async () => {
    const page = await openDiagram()
    const routes = await drag(page, MIDDLE, BETWEEN)
    expect(routes.map(({ elementId }) => elementId)).toEqual([
      page.element(LONG).elementId,
      page.element(SHORT).elementId
    ])
    const [long, short] = routes
    expect(long!.arrows).toEqual({ head: false, tail: true })
    expect(runsThrough(long!.route, frameAt(page, MIDDLE, BETWEEN))).toBe(false)
    const before = page.element(LABEL).bounds!
    expect(await move(page, MIDDLE, BETWEEN)).toBe("changed 1")
    expect(endsOf(page, LONG)).toEqual({ start: long!.route[0], end: long!.route.at(-1) })
    // The start box ends at x 96 + 192 = 288, and both boxes now have their middle at y 144, so
    // two points are enough for a straight line.
    expect(endsOf(page, SHORT)).toEqual({ start: { x: 288, y: 144 }, end: { x: 384, y: 144 } })
    expect(short!.route).toHaveLength(2)
    // The drag tells how far the label goes, not where it lies, hence the difference between its
    // bounds.
    const { x, y } = page.element(LABEL).bounds!
    expect({ x: x - before.x, y: y - before.y }).toEqual({
      x: expect.closeTo(long!.label!.x, 2),
      y: expect.closeTo(long!.label!.y, 2)
    })
    // A single undo has to bring the label back together with the box.
    await page.apply({ kind: "history.undo" })
    expect(page.element(LABEL).bounds).toEqual(before)
  })

  it("takes lines along whose boxes move together", async () => {
    const page = await openDiagram()
    // All three boxes shift by (10, 96), so the line is carried without a new route: its start
    // goes from (288, 144) to (298, 240). The label isn't among the transforms, yet goes along
    // from (432, 120) to (442, 216).
    const transforms = [START, MIDDLE, END].map((place) => {
      const { x, y } = page.element(place).bounds!
      return {
        target: page.target(place),
        transform: frameAt(page, place, { x: x + 10, y: y + 96 })
      }
    })
    await page.apply({ kind: "shape.transform", transforms })
    expect(endsOf(page, LONG)).toEqual({ start: { x: 298, y: 240 }, end: { x: 682, y: 240 } })
    expect(page.element(LABEL).bounds).toMatchObject({ x: 442, y: 216 })
  })

  it.each([
    { what: "hangs", answer: () => new Promise<RouterMessage>(() => undefined) },
    { what: "dies", answer: async () => ({ kind: "failed", message: "" }) as const }
  ])(
    "doesn't wait for a router that $what, and has another one for the next drag",
    async ({ answer }) => {
      vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
      onTestFinished(() => void vi.useRealTimers())
      let started = 0
      // Only the first router gets the faulty answer; those started after it work as usual.
      const page = await openDiagram(() => startRouter((started += 1) === 1 ? answer : undefined))
      const moved = move(page, MIDDLE, { x: 384, y: 480 })
      // An edit waits this long for routes before it does without them.
      await vi.advanceTimersByTimeAsync(1000)
      expect(await moved).toBe("changed 1")
      // Without a route the line joins the sides with the widest gap: 480 - 192 = 288 downwards
      // beats 384 - 288 = 96 to the right, so it leads from the middle of the bottom to the middle
      // of the top.
      expect(endsOf(page, SHORT)).toEqual({ start: { x: 192, y: 192 }, end: { x: 480, y: 480 } })
      // Brings the silence to 2000 ms, when a hanging router is ended. Sooner, the drag would
      // still ask the first one.
      await vi.advanceTimersByTimeAsync(1000)
      const [long] = await drag(page, MIDDLE, BETWEEN)
      expect(runsThrough(long!.route, frameAt(page, MIDDLE, BETWEEN))).toBe(false)
    }
  )
})

it("follows a table that becomes higher", async () => {
  const page = new Page({ startDiagramRouter: startRouter })
  const name = diagramName({ diagramId: "flow", part: "node", key: "list" })
  const list = table([["One"], ["Two"]], { name, at: [1, 1, 2, 1] })
  const below = [node("end", [1, 5, 2, 1]), edge(1, "list", "end", [2, 2, 0, 3])]
  await page.open(writeDeck({ slides: [[list, ...below]] }))
  const before = endsOf(page, 2)!
  const { target } = page.element(0).table!.cells[0]!.textParagraphs[0]!
  await page.apply({
    kind: "text.replaceRuns",
    target: { ...target, slideId: page.slideIds[0]!, slideNumber: 1 },
    paragraphCount: 1,
    runs: [{ fromRunIndex: 0, text: "One\nTwo\nThree\nFour\nFive" }]
  })
  // The table was placed 96 units high. Its line has to start at the bottom of what is drawn,
  // which five lines of text push down.
  const { y, height } = page.element(0).bounds!
  expect(height).toBeGreaterThan(120)
  expect(endsOf(page, 2)).toEqual({
    ...before,
    start: { x: 192, y: expect.closeTo(y + height, 0) }
  })
})

it("leads a line to another box, and keeps that in its name", async () => {
  const page = await openDiagram()
  const reconnect = (place: number, node: number) =>
    page.apply({
      kind: "diagram.reconnect",
      target: page.target(place),
      end: "to",
      nodeElementId: page.element(node).elementId,
      point: { x: 390, y: 330 }
    })
  // The point lies just inside the left side of the middle box, at x 384. The line ends in the
  // middle of that side, at y 288 + 48 = 336, not where it was let go.
  await reconnect(LONG, MIDDLE)
  expect(page.element(LONG).diagram).toMatchObject({
    boxes: [page.element(START).elementId, page.element(MIDDLE).elementId],
    ends: { end: { x: 384, y: 336 } }
  })
  // A label is no box to lead a line to, and a box is no line that could be led elsewhere.
  expect(await reconnect(LONG, LABEL)).toBe("editor-failed")
  expect(await reconnect(MIDDLE, END)).toBe("editor-failed")
})

it("gives a line a label, which keeps its middle on the line while somebody types", async () => {
  const page = await openDiagram()
  const add = { kind: "diagram.addLabel", slideId: page.slideIds[0]! } as const
  await page.apply({ ...add, elementId: page.element(SHORT).elementId })
  const place = 6
  const middle = () => {
    const { x, y, width, height } = page.element(place).bounds!
    return { x: Math.round(x + width / 2), y: Math.round(y + height / 2), width }
  }
  const { width, ...before } = middle()
  // Halfway along the short line from (192, 192) to (384, 288).
  expect(before).toEqual({ x: 288, y: 240 })
  expect(page.element(SHORT).diagram).toMatchObject({ label: page.element(place).elementId })
  const { target } = page.element(place).textParagraphs[0]!
  await page.apply({
    kind: "text.seedParagraph",
    target: { ...target, ...page.target(place) },
    text: "Only on Mondays"
  })
  expect(middle()).toMatchObject(before)
  // Shows that the text did widen the label; otherwise an unchanged middle would prove nothing.
  expect(middle().width).toBeGreaterThan(width + 40)
  // This line has its label already, so a second one is refused.
  expect(await page.apply({ ...add, elementId: page.element(SHORT).elementId })).toBe(
    "editor-failed"
  )
})
