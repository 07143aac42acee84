/*
 * Checks the arithmetic of gestures and the request scheduler without drawing anything. The drag
 * cases start from one gesture on a box of 200 by 100 at 100, 100, and vary the handle, the way of
 * the pointer and whether it is constrained. Alignment and glue are called directly with small
 * hand-made boxes and sites. Where a quarter turn is involved, coordinates are rounded before they
 * are compared.
 */
import { describe, expect, it } from "vitest"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import { alignedGuides, type Alignment, alignmentShift } from "./alignment.ts"
import { followingLineEnds, glueGestureDraft, gluePoint, sitesInFrame } from "./connectionSites.ts"
import { createLatestRequestScheduler } from "./createLatestRequestScheduler.ts"
import type { Delta, Gesture, Handle, Modifiers, Placement } from "./Gesture.ts"
import { gesturePlacementFor, resolveGestureDraft } from "./resolveGestureDraft.ts"

const slide = { width: 1000, height: 600 }
const box = (x: number, y: number, width: number, height: number) => ({ x, y, width, height })

/**
 * The pointer starts level with the box's centre at 200, 150 and to its right, so turning starts
 * from an angle of 0.
 */
const aGesture = (handle: Handle, initial: Partial<Placement> = {}): Gesture => ({
  elementId: "a",
  elementIds: ["a"],
  handle,
  initial: { bounds: box(100, 100, 200, 100), rotation: 0, ...initial },
  initialPointer: { x: 300, y: 150 },
  hasMoved: true
})
/**
 * The way is counted from where the pointer went down, not from the last move.
 */
const drag = (gesture: Gesture, x: number, y: number, constrain = false): Placement =>
  resolveGestureDraft(gesture, { x, y }, { constrain })

const interval = (start: number, end: number) => ({ start, end })
/**
 * The order of the points gives the sites their numbers.
 */
const sites = (elementId: string, ...points: readonly [number, number][]) => ({
  elementId,
  connectionSites: points.map(([x, y]) => ({ x, y }))
})
/**
 * Only the start is ever glued, to site 0, so the end at 500, 0 shows what must not move.
 */
const aLine = (elementId: string, glued?: string) => ({
  elementId,
  lineEnds: { start: { x: 100, y: 0 }, end: { x: 500, y: 0 } },
  lineConnections: glued ? { start: { elementId: glued, siteIndex: 0 } } : {}
})
/**
 * A timer fires after the promise callbacks that are already due, so the scheduler has gone as far
 * as it can before the next check.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 0))

/**
 * The right bottom corner: 1 is the side with the larger coordinate, -1 the one with the smaller.
 */
const corner: Handle = { kind: "resize", horizontal: 1, vertical: 1 }

// Held means constrained. For 40 right and 50 up the scales are 240 / 200 = 1.2 and 50 / 100 =
// 0.5; the second is farther from 1, so both sides are halved. In the last case the width would be
// 200 - 900 = -700 and stops at 8, and as the right side stays at 300, x becomes 292.
it.each<{ what: string; handle: Handle; by: Delta; held?: boolean; bounds: object }>([
  { what: "moves", handle: { kind: "move" }, by: { x: 5, y: -7 }, bounds: box(105, 93, 200, 100) },
  {
    what: "moves along one axis",
    handle: { kind: "move" },
    by: { x: 5, y: -7 },
    held: true,
    bounds: box(100, 93, 200, 100)
  },
  { what: "grows", handle: corner, by: { x: 20, y: 30 }, bounds: box(100, 100, 220, 130) },
  {
    what: "grows in proportion",
    handle: corner,
    by: { x: 100, y: 0 },
    held: true,
    bounds: box(100, 100, 300, 150)
  },
  {
    what: "shrinks in proportion to the side that is dragged in",
    handle: corner,
    by: { x: -100, y: 0 },
    held: true,
    bounds: box(100, 100, 100, 50)
  },
  {
    what: "follows the side that changes more",
    handle: corner,
    by: { x: 40, y: -50 },
    held: true,
    bounds: box(100, 100, 100, 50)
  },
  {
    what: "grows to both sides of its middle when a side is held in proportion",
    handle: { kind: "resize", horizontal: 0, vertical: 1 },
    by: { x: 0, y: 50 },
    held: true,
    bounds: box(50, 100, 300, 150)
  },
  {
    what: "shrinks no further than can be seen",
    handle: { kind: "resize", horizontal: -1, vertical: 0 },
    by: { x: 900, y: 0 },
    bounds: box(292, 100, 8, 100)
  }
])("$what", ({ handle, by, held, bounds }) => {
  expect(drag(aGesture(handle), by.x, by.y, held).bounds).toEqual(bounds)
})

