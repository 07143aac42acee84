import { expect, it } from "vitest"
import { drawnBy } from "./fixtures/drawnBy.ts"
import { i32, join, type Piece } from "./fixtures/pack.ts"
import { dib24 } from "./fixtures/writeEmf.ts"
import { wmfRecord, writeWmf } from "./fixtures/writeWmf.ts"
import { replayToSvgContext } from "./index.ts"
import { META } from "./wmf/wmfRecordTypes.ts"

const PATCOPY = i32(0x00f00021)
const SRCPAINT = i32(0x00ee0086)
/** A solid brush of a colour 0x00BBGGRR, made and selected. */
const brush = (color: number, slot = 0) => [
  wmfRecord(META.createBrushIndirect, 0, i32(color), 0),
  wmfRecord(META.selectObject, slot)
]
const extent = (width: number, height: number) => wmfRecord(META.setWindowExt, height, width)

it.each<{ when: string; file: Uint8Array; size: readonly number[] }>([
  {
    when: "a placeable header tells inches",
    file: writeWmf([], { placeable: [0, 0, 2880, 1440, 1440] }),
    size: [192, 96]
  },
  {
    when: "its units are far more than pixels",
    file: writeWmf([], { placeable: [0, 0, 20_000, 10_000, 0] }),
    size: [4096, 2048]
  },
  {
    when: "only the window extent is there",
    file: writeWmf([extent(335, -214)]),
    size: [335, 214]
  },
  { when: "nothing tells it", file: writeWmf([]), size: [800, 600] }
])("has a size when $when", async ({ file, size }) => {
  const context = await replayToSvgContext(file)
  expect(context && [context.canvas.width, context.canvas.height]).toEqual(size)
})

it.each<{ when: string; records: readonly Piece[]; draws: readonly string[] }>([
  {
    when: "a blit without bitmap paints with the brush",
    records: [...brush(0x0000ff), wmfRecord(META.dibBitBlt, PATCOPY, 0, 0, 0, 5, 4, 2, 1)],
    draws: ['<path d="M1 2L5 2L5 7L1 7Z" fill="#ff0000"/>']
  },
  {
    when: "a freed slot is taken again",
    records: [
      ...brush(0x0000ff),
      wmfRecord(META.deleteObject, 0),
      ...brush(0x00ff00),
      wmfRecord(META.patBlt, PATCOPY, 5, 4, 2, 1)
    ],
    draws: ['<path d="M1 2L5 2L5 7L1 7Z" fill="#00ff00"/>']
  },
  {
    when: "colours are entries of the palette",
    records: [
      wmfRecord(META.createPalette, 0x300, 2, i32(0x00ff00, 0xff0000)),
      wmfRecord(META.selectPalette, 0),
      ...brush(0x01000001, 1),
      wmfRecord(META.patBlt, PATCOPY, 5, 4, 2, 1)
    ],
    draws: ['<path d="M1 2L5 2L5 7L1 7Z" fill="#0000ff"/>']
  }
])("draws as GDI does: $when", async ({ records, draws }) => {
  expect(await drawnBy(writeWmf([extent(100, 50), ...records]))).toEqual(draws)
})

it("leaves the paper bare under one black pixel that only adds light", async () => {
  const { bmi, bits } = dib24([[0x000000]])
  const dib = join([bmi, bits])
  const file = writeWmf([
    extent(100, 50),
    wmfRecord(META.dibStretchBlt, SRCPAINT, 1, 1, 0, 0, 50, 100, 0, 0, dib)
  ])
  const context = await replayToSvgContext(file)
  const payload = context?.images[0]?.payload
  expect(payload?.kind === "rgba" && [...payload.data]).toEqual([0, 0, 0, 0])
})
