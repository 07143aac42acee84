/*
 * Renders small metafiles with a single gradient record and compares the red values of one pixel
 * row, so that both the colour steps and the exact edges are checked.
 */
import { expect, it } from "vitest"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { i16, i32, join } from "../fixtures/pack.ts"
import { emfRecord, writeEmf } from "../fixtures/writeEmf.ts"
import { EMR } from "../replay/emfRecordTypes.ts"

/**
 * Multiplying by 0x101 fills both bytes of a channel, which the reader's division by 257 undoes.
 */
const vertex = (x: number, y: number, ...rgb: readonly number[]) =>
  join([i32(x, y), i16(...rgb.map((value) => value * 0x101), 0)])
const red = vertex(2, 1, 200, 0, 0)
const blue = vertex(6, 3, 0, 0, 200)

async function redOf(row: number, ...fields: Parameters<typeof emfRecord>[1][]) {
  const file = writeEmf([emfRecord(EMR.gradientFill, i32(0, 0, -1, -1), ...fields)], {
    bounds: [0, 0, 7, 4]
  })
  const { data } = (await renderMetafile(file, { gdiAntialias: false }))!
  return Array.from({ length: 8 }, (_, x) => {
    const at = (row * 8 + x) * 4
    // Null marks a pixel that nothing painted, as distinct from one painted with a red of 0.
    return data[at + 3] === 0 ? null : data[at]
  })
}

// The rectangle covers columns 2 to 5. At column 3 a quarter of the way is done, so red is 200 -
// 50 = 150; row 2 is halfway from 1 to 3, which gives 100.
it.each([
  { name: "from left to right", mode: 0, mesh: [0, 1], row: 1, reds: [200, 150, 100, 50] },
  { name: "from top to bottom", mode: 1, mesh: [0, 1], row: 2, reds: [100, 100, 100, 100] }
])("changes colours $name, whichever corner comes first", async ({ mode, mesh, row, reds }) => {
  for (const order of [mesh, mesh.toReversed()]) {
    const found = await redOf(row, i32(2, 1, mode), red, blue, i32(...order))
    expect(found).toEqual([null, null, ...reds, null, null])
  }
})

it("leaves out triangles that name a vertex too many", async () => {
  const green = vertex(2, 5, 0, 200, 0)
  const columns = async (triangles: number) => {
    const mesh = i32(0, 1, 3, 0, 1, 2)
    const found = await redOf(2, i32(3, triangles, 2), red, blue, green, mesh)
    return found.flatMap((value, x) => (value === null ? [] : [x]))
  }
  // The edge from red to blue crosses row 2 at x = 4, so the valid triangle covers columns 2 and
  // 3.
  expect(await columns(2)).toEqual([2, 3])
  // This count is above the reader's limit, so even the valid triangle is not painted.
  expect(await columns(9_999_999)).toEqual([])
})
