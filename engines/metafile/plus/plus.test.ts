/*
 * Checks the EMF+ helpers at two levels. The first tests call the matrix, stack, point and angle
 * functions directly, with a fresh replay context where one is needed. The others pack records
 * into a small picture, play it, and compare either the SVG elements or the coloured pixels, where
 * `r` is red and a dot is unpainted. Those cover objects in parts, clips, terminal server state
 * and fonts.
 */
import { expect, it } from "vitest"
import { drawnBy } from "../fixtures/drawnBy.ts"
import { bytes, f32, i16, i32 } from "../fixtures/pack.ts"
import { pixelsOf } from "../fixtures/pixelsOf.ts"
import { plusComment, plusRecord, writeEmf } from "../fixtures/writeEmf.ts"
import { mapPoint } from "../geometry/Matrix.ts"
import { createReplayContext } from "../replay/ReplayContext.ts"
import { SvgContext } from "../svg/SvgContext.ts"
import { ellipseArcAngles } from "./ellipseArcAngles.ts"
import { plusPageToDeviceMatrix } from "./plusMatrices.ts"
import { PLUS } from "./plusRecordTypes.ts"
import { beginContainer, popState, pushState } from "./plusStack.ts"
import { readPlusPoints, readPointRCoord, readRecordPoints } from "./readPlusPoints.ts"

function replay() {
  const bounds = { left: 0, top: 0, right: 100, bottom: 50 }
  return createReplayContext(new SvgContext(100, 50), bounds, 100, 50, 1, {})
}

it("multiplies the units of containers, the outer one last", () => {
  const rCtx = replay()
  beginContainer(rCtx, 1, [2, 0, 0, 2, 10, 0])
  beginContainer(rCtx, 2, [1, 0, 0, 1, 0, 5])
  // Unit and scale are set last because beginContainer resets them. 25.4 millimetres are 96
  // pixels, doubled by the scale to 192; the inner container moves that to (192, 5), and the outer
  // one doubles it and adds 10, giving (394, 10).
  rCtx.pageUnit = 6
  rCtx.pageScale = 2
  const { x, y } = mapPoint(plusPageToDeviceMatrix(rCtx), 25.4, 0)
  expect([x, y]).toEqual([2 * 2 * 96 + 10, 10])
})

it("forgets what was saved after the state that it restores", () => {
  const rCtx = replay()
  pushState(rCtx, 1)
  rCtx.pageScale = 2
  pushState(rCtx, 2)
  rCtx.pageScale = 3
  popState(rCtx, 1)
  expect(rCtx.pageScale).toBe(1)
  rCtx.pageScale = 4
  // Restoring 1 has dropped 2 as well, so this id is unknown now and the scale stays 4.
  popState(rCtx, 2)
  expect(rCtx.pageScale).toBe(4)
})

it("reads points that are counted from the one before", () => {
  const view = new DataView(bytes(0xff, 0x40, 0x00, 0x81, 0x82, 0x05).buffer as ArrayBuffer)
  // 0xff has its top bit set, so its lower seven bits are the whole value, -1. 0x40 has not, so it
  // takes the next byte too and makes a signed number of 15 bits.
  expect([readPointRCoord(view, 0, 6), readPointRCoord(view, 1, 6)]).toEqual([
    { value: -1, size: 1 },
    { value: -16384, size: 2 }
  ])
  const relative = 0x0800
  expect(readPlusPoints(view, 3, 5, 1, relative)?.points).toEqual([{ x: 1, y: 2 }])
  // The second point would begin with 0x05, which needs another byte behind it, and the data ends
  // there.
  expect(readPlusPoints(view, 3, 6, 2, relative)).toBeNull()
  const compressed = new DataView(i16(1, 2, 3, 4, 5).buffer as ArrayBuffer)
  // Ten bytes hold two whole points of four bytes; the third is left out instead of failing the
  // record.
  expect(readRecordPoints(compressed, 0, 10, 3, 0x4000)).toHaveLength(2)
})

// The first row is cut to one full turn backwards. The last one crosses 180 degrees, where atan2
// jumps from 180 to -180: the difference of -340 degrees needs a full turn added to become 20.
it.each([
  { start: 90, sweep: -400, rx: 2, ry: 1, arc: [Math.PI / 2, -2 * Math.PI] },
  { start: 0, sweep: 45, rx: 2, ry: 1, arc: [0, Math.atan(2)] },
  { start: 170, sweep: 20, rx: 1, ry: 1, arc: [(170 * Math.PI) / 180, Math.PI / 9] }
])("turns the angles of rays into those of the ellipse: $start, $sweep", (row) => {
  const { start, sweep } = ellipseArcAngles(row.start, row.sweep, row.rx, row.ry)
  expect(start).toBeCloseTo(row.arc[0]!)
  expect(sweep).toBeCloseTo(row.arc[1]!)
})

const size = i32(12)

