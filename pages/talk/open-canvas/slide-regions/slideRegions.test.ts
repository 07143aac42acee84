/*
 * Checks the arithmetic behind selecting, commenting on and resizing what is on a slide. Each test
 * gives literal boxes or points to a pure function and compares the result, so nothing is drawn.
 * `slide` and `box` supply the shared inputs, in slide units with x and y at the top left corner.
 */
import { expect, it } from "vitest"
import type { Box } from "./Box.ts"
import { proportionalScale, squareFrameDrag } from "./dragSizes.ts"
import { nextBackgroundLayer } from "./nextBackgroundLayer.ts"
import {
  coveringRegion,
  getPresentationCommentAnchorRegion,
  getPresentationElementsInRegion,
  getPresentationSelectionRegion
} from "./presentationRegions.ts"
import { rotatedBoundingBox } from "./rotatedBoundingBox.ts"

const slide = { width: 960, height: 540 }
const box = (x: number, y: number, width: number, height: number): Box => ({ x, y, width, height })
/**
 * Turning leaves tiny errors, as the cosine of 90 degrees comes out near 6e-17 instead of 0, so
 * exact equality would fail without rounding.
 */
const round = ({ x, y, width, height }: Box) => [x, y, width, height].map(Math.round)

it("finds the upright box around what is turned", () => {
  const upright = box(100, 100, 40, 20)
  expect(rotatedBoundingBox(upright, 0)).toBe(upright)
  // The centre stays at (120, 110) while the sides swap: x is 100 + (40 - 20) / 2 = 110 and y is
  // 100 + (20 - 40) / 2 = 90.
  expect(round(rotatedBoundingBox(upright, 90))).toEqual([110, 90, 20, 40])
  expect(round(rotatedBoundingBox(upright, -450))).toEqual([110, 90, 20, 40])
})

// The slide is drawn at half its size, so 48 pixels are 96 units, and the direction of the drag
// makes no difference. The last drag ends outside the slide and is held to its edges: x from 800
// to 960, y from 0 to 400.
it.each([
  { when: "down", start: { x: 48, y: 27 }, end: { x: 96, y: 54 }, region: box(96, 54, 96, 54) },
  { when: "back up", start: { x: 96, y: 54 }, end: { x: 48, y: 27 }, region: box(96, 54, 96, 54) },
  { when: "out", start: { x: 400, y: 200 }, end: { x: 900, y: -9 }, region: box(800, 0, 160, 400) }
])("reads a drag $when", ({ start, end, region }) => {
  const drag = { start, end, renderedWidth: 480, renderedHeight: 270, slide }
  expect(getPresentationSelectionRegion(drag)).toEqual(region)
})

it("selects what lies in a region, but no background and no part of a group", () => {
  const elements = [
    { name: "background", bounds: box(0, 1, 960, 539), rotation: 0 },
    { name: "title", bounds: box(20, 20, 100, 40), rotation: 0 },
    { name: "in a group", bounds: box(20, 20, 100, 40), rotation: 0, groupId: "g" },
    { name: "line", bounds: box(20, 50, 100, 0), rotation: 0 },
    { name: "line beside", bounds: box(20, 500, 100, 0), rotation: 0 },
    { name: "mostly out", bounds: box(170, 20, 100, 40), rotation: 0 },
    { name: "turned into it", bounds: box(150, 60, 100, 10), rotation: 90 },
    { name: "without a frame", rotation: 0 }
  ]
  const find = (region: Box) =>
    getPresentationElementsInRegion({ elements, region, slide }).map(({ name }) => name)
  // The region reaches from 10 to 210 across and from 10 to 120 down. The line counts although it
  // has no area. Turned by 90 degrees, the box at 150 spans 195 to 205 and 15 to 115, so it lies
  // wholly inside. "mostly out" has just 40 of its 100 units in the region.
  expect(find(box(10, 10, 200, 110))).toEqual(["title", "line", "turned into it"])
  expect(find(box(0, 0, 960, 540))).not.toContain("background")
})

it("points at what was commented on, wherever that is now", () => {
  const small = { builderElementId: "small", bounds: box(0, 0, 1, 1), rotation: 0 }
  const first = { builderElementId: "first", bounds: box(5, 5, 4, 2), rotation: 0 }
  const second = { builderElementId: "second", bounds: box(9, 9, 2, 4), rotation: 0 }
  const fallbackRegion = box(7, 7, 7, 7)
  const find = (ids: readonly string[], focusedElementId?: string) =>
    getPresentationCommentAnchorRegion({
      elements: [small, first, second],
      fallbackRegion,
      focusedElementId,
      selectedElements: ids.map((id) => ({ id }))
    })
  // `first` and `second` both cover 8 units and `small` covers 1. The tie goes by the order of
  // `elements`, not by the order of selection.
  expect(find(["second", "small", "first"])).toBe(first.bounds)
  // The focused element wins even though it is smaller and not among the selected ones.
  expect(find(["second", "first"], "small")).toBe(small.bounds)
  expect(find(["gone"], "gone")).toBe(fallbackRegion)
  expect(coveringRegion([small.bounds, second.bounds])).toEqual(box(0, 0, 11, 13))
})

it("steps down through the backgrounds", () => {
  const backgrounds = ["bottom", "middle", "top"].map((elementId) => ({ elementId }))
  const next = (...selected: readonly string[]) => {
    const layer = nextBackgroundLayer({
      backgrounds,
      isSlideBackgroundSelected: selected.includes("slide"),
      selectedElements: selected.map((elementId) => ({ elementId }))
    })
    // `typeof null` is "object" too, hence the `?.` after the check.
    return typeof layer === "object" ? layer?.elementId : layer
  }
  expect([next(), next("top"), next("middle"), next("bottom")]).toEqual([
    "top",
    "middle",
    "bottom",
    "slide"
  ])
  // Below the slide there is nothing more. A selection that isn't exactly one background starts
  // again at the top.
  expect([next("slide"), next("title"), next("top", "title")]).toEqual([undefined, "top", "top"])
})

// The longer side sets the square: 30 across and 10 down become 30 each. In the last case the
// frame is 200 high, which leaves 100 below the start, so 800 across shrinks to 100.
it.each([
  { when: "down", current: { x: 130, y: 110 }, end: { x: 130, y: 130 } },
  { when: "up and back", current: { x: 90, y: 60 }, end: { x: 60, y: 60 } },
  { when: "over the edge", current: { x: 900, y: 120 }, end: { x: 200, y: 200 } }
])("holds a drag $when to a square", ({ current, end }) => {
  const start = { x: 100, y: 100 }
  expect(squareFrameDrag({ start, current }, { width: 480, height: 200 })).toEqual({
    start,
    current: end
  })
})

// A side handle follows its own axis. A corner takes the factor further from 1, so 0.7 beats 1.2,
// and at equal distance, as with 1.5 and 0.5, the horizontal one.
it.each([
  { horizontal: 1, vertical: 0, x: 1.2, y: 3, scale: 1.2 },
  { horizontal: 0, vertical: -1, x: 3, y: 0.7, scale: 0.7 },
  { horizontal: 1, vertical: 1, x: 1.2, y: 0.7, scale: 0.7 },
  { horizontal: 1, vertical: 1, x: 1.5, y: 0.5, scale: 1.5 }
])("keeps proportions: $x and $y are $scale", ({ horizontal, vertical, x, y, scale }) => {
  expect(proportionalScale({ horizontal, vertical }, x, y)).toBe(scale)
})
