/*
 * Checks the crop and framing arithmetic, mostly with a square picture on a slide twice as wide as
 * high. At zoom 1 such a slide shows the full width and half the height.
 */
import { expect, it } from "vitest"
import { coverCrop, cropOf, framingOf, keptOnPicture, pannedFraming } from "./framing.ts"

const square = { width: 100, height: 100 }
const wide = { width: 200, height: 100 }
const aspects = { image: 1, slide: 2 }

it("cuts a picture to its frame, alike on both sides", () => {
  expect(coverCrop(square, wide)).toEqual({ left: 0, top: 0.25, right: 0, bottom: 0.25 })
  expect(coverCrop(wide, square)).toEqual({ left: 0.25, top: 0, right: 0.25, bottom: 0 })
  expect(coverCrop(wide, wide)).toEqual({ left: 0, top: 0, right: 0, bottom: 0 })
})

it("comes back to the same part of the picture", () => {
  const framing = { centerX: 0.4, centerY: 0.3, zoom: 1.5 }
  const back = framingOf(cropOf(framing, aspects), aspects)
  // Close rather than equal, because the crop in between is rounded.
  expect(back.centerX).toBeCloseTo(0.4)
  expect(back.centerY).toBeCloseTo(0.3)
  expect(back.zoom).toBeCloseTo(1.5)
})

it("never shows what lies beside the picture", () => {
  // Zoom is raised to 1 first. The full width then leaves 0.5 as the only centre, and half the
  // height allows 0.25 to 0.75.
  expect(keptOnPicture({ centerX: 0.1, centerY: 0.9, zoom: 0.5 }, aspects)).toEqual({
    centerX: 0.5,
    centerY: 0.75,
    zoom: 1
  })
  const middle = { centerX: 0.5, centerY: 0.5, zoom: 1 }
  // Down by 0.2 of the slide is 0.1 of the picture, so 0.5 becomes 0.4. Sideways there is no room.
  expect(pannedFraming(middle, { x: 0.3, y: 0.2 }, aspects)).toEqual({ ...middle, centerY: 0.4 })
  expect(pannedFraming(middle, { x: 0, y: 3 }, aspects).centerY).toBe(0.25)
})
