/*
 * Checks the choice between two displays that stand side by side and differ in size.
 */
import { expect, it } from "vitest"
import type { Display, Rectangle } from "../interface/geometry.ts"
import { nearestDisplay } from "./nearestDisplay.ts"

const aDisplay = (id: string, bounds: Rectangle): Display => ({
  id,
  isPrimary: id === "left",
  bounds,
  workArea: bounds,
  scaleFactor: 1
})
const displays = [
  aDisplay("left", { x: 0, y: 0, width: 1000, height: 800 }),
  aDisplay("right", { x: 1000, y: 0, width: 1600, height: 1200 })
]

// The window across both shares 100 × 200 with the left display and 200 × 200 with the right. The
// one left of all touches neither, and is 600 away from the left one and 1600 from the right.
it.each([
  { what: "a point on a display", place: { x: 1200, y: 40 }, display: "right" },
  { what: "a point below the first display", place: { x: 20, y: 900 }, display: "left" },
  {
    what: "a window across both",
    place: { x: 900, y: 0, width: 300, height: 200 },
    display: "right"
  },
  {
    what: "a window left of all",
    place: { x: -900, y: 0, width: 300, height: 200 },
    display: "left"
  }
])("$what belongs to the $display one", ({ place, display }) => {
  expect(nearestDisplay(displays, place)?.id).toBe(display)
})
