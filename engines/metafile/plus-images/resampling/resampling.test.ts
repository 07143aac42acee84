/*
 * Checks the resampling of whole images first and then the arithmetic under it. `draw` builds a
 * small opaque grey image, places it by a matrix on a device of 100 by 100 pixels and returns the
 * block that `resampleImage` makes; `greysOf` reduces that block to its first row. The later tests
 * call the filter, wrapping and placement functions directly with hand-worked numbers.
 */
import { expect, it } from "vitest"
import type { Matrix } from "../../geometry/Matrix.ts"
import { axisFilter, cubicIntegral } from "./axisFilter.ts"
import { resampleImage } from "./resampleImage.ts"
import type { ImageEdge, ResampleKernel } from "./ResampleSpec.ts"
import { unitCopyOffset } from "./snapPlacement.ts"
import { wrapTap } from "./wrapTap.ts"

const size = { w: 100, h: 100 }
const flip: ImageEdge = { wrap: "tile-flip-xy", clampColor: [0, 0, 0, 0] }

/** Greys in a row, each as high as `height`. */
function draw(
  greys: readonly number[],
  height: number,
  kernel: ResampleKernel,
  toDevice: Matrix,
  edge?: ImageEdge
) {
  const width = greys.length
  // Every fourth byte is alpha and opaque. `i >> 2` is the pixel and its remainder by `width` the
  // column, so all rows are equal.
  const rgba = Uint8Array.from({ length: width * height * 4 }, (_, i) =>
    i % 4 === 3 ? 255 : greys[(i >> 2) % width]!
  )
  const spec = { srcX: 0, srcY: 0, srcW: width, srcH: height, toDevice, kernel }
  return resampleImage(rgba, width, height, { ...spec, halfPixelOffset: true, edge }, size)
}

function greysOf(block: ReturnType<typeof draw>): number[] {
  // Red stands for the grey. A null block gives an empty list.
  return Array.from({ length: block?.w ?? 0 }, (_, x) => block!.rgba[x * 4]!)
}

it.each(["nearest", "bilinear", "bicubic", "hq-bilinear", "hq-bicubic"] as const)(
  "%s copies an image that keeps its size",
  (kernel) => {
    const block = draw([10, 200, 30], 2, kernel, [1, 0, 0, 1, 5, 6])
    expect([block?.x, block?.y, block?.w, block?.h]).toEqual([5, 6, 3, 2])
    expect(greysOf(block)).toEqual([10, 200, 30])
  }
)

it("enlarges and reduces", () => {
  expect(greysOf(draw([0, 200], 1, "nearest", [2, 0, 0, 2, 0, 0]))).toEqual([0, 0, 200, 200])
  // Output centres fall at 0.25, 0.75, 1.25 and 1.75 in the source, whose pixel centres are 0.5
  // and 1.5. So 0.75 takes a quarter of 200, which is 50, and the mirrored edge keeps the outer
  // two pure.
  expect(greysOf(draw([0, 200], 1, "bilinear", [2, 0, 0, 2, 0, 0], flip))).toEqual([
    0, 50, 150, 200
  ])
  const stripes = Array.from({ length: 40 }, (_, i) => (i % 2) * 200)
  for (const kernel of ["hq-bilinear", "hq-bicubic"] as const) {
    // Each output pixel covers ten stripes, five of 0 and five of 200, so an even average is 100.
    const greys = greysOf(draw(stripes, 40, kernel, [0.1, 0, 0, 0.1, 0, 0], flip))
    expect(greys).toHaveLength(4)
    // Weights are whole 128ths of an output pixel, which these stripes show most.
    for (const grey of greys) expect(Math.abs(grey - 100)).toBeLessThan(8)
  }
})

it("turns an image like its upright copy", () => {
  const upright = draw([10, 200, 30], 3, "bicubic", [4, 0, 0, 4, 0, 0], flip)!
  // A quarter turn: rows of the image are columns now.
  const turned = draw([10, 200, 30], 3, "bicubic", [0, 4, 4, 0, 0, 0], flip)!
  const column = Array.from({ length: 12 }, (_, y) => turned.rgba[y * turned.w * 4]!)
  expect(column).toEqual(greysOf(upright))
})

it("shows only what lies on the device", () => {
  // The image spans -1500 to 1500 across and -10 to 2990 down, so it covers the device and the
  // block is cut to it.
  const block = draw([10, 200, 30], 3, "bilinear", [1000, 0, 0, 1000, -1500, -10], flip)
  expect([block?.x, block?.y, block?.w, block?.h]).toEqual([0, 0, 100, 100])
  expect(draw([10], 1, "bilinear", [1, 0, 0, 1, 200, 0])).toBeNull()
})

it("widens its kernel for a smaller picture", () => {
  expect(axisFilter("hq-bicubic", 0.5, false).radius).toBe(4.5)
  expect(axisFilter("hq-bicubic", 3, false).radius).toBe(2.5)
  expect(cubicIntegral(2)).toBe(cubicIntegral(5))
  expect(cubicIntegral(2)).toBeCloseTo(0.5, 12)
})

it.each([
  { wrap: "tile", mirror: false, taps: [3, 0] },
  { wrap: "tile-flip-x", mirror: true, taps: [0, 3] },
  { wrap: "clamp", mirror: false, taps: [-2, -2] }
] as const)("repeats an image outside of itself: $wrap", ({ wrap, mirror, taps }) => {
  const edge: ImageEdge = { wrap, clampColor: [0, 0, 0, 0] }
  // For four pixels, -1 and 4 lie just outside. Mirrored, the period is 8: -1 becomes 7 and folds
  // to 0, while 4 folds to 3.
  expect([-1, 4].map((t) => wrapTap(t, 0, 4, mirror, edge))).toEqual(taps)
})

it.each([
  { t: 1 / 64, other: 0, w: 10, copied: true },
  { t: -1 / 64, other: 0, w: 10, copied: false },
  { t: -1 / 64, other: 0.3, w: 4, copied: true },
  { t: -1 / 64, other: 0.3, w: 64, copied: false },
  { t: -1 / 32, other: 0, w: 4, copied: false }
])("copies $w pixels at $t: $copied", ({ t, other, w, copied }) => {
  // At -1/64 both sides must be powers of two, so 10 fails. A side of 4 passes by its size, 64
  // against 256; a side of 64 does not, and 0.3 * 128 = 38.4 is not whole.
  expect(unitCopyOffset(t, other, { srcW: w, srcH: w })).toBe(copied)
})
