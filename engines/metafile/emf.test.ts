/*
 * Builds small EMF files record by record, replays them to SVG and compares the nodes that come
 * out. The cases cover mapping, paths, dashed pens, clips and saves, the picture size, files that
 * hold both EMF+ and GDI, and text. Most expectations are exact path data or attributes, so a
 * shift of half a pixel makes them fail.
 */
import { expect, it } from "vitest"
import { drawnBy } from "./fixtures/drawnBy.ts"
import { bytes, f32, i32, type Piece } from "./fixtures/pack.ts"
import { emfRecord, extTextOutW, plusComment, plusRecord, writeEmf } from "./fixtures/writeEmf.ts"
import { replayToSvgContext } from "./index.ts"
import { PLUS } from "./plus/plusRecordTypes.ts"
import { EMR } from "./replay/emfRecordTypes.ts"

const line = (x: number, y: number) => emfRecord(EMR.lineTo, i32(x, y))
const moveTo = (x: number, y: number) => emfRecord(EMR.moveToEx, i32(x, y))
const rectangle = emfRecord(EMR.rectangle, i32(10, 10, 30, 20))
/**
 * The high bit marks a stock object, here number 8, the null pen. `| 0` folds the number into the
 * signed 32-bit range without changing its bits.
 */
const noPen = emfRecord(EMR.selectObject, i32(0x80000008 | 0))

// Stroked points lie half a pixel further right and down than the mapped ones. With a window of
// 1000 and a viewport of 100, x 500 becomes 50 and is drawn at 50.5. In hundredths of a
// millimetre, 2540 is one inch or 96 pixels, and y -1000 lies 37.795 pixels below the origin
// because that axis points up. The turned world takes (5, 20) to (-20 + 50, 5). The polygon record
// promises 3 and 9 points but holds 4, so the second polygon keeps the single point that is left.
it.each<{ when: string; records: readonly Piece[]; draws: readonly string[] }>([
  {
    when: "window and viewport scale",
    records: [
      emfRecord(EMR.setMapMode, i32(8)),
      emfRecord(EMR.setWindowExtEx, i32(1000, 500)),
      emfRecord(EMR.setViewportExtEx, i32(100, 50)),
      moveTo(100, 100),
      line(500, 100)
    ],
    draws: ["M10.5 10.5L50.5 10.5"]
  },
  {
    when: "logical units are hundredths of a millimetre, upwards",
    records: [emfRecord(EMR.setMapMode, i32(3)), line(2540, 0), line(0, -1000)],
    draws: ["M0.5 0.5L96.5 0.5", "M96.5 0.5L0.5 38.295"]
  },
  {
    when: "a saved mapping comes back",
    records: [
      emfRecord(EMR.saveDc),
      emfRecord(EMR.setWindowOrgEx, i32(50, 0)),
      emfRecord(EMR.restoreDc, i32(-1)),
      line(7, 0)
    ],
    draws: ["M0.5 0.5L7.5 0.5"]
  },
  {
    when: "the world is turned by a quarter",
    records: [emfRecord(EMR.setWorldTransform, f32(0, 1, -1, 0, 50, 0)), moveTo(5, 0), line(5, 20)],
    draws: ["M50.5 5.5L30.5 5.5"]
  },
  {
    when: "an arc runs counter-clockwise from right to top",
    records: [emfRecord(EMR.arc, i32(0, 0, 20, 20, 20, 10, 10, 0))],
    draws: ["M20.5 10.5C20.5 4.977 16.023 0.5 10.5 0.5"]
  },
  {
    when: "a path is filled and stroked, which closes its figures",
    records: [
      emfRecord(EMR.beginPath),
      moveTo(0, 0),
      line(9, 0),
      line(9, 9),
      emfRecord(EMR.endPath),
      emfRecord(EMR.strokeAndFillPath, i32(0, 0, -1, -1))
    ],
    draws: ["M0.5 0.5L9.5 0.5L9.5 9.5Z"]
  },
  {
    when: "polygons claim more points than there are",
    records: [
      noPen,
      emfRecord(EMR.polyPolygon, i32(0, 0, -1, -1, 2, 4, 3, 9, 0, 0, 9, 0, 9, 9, 20, 20))
    ],
    draws: ["M0 0L9 0L9 9ZM20 20Z"]
  },
  {
    when: "a record is shorter than its fields",
    records: [emfRecord(EMR.rectangle, i32(10, 10)), line(3, 0)],
    draws: ["M0.5 0.5L3.5 0.5"]
  }
])("draws where GDI does when $when", async ({ records, draws }) => {
  // The space before `d=` keeps the pattern from matching the end of an `id` attribute.
  const paths = (await drawnBy(writeEmf(records))).map((node) => / d="([^"]*)"/.exec(node)?.[1])
  expect(paths).toEqual(draws)
})

