/*
 * Frames a disc built from five stacked rectangles and checks that just its outer rim is painted,
 * with no lines where the rectangles meet.
 */
import { expect, it } from "vitest"
import { i32 } from "../fixtures/pack.ts"
import { pixelsOf } from "../fixtures/pixelsOf.ts"
import { emfRecord } from "../fixtures/writeEmf.ts"
import { EMR } from "../replay/emfRecordTypes.ts"

it("frames a region as a whole, not the rectangles that it is made of", async () => {
  const disc = [
    [3, 1, 7, 2],
    [2, 2, 8, 3],
    [1, 3, 9, 6],
    [2, 6, 8, 7],
    [3, 7, 7, 8]
  ]
  const region = i32(32, 1, disc.length, disc.length * 16, 1, 1, 9, 8, ...disc.flat())
  const pixels = await pixelsOf(
    [
      emfRecord(EMR.createBrushIndirect, i32(1, 0, 0x0000ff, 0)),
      emfRecord(EMR.frameRgn, i32(0, 0, -1, -1, region.length, 1, 2, 1), region)
    ],
    10,
    9
  )
  // The frame is 2 wide and 1 high. In row 3 the span 1 to 9 loses its inside, 3 to 7, which
  // leaves columns 1, 2, 7 and 8.
  expect(pixels).toEqual([
    "..........",
    "...rrrr...",
    "..rr..rr..",
    ".rr....rr.",
    ".rr....rr.",
    ".rr....rr.",
    "..rr..rr..",
    "...rrrr...",
    ".........."
  ])
})