it("keeps the corner across from the handle of a turned box where it is", () => {
  // Turned back by 90 degrees, the way -50, 20 is 20 along the width and 50 along the height,
  // hence 220 by 150.
  const { bounds } = drag(aGesture(corner, { rotation: 90 }), -50, 20)
  // Turned by a quarter, the box lies at 150..250 and 50..250, and its left top corner at 250, 50.
  const centre = { x: bounds.x + bounds.width / 2, y: bounds.y + bounds.height / 2 }
  expect([bounds.width, bounds.height].map(Math.round)).toEqual([220, 150])
  // From the centre the left top corner lies at minus half the width and minus half the height; a
  // quarter turn takes that to plus half the height and minus half the width.
  expect([centre.x + bounds.height / 2, centre.y - bounds.width / 2].map(Math.round)).toEqual([
    250, 50
  ])
})

it("turns in steps when held, and leaves others that are selected where they are", () => {
  const gesture = { ...aGesture({ kind: "rotate" }), elementIds: ["a", "b"] }
  // Seen from the centre, the pointer goes from 100, 0 to 5, 105, a turn of about 87 degrees,
  // which rounds to 90 in steps of 15.
  const draft = drag(gesture, -95, 105, true)
  expect(draft.rotation).toBe(90)
  const other = { elementId: "b", bounds: box(1, 2, 3, 4), rotation: 0 }
  // Turning leaves the bounds of the grabbed box alone, so the shift passed on to the other one is
  // 0.
  expect(gesturePlacementFor(gesture, draft, other)?.bounds).toEqual(other.bounds)
})

describe("alignment", () => {
  const moved = (x: number, y: number, others: Alignment["others"] = []): Alignment => ({
    box: { x: interval(x, x + 50), y: interval(y, y + 50) },
    others,
    points: { x: ["start", "center", "end"], y: ["start", "center", "end"] },
    slide
  })
  // It covers the full width, so it offers no lines on x, but its top and bottom still count on y.
  const background = { x: interval(0, 1000), y: interval(300, 360) }
  const neighbour = { x: interval(700, 800), y: interval(40, 90) }
  it.each([
    { what: "a side to the middle", at: moved(503, 10), x: -3, y: 0 },
    { what: "no side to a quarter", at: moved(247, 10), x: 0, y: 0 },
    { what: "a centre to a quarter", at: moved(228, 10), x: -3, y: 0 },
    { what: "nothing from as far as the radius", at: moved(506, 10), x: 0, y: 0 },
    { what: "a side to a neighbour's", at: moved(804, 43, [neighbour]), x: -4, y: -3 },
    { what: "to what spans the slide only across it", at: moved(3, 364, [background]), x: 0, y: -4 }
  ])("pulls $what", ({ at, x, y }) => {
    // The radius of 6 is exclusive: a side at 506 is exactly 6 from the middle at 500 and is not
    // pulled.
    expect(alignmentShift(at, 6)).toEqual({ x, y })
  })

  it("joins the box to its neighbours, and crosses the slide for lines of its own", () => {
    // The left side lies on the slide's middle, so that guide runs the full height. On y all three
    // points match the neighbour's, and each guide spans from the box's left at 500 to the
    // neighbour's right at 800.
    expect(alignedGuides(moved(500, 40, [neighbour]))).toEqual([
      { axis: "x", position: 500, start: 0, end: 600 },
      { axis: "y", position: 40, start: 500, end: 800 },
      { axis: "y", position: 65, start: 500, end: 800 },
      { axis: "y", position: 90, start: 500, end: 800 }
    ])
  })
})