it.each([
  { when: "all but the last repeat its size", parts: [[size], [size], []] },
  { when: "only the first has its size", parts: [[size], [], []] },
  { when: "all repeat its size", parts: [[size], [size], [size]] }
])("puts an object together that came in parts: $when", async ({ parts }) => {
  // The colour is in the last of the three parts, so the green fill appears only if all 12 bytes
  // were joined in order.
  const brush = [i32(0xdbc01002 | 0), i32(0), i32(0xff00ff00 | 0)]
  const objects = parts.map((start, index) =>
    plusRecord(PLUS.object, index < 2 ? 0x8100 : 0x0100, ...start, brush[index]!)
  )
  const drawn = await drawnBy(
    writeEmf([plusComment(...objects, plusRecord(PLUS.fillRects, 0, i32(0, 1), f32(1, 1, 5, 5)))])
  )
  expect(drawn).toEqual(['<path d="M1 1L6 1L6 6L1 6Z" fill="#00ff00"/>'])
})

/** Fills a box in red. */
const fill = (x: number, y: number, w: number, h: number) =>
  plusRecord(PLUS.fillRects, 0x8000, i32(0xffff0000 | 0, 1), f32(x, y, w, h))

it.each([
  { form: "plain", flags: 2, rects: i16(1, 1, 3, 2, 5, 0, 6, 3) },
  { form: "packed", flags: 0x8002, rects: bytes(0x81, 0x81, 0x83, 0x81, 0x84, 0xff, 0x83, 0x83) }
])("clips to the $form rectangles of a terminal server", async ({ flags, rects }) => {
  const clip = plusRecord(PLUS.setTsClip, flags, rects)
  // Right and bottom edges are exclusive: the first rectangle shows columns 1 and 2 of row 1, the
  // second column 5 of rows 0 to 2.
  expect(await pixelsOf([plusComment(clip, fill(0, 0, 8, 4))], 8, 4)).toEqual([
    ".....r..",
    ".rr..r..",
    ".....r..",
    "........"
  ])
})

it("moves a clip as the world lies, which may be upside down", async () => {
  // Here y becomes 8 - y. The clip from 0 to 2 is moved to 2 to 4 in world units, which are the
  // rows 4 and 5; moved by 2 in device pixels, it would leave the picture downwards.
  const world = plusRecord(PLUS.setWorldTransform, 0, f32(1, 0, 0, -1, 0, 8))
  const clip = plusRecord(PLUS.setClipRect, 0, f32(0, 0, 4, 2))
  const moved = plusRecord(PLUS.offsetClip, 0, f32(1, 2))
  const rows = await pixelsOf([plusComment(world, clip, moved, fill(0, 0, 9, 9))], 6, 8)
  expect(rows.flatMap((row, y) => (row === ".rrrr." ? [y] : []))).toEqual([4, 5])
})

it("draws where the state of a terminal server says", async () => {
  // The data is exactly 40 bytes long. Its matrix doubles x and moves by (3, 1), so the box of 2
  // by 1 covers columns 3 to 6 of row 1.
  const state = plusRecord(
    PLUS.setTsGraphics,
    0,
    i32(0),
    bytes(3, 0, 0, 0),
    i16(0, 0, 0, 5),
    f32(2, 0, 0, 1, 3, 1)
  )
  const records = [plusComment(state, fill(0, 0, 2, 1))]
  expect(await pixelsOf(records, 8, 3)).toEqual(["........", "...rrrr.", "........"])
})

it.each([0, 4])(
  "clips the very pixels that a path would fill, with pixel offset %i",
  async (offset) => {
    const path = plusRecord(
      PLUS.object,
      0x0300,
      i32(0xdbc01002 | 0, 4, 0),
      f32(1, 0.3, 7.2, 3, 5.6, 6, 0.4, 3.1),
      bytes(0, 1, 1, 0x81)
    )
    const mode = plusRecord(PLUS.setPixelOffsetMode, offset)
    const filled = [path, mode, plusRecord(PLUS.fillPath, 0x8000, i32(0xffff0000 | 0))]
    // The box is larger than the path on all sides, so only the clip shapes the result.
    const clipped = [path, mode, plusRecord(PLUS.setClipPath, 0), fill(-1, -1, 10, 9)]
    const pixels = await pixelsOf([plusComment(...clipped)], 8, 7)
    expect(pixels).toEqual(await pixelsOf([plusComment(...filled)], 8, 7))
    // Without this, two blank pictures would pass as equal.
    expect(pixels.join("")).toContain("rrr")
  }
)

it("writes in twelve units and a common face where a font names neither", async () => {
  const font = plusRecord(PLUS.object, 0x0600, i32(0xdbc01002 | 0, 0, 2, 0, 0, 999, 0))
  const text = plusRecord(PLUS.drawString, 0x8000, i32(-1, 9, 1), f32(1, 1, 50, 20), i16(65))
  const [drawn] = await drawnBy(writeEmf([plusComment(font, text)]))
  // Other faces may follow the first one, so the pattern leaves the rest of the list open.
  expect(drawn).toMatch(/font-family="sans-serif[^"]*" font-size="12"/)
})
