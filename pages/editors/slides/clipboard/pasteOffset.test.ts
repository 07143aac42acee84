/*
 * Checks how far pasted elements are moved from where they were copied, on a slide of 960 by 540.
 */
import { expect, it } from "vitest"
import { pasteOffset } from "./pasteOffset.ts"

const box = (x: number, y: number) => ({ bounds: { x, y, width: 100, height: 50 } })
const slide = { width: 960, height: 540 }

// The corner box ends at 860 + 100 = 960, so no room is left and the step turns to -24. The box at
// 1000 is drawn back to 860, hence -140.
it.each([
  { when: "nothing lies there", copied: [box(100, 80)], there: [], offset: [0, 0] },
  { when: "it lies there itself", copied: [box(100, 80)], there: [box(100, 80)], offset: [24, 24] },
  {
    when: "it was pasted before",
    copied: [box(100, 80), box(300, 80)],
    there: [box(100, 80), box(300, 80), box(124, 104), box(324, 104)],
    offset: [48, 48]
  },
  {
    when: "it lay in the corner",
    copied: [box(860, 490)],
    there: [box(860, 490)],
    offset: [-24, -24]
  },
  { when: "its slide was larger", copied: [box(1000, 80)], there: [], offset: [-140, 0] }
])("pastes where it can be seen when $when", ({ copied, there, offset: [x, y] }) => {
  const elements = copied.map(({ bounds }) => ({ bounds, xml: "" }))
  expect(pasteOffset({ elements }, there, slide)).toEqual({ x, y })
})
