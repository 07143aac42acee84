/*
 * Checks the arithmetic behind the sorter without drawing it: what a press chooses, where a group
 * lands by step or drop, and where keys lead.
 */
import { expect, it } from "vitest"
import { gridTargetIndex, groupDropSlideNumber, groupStepSlideNumber } from "./sorterPlaces.ts"
import { selectSlides } from "./sorterSelection.ts"

const slides = ["a", "b", "c", "d", "e"]

// The last case takes away the only chosen slide, which therefore stays.
it.each([
  { press: "c", isRange: false, isToggle: false, ids: "c", anchorId: "c" },
  { press: "d", isRange: true, isToggle: false, ids: "bcd", anchorId: "b" },
  { press: "a", isRange: true, isToggle: false, ids: "ab", anchorId: "b" },
  { press: "d", isRange: false, isToggle: true, ids: "bd", anchorId: "d" },
  { press: "b", isRange: false, isToggle: true, ids: "b", anchorId: "b" }
])("a press on $press with b chosen chooses $ids", ({ press, ids, anchorId, ...how }) => {
  const before = { anchorId: "b", ids: new Set(["b"]) }
  expect(selectSlides(before, slides, press, how)).toEqual({ anchorId, ids: new Set(ids) })
})

// A scattered group closes up as it steps: for b and d the way on is gap 5, with a, c and e before
// it, so number 4.
it.each([
  { chosen: "bc", back: 1, on: 3 },
  { chosen: "ab", back: null, on: 2 },
  { chosen: "ae", back: null, on: null },
  { chosen: "bd", back: 1, on: 4 },
  { chosen: "", back: null, on: null }
])("steps $chosen back to $back and on to $on", ({ chosen, back, on }) => {
  const ids = new Set(chosen)
  expect(groupStepSlideNumber(slides, ids, -1)).toBe(back)
  expect(groupStepSlideNumber(slides, ids, 1)).toBe(on)
})

// Gaps 1 to 3 touch b and c themselves, so all three leave them at number 2.
it("gives dropped slides the number that they have among the others", () => {
  const numbers = [0, 1, 2, 3, 4, 5].map((gap) => groupDropSlideNumber(slides, new Set("bc"), gap))
  expect(numbers).toEqual([1, 2, 2, 2, 3, 4])
})

it.each([
  { key: "ArrowDown", index: 8, to: 9 },
  { key: "ArrowUp", index: 5, to: 1 },
  { key: "ArrowLeft", index: 5, to: 6 },
  { key: "x", index: 5, to: undefined }
])("$key leads from $index to $to in a grid from right to left", ({ to, ...place }) => {
  expect(gridTargetIndex({ columns: 4, count: 10, direction: "rtl", ...place })).toBe(to)
})
