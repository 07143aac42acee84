import { expect, it } from "vitest"
import { replayMetafile } from "./convert/replayMetafile.ts"
import { f32, i16, i32, join, type Piece } from "./fixtures/pack.ts"
import { dib24, emfRecord, plusComment, plusRecord, writeEmf } from "./fixtures/writeEmf.ts"
import { plusPen } from "./fixtures/writePlusPen.ts"
import { convertMetafileToSvg, replayToSvgContext } from "./index.ts"
import { PLUS } from "./plus/plusRecordTypes.ts"
import { ConversionBudget } from "./replay/ConversionBudget.ts"
import { EMR } from "./replay/emfRecordTypes.ts"
import { createRasterSurface } from "./surface/createRasterSurface.ts"

const VERSION = i32(0xdbc01002 | 0)
const IMAGE = 0x0500
const REGION = 0x0400

const often = (count: number, record: Piece) => join(Array.from({ length: count }, () => record))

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

it("shows what was drawn before a picture became too much", () => {
  const { bmi, bits } = dib24([[0x0000ff]])
  const blit = (rop: number, at: number, size: number) =>
    emfRecord(
      EMR.stretchDibits,
      i32(0, 0, -1, -1, at, at, 0, 0, 1, 1, 80, 40, 120, 4, 0, rop, size, size),
      bmi,
      bits
    )
  const file = writeEmf([blit(0x00cc0020, 0, 9), often(100, blit(0x00b8074a, 9, 40))])
  const budget = new ConversionBudget(1000, 50_000)
  const played = replayMetafile(file, ({ w, h }) => createRasterSurface(w, h, budget), { budget })
  expect(budget.isSpent).toBe(true)
  expect(Array.from(played!.surface.getImageData(0, 0, 1, 1).data)).toEqual([0, 0, 255, 255])
})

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

const line = emfRecord(EMR.lineTo, i32(1900, 1400))

it.each<{ when: string; records: readonly Piece[] }>([
  {
    when: "fills the surface from a point ten thousand times",
    records: [line, often(10_000, emfRecord(EMR.extFloodFill, i32(5, 900, 0x123456, 0)))]
  },
  {
    when: "makes an outline of an outline, again and again",
    records: [
      line,
      emfRecord(EMR.createPen, i32(1, 0, 90, 0, 0)),
      emfRecord(EMR.selectObject, i32(1)),
      emfRecord(EMR.beginPath),
      often(100, join([line, emfRecord(EMR.lineTo, i32(0, 700))])),
      emfRecord(EMR.endPath),
      often(100, emfRecord(EMR.widenPath))
    ]
  },
  {
    when: "draws long lines in dashes that nobody can see",
    records: [
      line,
      plusComment(
        plusPen(0, 0xff000000, 0.5, { dashStyle: 5, dashPattern: [0.01, 0.01], dashCap: 3 }),
        often(20_000, plusRecord(PLUS.drawLines, 0, i32(2), f32(0, 0, 1900, 1400)))
      )
    ]
  }
])(
  "ends with what was drawn when a file $when",
  async ({ records }) => {
    const context = await replayToSvgContext(writeEmf(records, { bounds: [0, 0, 1999, 1499] }))
    expect(context?.body[0]?.tag).toBe("path")
  },
  30_000
)
