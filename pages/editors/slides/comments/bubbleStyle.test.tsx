/*
 * Checks on which side of its region the comment box stands and that it keeps its margin to the
 * window's edges.
 */
import { expect, it } from "vitest"
import { bubbleStyle } from "./bubbleStyle.ts"

const slide = { width: 1000, height: 500 }
const region = { x: 100, y: 100, width: 50, height: 50 }
const above = "translateY(-100%)"

// The region starts 100 below the frame's top. 80 + 100 = 180 is just enough room, giving 180 -
// 12; 79 + 100 is not, giving 229 + 12.
it.each([
  { when: "there is room above", frameTop: 80, top: 168, transform: above },
  { when: "there is none", frameTop: 79, top: 241, transform: undefined }
])("stands beside what it is about when $when", ({ frameTop, top, transform }) => {
  const frame = { left: -85, top: frameTop, width: 1000, height: 500 }
  expect(bubbleStyle(region, slide, frame)).toMatchObject({ left: 15, top, transform })
})

it("stays in the window", () => {
  const frame = { left: -500, top: 0, width: 1000, height: 500 }
  expect(bubbleStyle(region, slide, frame).left).toBe(12)
  const { left, width } = bubbleStyle(region, slide, { ...frame, left: 5000 })
  expect(left).toBe(Math.max(12, innerWidth - Number(width) - 12))
})
