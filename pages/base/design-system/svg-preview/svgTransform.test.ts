/*
 * Checks the arithmetic behind the preview without a browser's layout: reading a size, fitting it
 * and zooming about a point.
 */
import { expect, it } from "vitest"
import { getFitTransform, getSvgSize, zoomTransformAtPoint } from "./svgTransform.ts"

// A usable `viewBox` goes before `width` and `height`. One with a zero or with commas gives way to
// them, units are cut off, and `stroke-width` is not taken for `width`.
it.each([
  { svg: `<svg width="9" height="9" viewBox="0 0 200 100">`, size: [200, 100] },
  { svg: `<svg VIEWBOX='0 0  20 10'>`, size: [20, 10] },
  { svg: `<svg viewBox="0 0 0 100" width="30px" height="50%">`, size: [30, 50] },
  { svg: `<svg viewBox="0,0,20,10" width="4" height="3">`, size: [4, 3] },
  { svg: `<svg stroke-width="4" height="3">`, size: null },
  { svg: `<svg viewBox="0 0 20 -10">`, size: null }
])("reads the size of $svg", ({ svg, size }) => {
  // `null` passes through `&&`, so it can be compared with the expected `null`.
  const read = getSvgSize(svg)
  expect(read && [read.width, read.height]).toEqual(size)
})

// The wide one has 400 − 48 = 352 pixels of room for 704 units, hence 0.5, and x is (400 − 352) /
// 2 = 24.
it.each([
  { picture: "a small one", width: 100, height: 50, transform: { scale: 1, x: 150, y: 125 } },
  { picture: "a wide one", width: 704, height: 100, transform: { scale: 0.5, x: 24, y: 125 } }
])("fits $picture", ({ width, height, transform }) => {
  expect(getFitTransform({ width: 400, height: 300 }, { width, height })).toEqual(transform)
})

it("keeps what lies under the pointer while it zooms", () => {
  const before = { scale: 0.5, x: 24, y: -10 }
  const after = zoomTransformAtPoint(before, { x: 100, y: 40 }, 1.5)
  // Both sides give the unit of the picture under the pointer, here 152.
  expect((100 - after.x) / after.scale).toBeCloseTo((100 - before.x) / before.scale)
  expect((40 - after.y) / after.scale).toBeCloseTo((40 - before.y) / before.scale)
  expect(zoomTransformAtPoint(before, { x: 0, y: 0 }, 1e9).scale).toBeLessThan(100)
})
