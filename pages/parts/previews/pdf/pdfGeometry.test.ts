/*
 * Checks the zoom and position arithmetic without a PDF. The expected zooms assume a device pixel
 * ratio of 1, since computeMaxZoom divides by it.
 */
import { expect, it } from "vitest"
import { toScaledPosition } from "./pdfPositions.ts"
import { computeFitZoom, computeMaxZoom } from "./pdfZoom.ts"

const letter = { nativeWidth: 800, nativeHeight: 1000 }
const poster = { nativeWidth: 5000, nativeHeight: 40_000 }

// A pane of 416 less 32 of padding leaves 384, and 384 / 800 gives 48. The poster's limit is 16384
// / 40000, rounded down to 40.
it.each([
  { when: "fits the widest page", width: 832 / 2, pages: [poster, letter].slice(1), zoom: 48 },
  { when: "is never tiny in a narrow pane", width: 130, pages: [letter], zoom: 25 },
  { when: "is never large in a wide pane", width: 3000, pages: [letter], zoom: 100 },
  { when: "waits in a pane without room", width: 0, pages: [letter], zoom: 100 },
  { when: "has no pages yet", width: 832, pages: [], zoom: 100 },
  { when: "never passes what a canvas bears", width: 6000, pages: [letter, poster], zoom: 40 }
])("$when", ({ width, pages, zoom }) => {
  expect(computeFitZoom(width, pages, false)).toBe(zoom)
})

it("bounds the zoom by the longest side", () => {
  expect([
    computeMaxZoom([letter, poster], false),
    computeMaxZoom([letter], true),
    computeMaxZoom([], false)
  ]).toEqual([40, 409, Infinity])
})

it("places what lies on a page", () => {
  const bounds = { topLeftX: 10, topLeftY: 20, bottomRightX: 30, bottomRightY: 15 }
  // Left is (10 - 5) * 2. The height would be (15 - 20) * 3 = -15, and is held at 0.
  expect(toScaledPosition(bounds, 2, 3, 5, 10)).toEqual({ left: 10, top: 30, width: 40, height: 0 })
})
