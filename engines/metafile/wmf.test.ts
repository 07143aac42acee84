/*
 * Checks the playback of WMF files from end to end: each test packs records into a file, plays it,
 * and compares the size, the SVG nodes or the pixels that come out. Parameters stand in the order
 * of the file, which reverses that of the GDI call, so height comes before width and y before x.
 * Created objects take the lowest free slot, and later records name them by that number, so the
 * order of the creating records matters.
 */
import { expect, it } from "vitest"
import { renderMetafile } from "./convert/renderMetafile.ts"
import { drawnBy } from "./fixtures/drawnBy.ts"
import { ascii, i16, i32, join, type Piece } from "./fixtures/pack.ts"
import { dib24 } from "./fixtures/writeEmf.ts"
import { writeFont } from "./fixtures/writeFont.ts"
import { wmfRecord, writeWmf } from "./fixtures/writeWmf.ts"
import { GdiFontCollection, replayToSvgContext } from "./index.ts"
import { META } from "./wmf/wmfRecordTypes.ts"

const PATCOPY = i32(0x00f00021)
const SRCPAINT = i32(0x00ee0086)
/** A solid brush of a colour 0x00BBGGRR, made and selected. */
const brush = (color: number, slot = 0) => [
  wmfRecord(META.createBrushIndirect, 0, i32(color), 0),
  wmfRecord(META.selectObject, slot)
]
const extent = (width: number, height: number) => wmfRecord(META.setWindowExt, height, width)

// 2880 by 1440 units at 1440 an inch are 2 by 1 inches, or 192 by 96 pixels. The oversized header
// is shrunk with its proportions kept, and a negative extent counts by its amount. The two
// drawings together reach from 10 to 210 across and from 5 to 60 down, hence 200 by 55.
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
  {
    when: "only its drawings tell it",
    file: writeWmf([
      wmfRecord(META.rectangle, 60, 110, 10, 10),
      wmfRecord(META.polyline, 2, 40, 5, 210, 20)
    ]),
    size: [200, 55]
  },
  { when: "nothing tells it", file: writeWmf([]), size: [800, 600] }
])("has a size when $when", async ({ file, size }) => {
  const context = await replayToSvgContext(file)
  expect(context && [context.canvas.width, context.canvas.height]).toEqual(size)
})

// Colours have red in the low byte, so 0x0000ff comes out as #ff0000; 0x01000001 names entry 1 of
// the palette instead. The blits are 5 high and 4 wide at (1, 2). From right to left in a window
// 100 wide, their span from 1 to 5 becomes 95 to 99. Where palettes take slots first, the brush is
// selected from the slot after them.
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
  },
  {
    when: "a restored palette counts for new colours",
    records: [
      wmfRecord(META.createPalette, 0x300, 1, i32(0x0000ff)),
      wmfRecord(META.createPalette, 0x300, 1, i32(0x00ff00)),
      wmfRecord(META.selectPalette, 0),
      wmfRecord(META.saveDc),
      wmfRecord(META.selectPalette, 1),
      wmfRecord(META.restoreDc, -1),
      ...brush(0x01000000, 2),
      wmfRecord(META.patBlt, PATCOPY, 5, 4, 2, 1)
    ],
    draws: ['<path d="M1 2L5 2L5 7L1 7Z" fill="#ff0000"/>']
  },
  {
    when: "it is written from right to left, until that is restored",
    records: [
      ...brush(0x0000ff),
      wmfRecord(META.saveDc),
      wmfRecord(META.setLayout, 1),
      wmfRecord(META.patBlt, PATCOPY, 5, 4, 2, 1),
      wmfRecord(META.restoreDc, -1),
      wmfRecord(META.patBlt, PATCOPY, 5, 4, 2, 1)
    ],
    draws: [
      '<path d="M95 2L99 2L99 7L95 7Z" fill="#ff0000"/>',
      '<path d="M1 2L5 2L5 7L1 7Z" fill="#ff0000"/>'
    ]
  }
])("draws as GDI does: $when", async ({ records, draws }) => {
  expect(await drawnBy(writeWmf([extent(100, 50), ...records]))).toEqual(draws)
})

it.each([
  { when: "is mirrored", layout: 1, colors: [0x0000ff, 0xff0000] },
  { when: "is kept as it is", layout: 9, colors: [0xff0000, 0x0000ff] }
])("a bitmap in a drawing from right to left $when", async ({ layout, colors }) => {
  const { bmi, bits } = dib24([[0xff0000, 0x0000ff]])
  // Layout 1 mirrors the drawing, and the 8 added in 9 keeps bitmaps unmirrored. The target from 5
  // to 25 lands at 75 to 95 both times, so 77 lies in its left half and 92 in its right.
  const file = writeWmf([
    extent(100, 50),
    wmfRecord(META.setLayout, layout),
    wmfRecord(META.dibStretchBlt, i32(0x00cc0020), 1, 2, 0, 0, 10, 20, 5, 5, join([bmi, bits]))
  ])
  const { data, width } = (await renderMetafile(file, {}))!
  const colorAt = (x: number) => {
    const at = (10 * width + x) * 4
    return (data[at]! << 16) | (data[at + 1]! << 8) | data[at + 2]!
  }
  expect([colorAt(77), colorAt(92)]).toEqual(colors)
})

it("restores the spacing of text", async () => {
  const text = wmfRecord(META.textOut, 2, ascii("ab"), 20, 10)
  const drawn = await drawnBy(
    writeWmf([
      extent(100, 50),
      wmfRecord(META.setBkMode, 1),
      wmfRecord(META.saveDc),
      wmfRecord(META.setTextCharExtra, 9),
      text,
      wmfRecord(META.restoreDc, -1),
      text
    ])
  )
  // Spread text lists an x for each letter, and text without extra spacing has just one. The
  // transparent background mode keeps filled rectangles out of the nodes, which would have no such
  // list.
  const places = drawn.map((node) => / x="([^"]*)"/.exec(node)![1]!.split(" ").length)
  expect(places).toEqual([2, 1])
})

it("spreads letters by the widths of the font files that it is given", async () => {
  const block = [[0, 0] as const, [0, 500] as const, [500, 500] as const, [500, 0] as const]
  const glyphs = [{ character: "A", contours: [block] }]
  const files = ["Arial", "Times New Roman", "Courier New"].map((family) =>
    writeFont({ family, advance: 900, glyphs })
  )
  const font = wmfRecord(
    META.createFontIndirect,
    -10,
    0,
    0,
    0,
    400,
    i16(0, 0, 0, 0),
    ascii("Arial\0")
  )
  const file = writeWmf([
    extent(30, 20),
    wmfRecord(META.setBkMode, 1),
    font,
    wmfRecord(META.selectObject, 0),
    wmfRecord(META.setTextCharExtra, 2),
    wmfRecord(META.textOut, 2, ascii("AA"), 5, 0)
  ])
  const fonts = new GdiFontCollection(files, "mono")
  const { data, width } = (await renderMetafile(file, { fonts, gdiAntialias: false }))!
  // At 10 pixels an em the advance of 900 is 9 pixels, and 2 more are added between letters: the
  // second block starts at 11, and each is 5 wide. Alpha alone tells ink from bare paper here.
  const row = Array.from({ length: 18 }, (_, x) => (data[(11 * width + x) * 4 + 3] ? "#" : "."))
  expect(row.join("")).toBe("#####......#####..")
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
  // SRCPAINT combines source and paper by OR, and black adds no bits. The pixel must therefore be
  // fully transparent, not opaque black.
  expect(payload?.kind === "rgba" && [...payload.data]).toEqual([0, 0, 0, 0])
})
