/*
 * Checks that a fixed box that jumps, with no transition and no new size, is told of at its new
 * left edge.
 */
import { expect, it, onTestFinished } from "vitest"
import { followPlace } from "./followPlace.ts"

it("tells when an element is elsewhere at once, in the same size", async () => {
  const element = document.body.appendChild(document.createElement("div"))
  onTestFinished(() => element.remove())
  // followJumps rounds 10.5 down to 10, so its margin still holds the whole box.
  element.style.cssText = "position: fixed; left: 10.5px; top: 0; width: 100px; height: 50px"
  const places: number[] = []
  onTestFinished(followPlace(element, ({ x }) => places.push(x), { jumps: true }))
  for (const x of [200, 20]) {
    element.style.left = `${x}px`
    await expect.poll(() => places.at(-1)).toBe(x)
  }
})
