/*
 * Builds metafiles in memory whose records ask for far more work than their length suggests, and
 * checks that conversion ends, keeps what was drawn before and counts the work. The fixtures pack
 * numbers into records and make a file of them, which goes through a whole conversion or through
 * replayMetafile with a ConversionBudget whose isSpent is then read. Two tests hold the other
 * side: work that is cheap or never needed must leave the budget unspent.
 */
import { expect, it } from "vitest"
import { replayMetafile } from "./convert/replayMetafile.ts"
import { f32, i16, i32, join, utf16, type Piece } from "./fixtures/pack.ts"
import { dib24, emfRecord, plusComment, plusRecord, writeEmf } from "./fixtures/writeEmf.ts"
import { plusPen } from "./fixtures/writePlusPen.ts"
import { wmfRecord, writeWmf } from "./fixtures/writeWmf.ts"
import { convertMetafileToSvg, replayToSvgContext } from "./index.ts"
import { PLUS } from "./plus/plusRecordTypes.ts"
import { ConversionBudget } from "./replay/ConversionBudget.ts"
import { EMR } from "./replay/emfRecordTypes.ts"
import { createRasterSurface } from "./software-canvas/createRasterSurface.ts"
import { SvgContext } from "./svg/SvgContext.ts"
import { META } from "./wmf/wmfRecordTypes.ts"

const VERSION = i32(0xdbc01002 | 0)
const IMAGE = 0x0500
const REGION = 0x0400

const often = (count: number, record: Piece) => join(Array.from({ length: count }, () => record))

/** A picture that draws another one a thousand times. */
function drawsOften(inner: Uint8Array): Uint8Array {
  // The inner picture is stored once and drawn by a thousand short records, so a level adds little
  // to the file. Four levels would come to 1000^4, a trillion rectangles.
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
}, 120_000)

