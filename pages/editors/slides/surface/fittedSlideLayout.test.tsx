/*
 * Checks the fitted layout by letting the browser work out its CSS lengths, so it needs one that
 * does real layout and knows container units.
 */
import { afterEach, expect, it } from "vitest"
import { fittedSlideLayout } from "./fittedSlideLayout.ts"

afterEach(() => document.body.replaceChildren())

/** A slide twice as wide as high. Gives its top, its height, and where the notes begin. */
function layOut(width: number, height: number, isNotesOpen: boolean): readonly number[] {
  const { stage, notes } = fittedSlideLayout(2, isNotesOpen)
  // The outer box must be a size container, or the cqw and cqh lengths would be measured against
  // the window.
  document.body.innerHTML = `<div style="position: fixed; left: 0; top: 0; width: ${width}px; height: ${height}px; container-type: size">
    <div style="display: flex; height: ${stage.height}"><p style="margin: auto; width: ${notes.width}; aspect-ratio: 2"></p></div>
    <div style="margin-top: ${notes.marginTop}; width: ${notes.width}"></div>
  </div>`
  const [slide, strip] = ["p", "div > div + div"].map((place) =>
    document.querySelector(place)!.getBoundingClientRect()
  )
  return [slide!.top, slide!.height, strip!.top].map(Math.round)
}

// Folded notes take 36 pixels, open ones 144.
it.each([
  { room: "a narrow room", size: [200, 436], folded: [150, 100, 250], open: [150, 100, 250] },
  {
    room: "one that is just high enough",
    size: [200, 300],
    folded: [82, 100, 182],
    open: [56, 100, 156]
  },
  { room: "a wide one", size: [400, 236], folded: [0, 200, 200], open: [0, 92, 92] }
])("moves the slide for open notes only where it must, in $room", ({ size, folded, open }) => {
  const [width, height] = size as [number, number]
  expect(layOut(width, height, false)).toEqual(folded)
  // In the room of 200 by 300, the slide is 100 high. Centred above folded notes its top is (300 -
  // 100 - 36) / 2 = 82, but open notes leave only 300 - 100 - 144 = 56, so it moves up. In the
  // wide room it shrinks to 236 - 144 = 92.
  expect(layOut(width, height, true)).toEqual(open)
})
