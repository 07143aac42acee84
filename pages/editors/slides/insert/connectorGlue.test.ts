/*
 * Checks where connectorGlue puts the ends of a line, on a slide drawn at half its size, so one
 * pixel is two slide units.
 */
import { expect, it } from "vitest"
import { connectorGlue } from "./connectorGlue.ts"

const slide = { width: 1000, height: 500 }
const rendered = { width: 500, height: 250 }
const box = {
  elementId: "box",
  connectionSites: [
    { x: 400, y: 100 },
    { x: 500, y: 110 }
  ]
}
const draw = (end: { x: number; y: number }, isStraight = false) =>
  connectorGlue({ start: { x: 50, y: 50 }, end }, rendered, slide, [box], isStraight)

it("glues the end of a new line to what is near, and shows where else it could go", () => {
  // This end is (396, 102) on the slide, close to the first site at (400, 100).
  const { start, end, near } = draw({ x: 198, y: 51 })
  expect(start).toEqual({ point: { x: 100, y: 100 } })
  expect(end).toEqual({
    point: { x: 400, y: 100 },
    connection: { elementId: "box", siteIndex: 0 }
  })
  expect(near).toEqual([box])
  expect(draw({ x: 50, y: 200 })).toMatchObject({ end: { point: { x: 100, y: 400 } }, near: [] })
})

it("keeps a level line level, though something else is nearer", () => {
  // The end is (502, 108) on the slide, near the second site, but that lies 10 units below the
  // level of the start.
  expect(draw({ x: 251, y: 54 }, true).end).toEqual({ point: { x: 502, y: expect.closeTo(100) } })
  expect(draw({ x: 201, y: 54 }, true).end.connection).toEqual({ elementId: "box", siteIndex: 0 })
})
