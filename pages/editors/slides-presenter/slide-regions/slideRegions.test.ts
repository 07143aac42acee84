/*
 * Pins down the geometry and selection rules of slide regions: turned boxes, marking by region,
 * comment anchors, stepping through backgrounds and square drags. The cases sit close to the
 * limits of the code, such as shares near one half, equal areas and drags that leave the slide.
 */
import { expect, it } from "vitest"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import { coveringRegion, rotatedBoundingBox } from "./boxes.ts"
import { nextBackgroundLayer } from "./nextBackgroundLayer.ts"
import {
  getPresentationCommentAnchorRegion,
  getPresentationElementsInRegion
} from "./presentationRegions.ts"
import { squareFrameDrag } from "./squareFrameDrag.ts"

const slide = { width: 960, height: 540 }
const box = (x: number, y: number, width: number, height: number): SlideBounds => ({
  x,
  y,
  width,
  height
})
/**
 * Sine and cosine leave tiny remainders at 90 degrees, so exact comparison would fail.
 */
const round = ({ x, y, width, height }: SlideBounds) => [x, y, width, height].map(Math.round)

it("finds the upright box around what is turned", () => {
  const upright = box(100, 100, 40, 20)
  expect(rotatedBoundingBox(upright, 0)).toBe(upright)
  // Width and height swap to 20 and 40 around the centre (120, 110), which puts the corner at
  // (110, 90).
  expect(round(rotatedBoundingBox(upright, 90))).toEqual([110, 90, 20, 40])
  // One full turn and a quarter backwards gives the same box, as only the sizes of sine and cosine
  // count.
  expect(round(rotatedBoundingBox(upright, -450))).toEqual([110, 90, 20, 40])
})

const one = (name: string, bounds: SlideBounds | null, more = {}) => ({
  name,
  bounds,
  rotation: 0,
  groupId: null,
  ...more
})

it("selects what lies in a region, but no background and no part of a group", () => {
  const elements = [
    one("background", box(0, 1, 960, 539)),
    one("title", box(20, 20, 100, 40)),
    one("in a group", box(20, 20, 100, 40), { groupId: "g" }),
    one("line", box(20, 50, 100, 0)),
    one("line beside", box(20, 500, 100, 0)),
    one("mostly out", box(170, 20, 100, 40)),
    one("turned into it", box(150, 60, 100, 10), { rotation: 90 }),
    one("without a frame", null)
  ]
  const find = (region: SlideBounds) =>
    getPresentationElementsInRegion({ elements, region, slide }).map(({ name }) => name)
  // The region spans 10 to 210 across and 10 to 120 down. "mostly out" has only 40 of its 100
  // units inside, below the half that is needed. The turned one is drawn from 195 to 205 and 15 to
  // 115, fully inside. The flat line counts by its length, since its height of 0 lies within the
  // region.
  expect(find(box(10, 10, 200, 110))).toEqual(["title", "line", "turned into it"])
  // Fully covered, but it starts at y 1, within the tolerance of 2, and so still counts as a
  // background.
  expect(find(box(0, 0, 960, 540))).not.toContain("background")
})

it("points at what was commented on, wherever that is now", () => {
  const small = { elementId: "small", bounds: box(0, 0, 1, 1) }
  const first = { elementId: "first", bounds: box(5, 5, 4, 2) }
  const second = { elementId: "second", bounds: box(9, 9, 2, 4) }
  const fallbackRegion = box(7, 7, 7, 7)
  const find = (...ids: readonly string[]) =>
    getPresentationCommentAnchorRegion({
      elements: [small, first, second],
      fallbackRegion,
      selectedElements: ids.map((id) => ({ id }))
    })
  // First and second both have an area of 8. On a tie the earlier one in `elements` wins, whatever
  // the order of selection.
  expect(find("second", "small", "first")).toBe(first.bounds)
  expect(find("second", "first")).toBe(first.bounds)
  expect(find("gone")).toBe(fallbackRegion)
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
    // The optional chaining turns null into undefined, which is what the last expectation sees for
    // "slide".
    return typeof layer === "object" ? layer?.elementId : layer
  }
  expect([next(), next("top"), next("middle"), next("bottom")]).toEqual([
    "top",
    "middle",
    "bottom",
    "slide"
  ])
  // An element that is no background, or more than one selected, starts again from the top.
  expect([next("slide"), next("title"), next("top", "title")]).toEqual([undefined, "top", "top"])
})

it.each([
  { when: "down", current: { x: 130, y: 110 }, end: { x: 130, y: 130 } },
  { when: "up and back", current: { x: 90, y: 60 }, end: { x: 60, y: 60 } },
  { when: "over the edge", current: { x: 900, y: 120 }, end: { x: 200, y: 200 } }
])("holds a drag $when to a square", ({ current, end }) => {
  // On this slide of 480 by 200 the third drag wants a side of 800, but there is room for only 100
  // downwards, so it ends at (200, 200).
  const start = { x: 100, y: 100 }
  expect(squareFrameDrag({ start, current }, { width: 480, height: 200 })).toEqual({
    start,
    current: end
  })
})
