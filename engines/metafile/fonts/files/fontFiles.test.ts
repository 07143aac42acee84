/*
 * Checks the font file readers on small files packed by hand, from whole faces down to single
 * tables. Most cases place a cut, an odd offset or a boundary value next to sound data, so that
 * they show both what is refused and what is still read.
 */
import { expect, it } from "vitest"
import { ascii, bytes, join } from "../../fixtures/pack.ts"
import { be16, be32, writeFont, writeTables } from "../../fixtures/writeFont.ts"
import { cmapFormat12, cmapFormat4 } from "./characterMaps.ts"
import { readHdmx, readVdmx } from "./deviceTables.ts"
import { parseFontFile } from "./parseFontFile.ts"
import { readTables } from "./readTables.ts"

/**
 * Passing the offset and length keeps a subarray from showing the bytes beyond its cut.
 */
const viewOf = (data: Uint8Array) => new DataView(data.buffer, data.byteOffset, data.length)
const whole = (data: Uint8Array) => ({ offset: 0, length: data.length })

it("reads the measures, names and outlines of a face", () => {
  const square = [[0, 0] as const, [0, 500] as const, [400, 500] as const, [400, 0] as const]
  const [face] = parseFontFile(
    writeFont({ family: "Blocks", weight: 700, glyphs: [{ character: "■", contours: [square] }] })
  )
  const glyph = face?.glyph(face.glyphIndex(0x25a0))
  expect(face).toMatchObject({ family: "Blocks", weight: 700, numGlyphs: 2, winAscent: 800 })
  // `endPts` holds the index of the last point, so a contour of four points ends at 3.
  expect(glyph).toMatchObject({ xs: Int32Array.of(0, 0, 400, 400), endPts: Uint16Array.of(3) })
  expect(face?.hMetrics(1)).toEqual({ advance: 600, leftSideBearing: 0 })
})

it("skips a face of a collection that lies nowhere", () => {
  const font = writeFont()
  // The tag and five longs fill 24 bytes, which is where the font begins. Two entries point there
  // and the third points to 1, inside the header, so two faces are expected.
  const head = join([ascii("ttcf"), be32(0x10000, 3, 24, 24, 1)])
  // Tables count from the start of the file, so the font's own directory moves with it.
  const moved = font.slice()
  const view = viewOf(moved)
  for (let i = 0; i < view.getUint16(4); i++) {
    // Directory entries take 16 bytes after a header of 12, with the table's offset 8 bytes into
    // each.
    const at = 12 + i * 16 + 8
    view.setUint32(at, view.getUint32(at) + 24)
  }
  const collection = join([head, moved])
  expect(parseFontFile(collection).length).toBe(2)
})

it("leaves out fonts of other kinds, cut directories, and tables that pass the end", () => {
  const font = writeTables({ one: bytes(1, 2, 3, 4), "two ": bytes(5, 6, 7, 8) })
  const named = writeTables({ "one ": bytes(1, 2, 3, 4), "two ": bytes(5, 6, 7, 8) })
  // Losing the last byte cuts only the second table; the first is still listed.
  expect([...(readTables(viewOf(named.subarray(0, -1)), 0)?.keys() ?? [])]).toEqual(["one "])
  // Two entries need 12 + 2 * 16 = 44 bytes, so 40 cut the directory itself.
  expect(readTables(viewOf(font.subarray(0, 40)), 0)).toBeNull()
  expect(parseFontFile(join([ascii("OTTO"), writeFont().subarray(4)]))).toEqual([])
})

it("finds glyphs by segments and by groups", () => {
  const segments = be16(4, 40, 0, 4, 0, 0, 0, 0x5a, 0xffff, 0, 0x41, 0xffff, -29, 1, 0, 0)
  const groups = join([be16(12, 0), be32(28, 0, 1), be32(0x1f600, 0x1f64f, 900)])
  const byFormat4 = cmapFormat4(viewOf(segments), 0)
  const byFormat12 = cmapFormat12(viewOf(groups), 0)
  // 0x40 lies just before the first segment, 0xffff plus delta 1 wraps to 0, and 0x1f600 is beyond
  // 16 bits.
  expect([0x41, 0x40, 0xffff, 0x1f600].map(byFormat4)).toEqual([36, 0, 0, 0])
  expect([0x1f600, 0x1f601, 0x41].map(byFormat12)).toEqual([900, 901, 0])
})

it("reads device widths up to the first that is cut", () => {
  // Records are 4 bytes: ppem, a skipped byte and two widths. The third has only 3, so it is
  // dropped.
  const table = join([be16(0, 3), be32(4), bytes(9, 7, 5, 6), bytes(10, 8, 6, 7), bytes(11, 9, 7)])
  expect([...readHdmx(viewOf(table), whole(table), 2)]).toEqual([
    [9, bytes(5, 6)],
    [10, bytes(6, 7)]
  ])
})

it.each([
  { ratio: [1, 2, 1, 1], heights: null },
  { ratio: [1, 0, 0, 0], heights: [{ ppem: 12, yMax: 11, yMin: -3 }] },
  { ratio: [1, 1, 0, 2], heights: [{ ppem: 12, yMax: 11, yMin: -3 }] }
])("takes the heights of square pixels: $ratio", ({ ratio, heights }) => {
  // Header, one ratio and one offset take 6 + 4 + 2 bytes, so the group of heights starts at 12.
  const table = join([be16(0, 1, 1), bytes(...ratio), be16(12), be16(1, 0), be16(12, 11, -3)])
  expect(readVdmx(viewOf(table), whole(table))).toEqual(heights)
})
