/*
 * Checks the helpers that place and style handles against worked numbers: cursor classes,
 * percentages on a slide of 1000 by 500, pixel offsets and the SVG inside a cursor. Nothing is
 * rendered; the tests compare the strings and style objects that come back.
 */
import { expect, it } from "vitest"
import type { HandleAnchor } from "../../gestures/Gesture.ts"
import { handleStyle, lineHitStyle, type Room, zonePlacement } from "./placing.ts"
import { resizeHandleClass } from "./resizeHandleClass.ts"
import { rotationCursor } from "./rotationCursor.ts"

const right: HandleAnchor = { horizontal: 1, vertical: 0 }
const bottomRight: HandleAnchor = { horizontal: 1, vertical: 1 }
const slide = { width: 1000, height: 500 }

it.each([
  { anchor: right, rotation: 0, cursor: "cursor-ew-resize" },
  { anchor: right, rotation: 90, cursor: "cursor-ns-resize" },
  { anchor: bottomRight, rotation: 0, cursor: "cursor-nwse-resize" },
  { anchor: bottomRight, rotation: 90, cursor: "cursor-nesw-resize" },
  { anchor: { horizontal: -1, vertical: 0 } as const, rotation: 0, cursor: "cursor-ew-resize" }
])("shows how a handle sizes on the screen: $cursor", ({ anchor, rotation, cursor }) => {
  // A corner faces 45 degrees, and with the box turned by 90 that makes 135, which is step 3 and
  // thus the nesw cursor. Left faces 180, step 4, which wraps round to the cursor of right.
  expect(resizeHandleClass(anchor, rotation).split(" ")).toContain(cursor)
})

it("turns handles with their box", () => {
  const bounds = { x: 100, y: 100, width: 200, height: 100 }
  // The centre is 200, 150. The offset 100, 0 becomes 0, 100 after the quarter turn, so the handle
  // lies at 200, 250.
  expect(handleStyle(bounds, slide, right, 90)).toMatchObject({
    left: "20%",
    top: "50%",
    rotate: "90deg"
  })
})

it.each<{ room: Room; left: string }>([
  { room: {}, left: "calc(100% - 0px)" },
  { room: { right: 5 }, left: "calc(100% - 15px)" },
  { room: { right: 0 }, left: "calc(100% - 20px)" }
])("keeps a place to turn within what is visible: $left", ({ room, left }) => {
  expect(zonePlacement(bottomRight, room)).toEqual({
    left,
    width: "20px",
    top: "calc(100% - 0px)",
    height: "20px"
  })
})

it("leaves enough to grab of a line without any length", () => {
  const point = { x: 10, y: 10 }
  // The length is 0 here, so the minimum thickness serves as the width, too.
  const { width, height } = lineHitStyle({ start: point, end: point }, slide, 500)
  expect(width).toBe(height)
})

it("draws the cursor of a turn with its glyph turned and mirrored", () => {
  const cursor = decodeURIComponent(rotationCursor(bottomRight, 0, "counterclockwise"))
  expect(cursor).toContain("rotate(45 12 12) matrix(1 0 0 -1 0 24)")
})