// A dash pattern starts anew with each path, so joined lines must share one. Width 0 counts as one
// pixel and keeps its dashes, while width 3 loses them and gives a solid line.
it.each([
  { pen: "of one pixel", style: 1, width: 1, dash: ["18 6"] },
  { pen: "that is too wide for dashes", style: 1, width: 3, dash: [] },
  { pen: "without a width", style: 2, width: 0, dash: ["3 3"] }
])("draws lines in one go with a dashed pen $pen, so that its dashes go on", async (row) => {
  const pen = emfRecord(EMR.createPen, i32(1, row.style, row.width, 0, 0))
  // Three lines hang together, and the move to (0, 9) begins a separate fourth.
  const lines = [moveTo(0, 0), line(8, 0), line(16, 0), line(24, 0), moveTo(0, 9), line(9, 9)]
  const drawn = await drawnBy(writeEmf([pen, emfRecord(EMR.selectObject, i32(1)), ...lines]))
  const dashes = drawn.flatMap((node) => /stroke-dasharray="([^"]*)"/.exec(node)?.slice(1) ?? [])
  // With dashes, the three joined lines make one path and the last line another, so 2 nodes carry
  // the pattern. Without dashes each line is a node of its own, which makes 4.
  expect([dashes, drawn.length]).toEqual(
    row.dash.length > 0 ? [[...row.dash, ...row.dash], 2] : [[], 4]
  )
})

it("draws what lies between two saves under one clip", async () => {
  // The positive 1 names the first save, so this one restore undoes both and takes the clip away
  // before the last rectangle. The save in between must not split the clipped group in two.
  const [clipped, ...others] = await drawnBy(
    writeEmf([
      noPen,
      emfRecord(EMR.saveDc),
      emfRecord(EMR.intersectClipRect, i32(0, 0, 10, 10)),
      rectangle,
      emfRecord(EMR.saveDc),
      rectangle,
      emfRecord(EMR.restoreDc, i32(1)),
      rectangle
    ])
  )
  const drawn = '<path d="M10 10L30 10L30 20L10 20Z" fill="#ffffff"/>'
  expect(clipped).toBe(`<g clip-path="url(#t-c0)">${drawn}${drawn}</g>`)
  expect(others).toEqual([drawn])
})

it("closes every save that a picture leaves open", async () => {
  // Three saves and a clip are left without a restore, and the end of the replay has to take them
  // all off the surface again.
  const saves = [1, 2, 3].map(() => emfRecord(EMR.saveDc))
  const clip = emfRecord(EMR.intersectClipRect, i32(0, 0, 10, 10))
  const context = await replayToSvgContext(writeEmf([...saves, clip]))
  expect(context?.stack).toEqual([])
})

