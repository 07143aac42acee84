import { expect, it } from "vitest"
import { meetOutline } from "./meetOutline.ts"
import { findShape } from "./shapes.ts"

const box = { x: 150, y: 50, width: 100, height: 100 }

it.each([
  ["diam", 25],
  ["tri", 50],
  // These fill their box, or have no outline at all.
  ["rect", 0],
  ["text", 0]
])("lets an edge end where %s begins", (shape, y) => {
  const end = meetOutline(findShape(shape), box, { x: 125, y: 50 }, { x: 125, y: 0 })
  expect(end).toEqual({ x: 125, y: expect.closeTo(y) })
})
