/*
 * Checks that a reused scratch surface comes back clear beyond the size asked for.
 */
import { expect, it } from "vitest"
import { acquireScratch } from "./acquireScratch.ts"

it("keeps nothing of the picture before, also beside a smaller one", () => {
  acquireScratch(9, 9)!.fillRect(0, 0, 9, 9)
  const pixels = acquireScratch(2, 2)!.getImageData(0, 0, 9, 9)
  expect(pixels.data.every((value) => value === 0)).toBe(true)
})