it("shows what was drawn before a picture became too much", () => {
  const { bmi, bits } = dib24([[0x0000ff]])
  // The offsets count from the start of the record: 8 bytes of type and size and 18 numbers put
  // the bitmap header at 80, and its 40 bytes put the pixels at 120.
  const blit = (rop: number, at: number, size: number) =>
    emfRecord(
      EMR.stretchDibits,
      i32(0, 0, -1, -1, at, at, 0, 0, 1, 1, 80, 40, 120, 4, 0, rop, size, size),
      bmi,
      bits
    )
  // The first blit covers pixels 0 to 8 and the hundred others start at 9, so pixel (0, 0) shows
  // the first one alone. The others cover 100 × 40 × 40 = 160,000 pixels, more than either number
  // of the budget.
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
  // An operation is followed by its operands, which can be operations again, so a reader that
  // calls itself for each would go 90,000 calls deep.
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

/** Whether a small budget is spent by a picture that the records make; without a limit it would take minutes. */
function spends(file: Uint8Array): boolean {
  const budget = new ConversionBudget(100_000, 1_000_000)
  // Surface and replay share one budget, so work counts wherever it is done.
  replayMetafile(file, ({ w, h }) => new SvgContext(w, h, { budget }), { budget })
  return budget.isSpent
}

const wide = { bounds: [0, 0, 1999, 1499] } as const
/** A pattern of 32 million pixels in a few bytes. */
const hugeBrush = emfRecord(
  EMR.createDibPatternBrushPt,
  i32(1, 0, 32, 40, 72, 4),
  join([i32(40, 8192, 4096), i16(1, 8), i32(1, 0, 0, 0, 0, 0), i32(0x0100)])
)
const selected = emfRecord(EMR.selectObject, i32(1))
const square = emfRecord(EMR.rectangle, i32(5, 5, 900, 900))
/** Adds a square to the clip, or takes it away where the clip has it already. */
const clipTo = (x: number) =>
  emfRecord(EMR.extSelectClipRgn, i32(48, 3, 32, 1, 1, 16, 0, 0, 9, 9, x, x, x + 90, x + 90))
const words = "word ".repeat(1000)
/**
 * The text starts after 40 bytes of record and 100 entries of 40 bytes, and each entry points
 * there: 5,000 characters stored once are written 100 times, 500,000 in all.
 */
const sameWords = join(
  Array.from({ length: 100 }, () => i32(9, 9, words.length, 40 + 100 * 40, 0x100, 0, 0, 0, 0, 0))
)
const path = plusRecord(
  PLUS.object,
  0x0300,
  VERSION,
  i32(100, 0),
  f32(...Array.from({ length: 200 }, (_, i) => (i * 37) % 900)),
  new Uint8Array(100).fill(1)
)
const dot = plusRecord(PLUS.fillRects, 0x8000, i32(-1, 1), f32(1, 1, 5, 5))
const longPen = plusPen(0, 0xff000000, 2, { dashPattern: Array.from({ length: 1000 }, () => 3) })
/** An outline that goes up and down 9,000 times, each time `across` pixels further. */
const upAndDown = (type: number, across: number) =>
  emfRecord(
    type,
    i32(0, 0, -1, -1, 9000),
    i16(...Array.from({ length: 9000 }, (_, i) => [(i * across) % 1900, (i * 7919) % 1400]).flat())
  )
/**
 * Row i is one pixel high and goes from x = i to 900. As each row starts one further right, no two
 * of them make one rectangle.
 */
const region = wmfRecord(
  META.createRegion,
  i16(0, 6, 0, 0, 0, 200, 2, 0, 0, 900, 900),
  i16(...Array.from({ length: 200 }, (_, i) => [2, i, i + 1, i, 900, 2]).flat())
)

// Each case has one kind of work that goes beyond the budget if it is counted. The palette is
// resized a thousand times to 60,000 entries and back to 1, so 60 million are asked for and one is
// left. The clip squares have 1,300 places before one comes again and takes its square away.
it.each<{ when: string; file: Uint8Array }>([
  { when: "decoded", file: writeEmf([hugeBrush, selected, square], wide) },
  {
    when: "combined",
    file: writeEmf(
      Array.from({ length: 3000 }, (_, i) => clipTo((i * 37) % 1300)),
      wide
    )
  },
  {
    when: "written",
    file: writeEmf([
      emfRecord(
        EMR.polyTextOutW,
        i32(0, 0, -1, -1, 1),
        f32(1, 1),
        i32(100),
        sameWords,
        utf16(words)
      )
    ])
  },
  {
    when: "clipped again",
    file: writeEmf([plusComment(path, often(1000, plusRecord(PLUS.setClipPath, 0x100)), dot)], wide)
  },
  {
    when: "dashed again",
    file: writeEmf([
      plusComment(longPen, often(1000, plusRecord(PLUS.drawLines, 0, i32(2), f32(0, 0, 9, 9))))
    ])
  },
  {
    when: "made and dropped again",
    file: writeEmf([
      emfRecord(EMR.createPalette, i32(1), i16(0x300, 1), i32(0)),
      often(1000, join([60_000, 1].map((count) => emfRecord(EMR.resizePalette, i32(1, count)))))
    ])
  },
  {
    when: "crossed by its own outline",
    file: writeEmf([upAndDown(EMR.polygon16, 731)], wide)
  },
  {
    when: "painted again",
    file: writeWmf([region, often(1000, wmfRecord(META.paintRegion, 0))])
  }
])("counts what is $when", ({ file }) => {
  expect(spends(file)).toBe(true)
})

it("decodes no pattern brush that paints nothing", () => {
  // The brush is made a thousand times and selected, but nothing is filled with it. Its pixels are
  // decoded only when its tile is first asked for, so none are paid for.
  expect(spends(writeEmf([often(1000, hugeBrush), selected], wide))).toBe(false)
})

it("shows a long curve that goes up and down on its way to the right", () => {
  // With 0.2 the last x is 8,999 × 0.2 = 1,799.8, under 1,900, so x never jumps back as it does
  // with 731, and the strokes follow one another instead of crossing all over.
  expect(spends(writeEmf([upAndDown(EMR.polyline16, 0.2)], wide))).toBe(false)
})

const line = emfRecord(EMR.lineTo, i32(1900, 1400))

// Each case draws `line` first, so something is there to keep. The dashes show the scale: the line
// is about 2,360 long, and a dash with its gap takes 0.02 pen widths of 0.5, or 0.01, which makes
// 236,000 dashes for each of 20,000 lines.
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
  120_000
)