// Bounds include their last pixel, so 0 to 99 is 100 wide. A right edge of -1 makes them empty;
// the frame then counts with its numbers taken as they are, 2540 units giving 2540 pixels.
it.each([
  { when: "the bounds count", bounds: [0, 0, 99, 49], frame: [0, 0, 9, 9], size: [100, 50] },
  {
    when: "the frame stands in for empty bounds",
    bounds: [0, 0, -1, -1],
    frame: [0, 0, 2540, 1270],
    size: [2540, 1270]
  },
  { when: "there is neither", bounds: [0, 0, -1, -1], frame: [0, 0, 0, 0], size: null }
] as const)("has the size that its header tells: $when", async ({ bounds, frame, size }) => {
  const context = await replayToSvgContext(writeEmf([], { bounds, frame }))
  expect(context && [context.canvas.width, context.canvas.height]).toEqual(size)
})

/**
 * Flag 1 in the header marks a dual file, whose picture is there once as EMF+ and once as GDI
 * records.
 */
const plusHeader = (isDual: boolean) =>
  plusRecord(PLUS.header, isDual ? 1 : 0, i32(0xdbc01002 | 0, 0, 96, 96))
/** Fills with opaque red. */
const plusFill = plusRecord(PLUS.fillRects, 0x8000, i32(0xffff0000 | 0, 1), f32(1, 1, 5, 5))

// White fills come from the GDI rectangle and red ones from EMF+. After `getDc` GDI may draw until
// the next EMF+ record, which is why the last rectangle of the third case does not show.
it.each<{ when: string; records: readonly Piece[]; fills: readonly string[] }>([
  {
    when: "both copies draw: EMF+ only",
    records: [plusComment(plusHeader(true)), plusComment(plusFill), rectangle],
    fills: ["#ff0000"]
  },
  {
    when: "EMF+ has only its header: GDI",
    records: [plusComment(plusHeader(true)), rectangle],
    fills: ["#ffffff"]
  },
  {
    when: "EMF+ hands over to GDI and goes on",
    records: [
      plusComment(plusHeader(true), plusFill, plusRecord(PLUS.getDc, 0)),
      rectangle,
      plusComment(plusFill),
      rectangle
    ],
    fills: ["#ff0000", "#ffffff", "#ff0000"]
  }
])("draws a picture that holds two copies once: $when", async ({ records, fills }) => {
  const drawn = await drawnBy(writeEmf([noPen, ...records]))
  expect(drawn.map((node) => /fill="([^"]*)"/.exec(node)?.[1])).toEqual(fills)
})

it("gives each character its place and keeps pairs together", async () => {
  // Without this, a box behind the text could add nodes of its own.
  const transparent = emfRecord(EMR.setBkMode, i32(1))
  // There is one advance for each UTF-16 unit, and the emoji takes two. It starts at 10 + 7 = 17,
  // and "b" follows at 17 + 6 + 6 = 29.
  const drawn = await drawnBy(writeEmf([transparent, extTextOutW(10, 10, "a🙂b", [7, 6, 6, 8])]))
  expect(drawn.map((node) => /x="([^"]*)".*>(.*)<\/text>/.exec(node)?.slice(1))).toEqual([
    ["10", "a"],
    ["17", "🙂"],
    ["29", "b"]
  ])
})

/**
 * Text options: the codes are glyph numbers, the record has no rectangle, and each code takes one
 * byte instead of two.
 */
const GLYPHS = 0x10
const NO_RECT = 0x100
const SMALL = 0x200
/**
 * Glyph numbers for G, r, ö, ß and e. The plain letters lie 29 below their character codes, as G
 * is 71, but ö and ß do not follow that rule, so adding 29 throughout would fail here.
 */
const glyphs = [42, 85, 124, 137, 72]

it.each([
  { record: "long", text: extTextOutW(0, 0, String.fromCharCode(...glyphs), null, GLYPHS) },
  {
    record: "short",
    text: emfRecord(
      EMR.smallTextOut,
      i32(0, 0, glyphs.length, GLYPHS | NO_RECT | SMALL, 1),
      f32(1, 1),
      bytes(...glyphs)
    )
  }
])("shows the letters of the glyphs that a $record record has", async ({ text }) => {
  // The background is not switched off here, so the text is looked for in the last node.
  const [drawn] = (await drawnBy(writeEmf([text]))).slice(-1)
  expect(drawn).toContain(">Größe</text>")
})
