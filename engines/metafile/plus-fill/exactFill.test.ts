/*
 * Pins exact pixel values of fills, from the coverage of single pixels up to a rendered picture.
 * The first cases compare the rasterizer's coverage bytes, the next give small pixel arrays to the
 * two blending functions, which change them in place, and the last one renders a whole metafile.
 * Many expected numbers hang on the rounding at each step.
 */
import { expect, it } from "vitest"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { f32, i32 } from "../fixtures/pack.ts"
import { plusComment, plusRecord, writeEmf } from "../fixtures/writeEmf.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { ConversionBudget } from "../replay/ConversionBudget.ts"
import { gdiplusBlendPixels, sourceCopyPixels } from "./blendPixels.ts"
import { rasterizePlusFill } from "./rasterizePlusFill.ts"

const square = (from: number, to: number) => ({
  pts: [from, from, to, from, to, to, from, to],
  closed: true
})

it.each([
  { name: "whole pixels", antialias: false, halfPixel: false, row: [0, 255, 255, 255, 0] },
  {
    name: "pixels around their middles",
    antialias: true,
    halfPixel: false,
    row: [0, 128, 255, 255, 128]
  },
  {
    name: "pixels from their corners on",
    antialias: true,
    halfPixel: true,
    row: [0, 255, 255, 255, 0]
  }
])("covers $name", ({ row, ...quality }) => {
  const box = { x: 0, y: 0, w: 5, h: 5 }
  const budget = new ConversionBudget()
  // Without the half pixel offset the square lies from 1.5 to 4.5, so smoothed pixels 1 and 4 have
  // 16 of 32 samples inside: 127.5 rounds to 128.
  const coverage = rasterizePlusFill([square(1, 4)], box, "nonzero", quality, budget)
  expect([...coverage!.subarray(10, 15)]).toEqual(row)
})

it("leaves a hole where the rule says so, also in a box that begins inside the figure", () => {
  // The outer square begins two pixels left of this box; its edge is clamped to column 0 and still
  // counts for the winding.
  const box = { x: 2, y: 4, w: 8, h: 1 }
  const quality = { antialias: false, halfPixel: true }
  const cover = (rule: "evenodd" | "nonzero") =>
    rasterizePlusFill([square(0, 9), square(3, 6)], box, rule, quality, new ConversionBudget())
  expect([...cover("evenodd")!].map((value) => value / 255)).toEqual([1, 0, 0, 0, 1, 1, 1, 0])
  expect([...cover("nonzero")!].map((value) => value / 255)).toEqual([1, 1, 1, 1, 1, 1, 1, 0])
})

// Coverage 3 rounds to level 0 of 32 and leaves the grey; 128 gives level 16, where 200 * 127 /
// 255 rounds to 100.
it.each([
  { coverage: 3, below: 255, pixel: [200, 200, 200, 255], isExact: true },
  { coverage: 128, below: 255, pixel: [100, 100, 100, 255], isExact: true },
  { coverage: 255, below: 255, pixel: [0, 0, 0, 255], isExact: true },
  { coverage: 128, below: 90, pixel: [0, 0, 0, 128], isExact: false }
])("blends black at coverage $coverage over grey of alpha $below", (row) => {
  const data = Uint8ClampedArray.of(0, 0, 0, 255)
  const destination = Uint8ClampedArray.of(200, 200, 200, row.below)
  const isExact = gdiplusBlendPixels(data, destination, Uint8Array.of(row.coverage))
  expect([[...data], isExact]).toEqual([row.pixel, row.isExact])
})

it("copies partly covered pixels with their share of alpha", () => {
  const data = Uint8ClampedArray.of(255, 0, 100, 255, 9, 9, 9, 0)
  sourceCopyPixels(data, Uint8Array.of(128, 255))
  // At level 16 the 100 becomes 50, and 50 divided by alpha 128 rounds down to 99.
  expect([...data]).toEqual([255, 0, 99, 128, 9, 9, 9, 0])
})

const fill = (argb: number, x: number) =>
  plusRecord(PLUS.fillRects, 0x8000, i32(argb | 0, 1), f32(x, 0, 8, 8))

it("replaces what is below when the picture copies its sources", async () => {
  const copy = plusRecord(PLUS.setCompositingMode, 1)
  const records = plusComment(fill(0xff0000ff, 0), copy, fill(0x80ff0000, 4))
  const { data } = (await renderMetafile(writeEmf([records]), {}))!
  // Pixels 3 and 5 of the first row: only blue covers 3, while both cover 5, where red keeps its
  // own alpha.
  const [blue, red] = [data.subarray(12, 16), data.subarray(20, 24)]
  expect([[...blue], [...red]]).toEqual([
    [0, 0, 255, 255],
    [255, 0, 0, 128]
  ])
})
