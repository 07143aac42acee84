/*
 * Vitest cases for the pixel arithmetic: classifying and applying raster operations, merging spans
 * into boxes, clamping rectangles and blending over an unknown background. Each calls the
 * functions directly on small buffers, with no surface or replay, so a failure points at the
 * arithmetic itself.
 */
import { expect, it } from "vitest"
import { applyRop2 } from "./applyRop2.ts"
import { blendOverUnknown } from "./blendOverUnknown.ts"
import { clampPositiveRect, spanRects } from "./canvasBoxes.ts"
import { applyRop3, classifyRop3 } from "./rop3.ts"
import { SpanList } from "./SpanList.ts"

it.each([
  { rop: 0x00cc0020, plan: { kind: "copy" } },
  { rop: 0x00000042, plan: { kind: "solid", color: "black" } },
  { rop: 0x00aa0029, plan: { kind: "noop" } },
  { rop: 0x00550009, plan: { kind: "invert-dest" } },
  { rop: 0x00f00021, plan: { kind: "ternary", operands: { usesP: true, usesS: false } } },
  { rop: 0x00660046, plan: { kind: "ternary", operands: { usesP: false, usesS: true } } }
])("knows what raster operation $rop needs", ({ rop, plan }) => {
  expect(classifyRop3(rop)).toMatchObject(plan)
})

it("takes raster operations bit by bit", () => {
  // Bytes 0x66 are source XOR destination: yellow 0xffff00 over 0xf00f55 gives 0x0ff055. The alpha
  // of 7 comes out as 255.
  expect(ternary(0x66, null)).toEqual([0x0f, 0xf0, 0x55, 255])
  expect(ternary(0x5a, 0xffffff)).toEqual([0x0f, 0xf0, 0xaa, 255])
  const [pen, dest] = [0xff00ff, 0xf0f0f0]
  // A result of -1 means the pixel stays as it is, so it can't be confused with any 24-bit colour.
  expect([6, 7, 9, 11, 13, 15].map((rop2) => applyRop2(rop2, pen, dest))).toEqual([
    0x0f0f0f,
    0x0ff00f,
    0xf000f0,
    -1,
    pen,
    0xfff0ff
  ])
})

it("makes one box of equal runs on neighbouring rows", () => {
  const spans = new SpanList()
  // Rows arrive unsorted and row 4 twice, yet rows 3 to 5 become one box; the gap before row 9
  // starts another.
  for (const y of [4, 3, 5, 4, 9]) spans.add(y, 2, 6)
  // An empty span, 7 to 7, must leave no box.
  spans.add(4, 7, 7)
  expect(spanRects(spans)).toEqual([
    { x: 2, y: 3, w: 4, h: 3 },
    { x: 2, y: 9, w: 4, h: 1 }
  ])
  expect(clampPositiveRect(10, 10, -4, 6, 100, 100)).toEqual({ x: 6, y: 10, w: 4, h: 6 })
  expect(clampPositiveRect(-9, 0, 5, 5, 100, 100)).toBeNull()
})

it("shows over white what a blend shows there", () => {
  const out = new Uint8Array(4)
  blendOverUnknown(out, 0, [200, 100, 0], (source, destination) => (source * destination) / 255)
  const alpha = out[3]! / 255
  const overWhite = [0, 1, 2].map((channel) => out[channel]! * alpha + 255 * (1 - alpha))
  expect(overWhite.map((value) => Math.round(value / 4) * 4)).toEqual([200, 100, 0])
  // A blend that ignores the destination has to come out opaque.
  blendOverUnknown(out, 0, [1, 2, 3], (source) => source)
  expect([...out]).toEqual([1, 2, 3, 255])
})

/** One pixel under a ternary operation with a yellow source. */
function ternary(index: number, pattern: number | null): readonly number[] {
  const dst = Uint8ClampedArray.of(0xf0, 0x0f, 0x55, 7)
  applyRop3(dst, 1, Uint8Array.of(0xff, 0xff, 0, 0), pattern, index, 0, 0)
  return [...dst]
}