describe("glue", () => {
  it("takes the last of those that are equally near, and reaches as far as its radius", () => {
    const targets = [sites("a", [10, 0]), sites("b", [-10, 0])]
    expect(gluePoint({ x: 0, y: 0 }, targets, 10)).toEqual({
      point: { x: -10, y: 0 },
      connection: { elementId: "b", siteIndex: 0 }
    })
    expect(gluePoint({ x: 0, y: 0 }, targets, 9)).toEqual({ point: { x: 0, y: 0 } })
  })

  it("leaves an end free that would bend a line held straight", () => {
    const held = { start: { x: 0, y: 0 }, end: { x: 100, y: 0 } }
    // At one slide unit per pixel the site at 100, 6 is within the snap radius of 12. The
    // straightened end would be 100, 0, which is 6 away from the site and beyond the tolerance of
    // 1.
    const draft = { bounds: box(0, 0, 100, 0), rotation: 0, lineEnds: held, lineConnections: {} }
    const glue = (modifiers: Pick<Modifiers, "constrain">) =>
      glueGestureDraft(
        { handle: { kind: "lineEnd", end: "end" } },
        draft,
        [sites("a", [100, 6])],
        1,
        modifiers
      ).lineConnections
    expect(glue({ constrain: true })).toEqual({})
    expect(glue({ constrain: false })).toEqual({ end: { elementId: "a", siteIndex: 0 } })
  })

  it("carries places along with a shape, also one without a width", () => {
    const from = { bounds: box(0, 0, 0, 100), rotation: 0 }
    const to = { bounds: box(50, 0, 80, 200), rotation: 90 }
    // The site is 0, -50 from the old centre. Doubling the height makes that 0, -100, the quarter
    // turn 100, 0, and the new centre at 90, 100 brings it to 190, 100.
    const [site] = sitesInFrame([{ x: 0, y: 0 }], from, to)
    expect([site!.x, site!.y].map(Math.round)).toEqual([190, 100])
  })

  it("takes along the lines that hang on what is moved, and no others", () => {
    // The cast allows elements with just the members that are read here.
    const elements = [
      { ...sites("a", [100, 0]), bounds: box(0, 0, 100, 100), rotation: 0 },
      aLine("hangs", "a"),
      aLine("free")
    ] as unknown as readonly ElementState[]
    const moved = followingLineEnds(elements, ({ elementId }) =>
      elementId === "a" ? { bounds: box(10, 20, 100, 100), rotation: 0 } : null
    )
    expect(moved).toEqual([
      { elementId: "hangs", lineEnds: { start: { x: 110, y: 20 }, end: { x: 500, y: 0 } } }
    ])
  })
})

it("asks only for the latest, one at a time, and tells nothing that was cancelled", async () => {
  const asked: string[] = []
  const told: string[] = []
  const answers = new Map<string, () => void>()
  const scheduler = createLatestRequestScheduler<string>()
  const ask = (name: string): void =>
    scheduler.schedule(
      () =>
        new Promise((resolve) => {
          // Noted when the request starts, not when it is scheduled, so a request that was
          // replaced leaves no trace.
          asked.push(name)
          answers.set(name, () => resolve(name))
        }),
      (answer) => told.push(answer)
    )
  // The first starts at once; the second waits and is replaced by the third before the first is
  // answered.
  for (const name of ["one", "two", "three"]) ask(name)
  answers.get("one")!()
  await settle()
  expect(asked).toEqual(["one", "three"])
  // The third is running by now and can't be stopped, so its answer still arrives but belongs to
  // an older generation and is dropped.
  scheduler.cancel()
  answers.get("three")!()
  await settle()
  expect(told).toEqual(["one"])
})
