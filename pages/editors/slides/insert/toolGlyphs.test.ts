/*
 * Checks that a star of five points has ten vertices, starting at 50,0.
 */
import { expect, it } from "vitest"
import { starPoints } from "./toolGlyphs.ts"

it("draws a star with its first point at the top", () => {
  const vertices = starPoints(5, 0.5).split(" ")
  expect(vertices).toHaveLength(10)
  expect(vertices[0]).toBe("50,0")
})
