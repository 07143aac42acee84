import { expect, it } from "vitest"
import { f32, i16, i32, join, type Piece } from "./fixtures/pack.ts"
import { emfRecord, plusComment, plusRecord, writeEmf } from "./fixtures/writeEmf.ts"
import { convertMetafileToSvg, replayToSvgContext } from "./index.ts"
import { PLUS } from "./plus/plusRecordTypes.ts"
import { EMR } from "./replay/emfRecordTypes.ts"

const VERSION = i32(0xdbc01002 | 0)
const IMAGE = 0x0500
const REGION = 0x0400

/** A picture that draws another one a thousand times. */
function drawsOften(inner: Uint8Array): Uint8Array {
  const drawing = plusRecord(PLUS.drawImage, 0, i32(0, 2), f32(0, 0, 100, 50, 0, 0, 100, 50))
  return writeEmf([
    plusComment(
      plusRecord(PLUS.object, IMAGE, VERSION, i32(2, 3, inner.length), inner),
      join(Array.from({ length: 1000 }, () => drawing))
    )
  ])
}

it("ends in time when pictures hold pictures that hold pictures", async () => {
  let picture = writeEmf([emfRecord(EMR.rectangle, i32(1, 1, 9, 9))])
  for (let level = 0; level < 4; level++) picture = drawsOften(picture)
  const svg = await convertMetafileToSvg(picture)
  expect(svg).toMatch(/^<svg.*<path/)
}, 30_000)

it("leaves out a bitmap that claims billions of pixels, not what is around it", async () => {
  const bmi = join([i32(40, 60_000, 60_000), i16(1, 8), i32(1, 0, 0, 0, 0, 0)])
  const blit = emfRecord(
    EMR.stretchDibits,
    i32(0, 0, -1, -1, 0, 0, 0, 0, 9, 9, 80, 40, 120, 4, 0, 0x00cc0020, 20, 20),
    bmi,
    i32(0x00010100)
  )
  const context = await replayToSvgContext(writeEmf([blit, emfRecord(EMR.lineTo, i32(5, 5))]))
  expect(context?.body.map((node) => node.tag)).toEqual(["path"])
})

it("loses a region that is nested without end, not the picture", async () => {
  const depth = 90_000
  const nodes = join([i32(...Array.from({ length: depth }, () => 1)), i32(0x10000003)])
  const rect: Piece = plusRecord(PLUS.fillRects, 0x8000, i32(-1, 1), f32(1, 1, 5, 5))
  const context = await replayToSvgContext(
    writeEmf([
      plusComment(plusRecord(PLUS.object, REGION, VERSION, i32(depth), nodes)),
      plusComment(plusRecord(PLUS.setClipRegion, 0), rect)
    ])
  )
  expect(context?.body.map((node) => node.tag)).toEqual(["path"])
})
