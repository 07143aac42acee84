/*
 * Plays short lists of EMF records onto a small surface and compares the result, pixel by pixel,
 * with rows of letters. The helpers build single records or groups of them, and a case strings
 * these together in playing order, since pens, brushes, clips and the current position carry over
 * from one record to the next. The cases cover outlines, path brackets, point lists, flood fills,
 * clips and regions.
 */
import { expect, it } from "vitest"
import { i16, i32, type Piece } from "../fixtures/pack.ts"
import { pixelsOf } from "../fixtures/pixelsOf.ts"
import { emfRecord } from "../fixtures/writeEmf.ts"
import { EMR } from "../replay/emfRecordTypes.ts"

/**
 * Colours have red in the lowest byte and blue in the third, the reverse of the usual web order.
 */
const RED = 0x0000ff
const BLUE = 0xff0000
const GREEN = 0x00ff00
/**
 * Pens take object slot 1 and brushes slot 2, so that a case can select one of each without
 * overwriting the other. Creating and selecting belong together, which is why callers spread the
 * pair.
 */
const pen = (style: number, width: number, color = 0) => [
  emfRecord(EMR.createPen, i32(1, style, width, 0, color)),
  emfRecord(EMR.selectObject, i32(1))
]
const brush = (color: number) => [
  emfRecord(EMR.createBrushIndirect, i32(2, 0, color, 0)),
  emfRecord(EMR.selectObject, i32(2))
]
/**
 * The high bit marks a stock object, which needs no create record. The "| 0" brings the number
 * into the signed range that 32-bit fields hold: 0x80000008 becomes -2147483640.
 */
const noPen = emfRecord(EMR.selectObject, i32(0x80000008 | 0))
const noBrush = emfRecord(EMR.selectObject, i32(0x80000005 | 0))
const rectangle = (...box: readonly number[]) => emfRecord(EMR.rectangle, i32(...box))
const moveTo = (x: number, y: number) => emfRecord(EMR.moveToEx, i32(x, y))
const lineTo = (x: number, y: number) => emfRecord(EMR.lineTo, i32(x, y))
const path = (...records: readonly Piece[]) => [
  emfRecord(EMR.beginPath),
  ...records,
  emfRecord(EMR.endPath)
]
/**
 * The painting records carry a bounding box, given here as an empty one.
 */
const finish = (recType: number) => emfRecord(recType, i32(0, 0, -1, -1))
/**
 * Two sides of a triangle, left open on purpose: a stroke alone must not show the slanted third
 * side, while stroke and fill together must.
 */
const corner = path(moveTo(1, 1), lineTo(8, 1), lineTo(8, 4))

// A dot is an untouched pixel, # is black, and r, g and b are the colours above. A box leaves out
// its right and bottom edge, so 2, 1, 8, 4 without a pen fills columns 2 to 7 of rows 1 to 3. In
// the widening case the second widenPath comes under a null pen and must keep the outline. In the
// 16-bit case the second record announces three points but holds two, so it must draw nothing.
it.each<{ name: string; records: readonly Piece[]; pixels: readonly string[] }>([
  {
    name: "a rectangle without the last row and column, where it has no outline",
    records: [noPen, ...brush(RED), rectangle(2, 1, 8, 4)],
    pixels: ["............", "..rrrrrr....", "..rrrrrr....", "..rrrrrr....", "............"]
  },
  {
    name: "a thin outline beside the filling, also where a raster operation mixes both",
    records: [...brush(0xffffff), emfRecord(EMR.setRop2, i32(7)), rectangle(2, 1, 8, 4)],
    pixels: ["............", "............", "...#####....", "...#####....", "............"]
  },
  {
    name: "a wide outline inside of its frame",
    records: [...pen(6, 2, BLUE), ...brush(RED), rectangle(1, -4, 11, 3)],
    pixels: [".bbrrrrrrbb.", ".bbbbbbbbbb.", ".bbbbbbbbbb.", "............", "............"]
  },
  {
    name: "a line without its last pixel, and gaps in the background colour",
    records: [emfRecord(EMR.setBkColor, i32(GREEN)), ...pen(2, 1), moveTo(0, 1), lineTo(11, 1)],
    pixels: ["............", "###ggg###gg.", "............", "............", "............"]
  },
  {
    name: "a path that is only stroked as it is",
    records: [...corner, finish(EMR.strokePath)],
    pixels: ["............", ".########...", "........#...", "........#...", "............"]
  },
  {
    name: "a path that is filled, too, with its figures closed",
    records: [...brush(RED), ...corner, finish(EMR.strokeAndFillPath)],
    pixels: ["............", ".########...", "...##rrr#...", ".....##r#...", ".......##..."]
  },
  {
    name: "what a pen would cover as a path of its own",
    records: [
      ...pen(0, 3),
      ...brush(RED),
      ...path(moveTo(2, 2), lineTo(9, 2)),
      emfRecord(EMR.widenPath),
      ...pen(5, 0),
      emfRecord(EMR.widenPath),
      finish(EMR.fillPath)
    ],
    pixels: ["............", ".rrrrrrrrr..", ".rrrrrrrrrr.", ".rrrrrrrrr..", "............"]
  },
  {
    name: "points of 16 bits only when all are there",
    records: [
      emfRecord(EMR.polyline16, i32(0, 0, -1, -1, 3), i16(1, 1, 4, 1, 4, 4)),
      emfRecord(EMR.polyline16, i32(0, 0, -1, -1, 3), i16(7, 1, 9, 1))
    ],
    pixels: ["............", ".####.......", "....#.......", "....#.......", "............"]
  },
  {
    name: "a filling up to its border",
    records: [
      noBrush,
      rectangle(1, 0, 9, 4),
      ...brush(RED),
      emfRecord(EMR.extFloodFill, i32(4, 2, 0, 0)),
      emfRecord(EMR.extFloodFill, i32(1, 0, 0, 0))
    ],
    pixels: [".#########..", ".#rrrrrrr#..", ".#rrrrrrr#..", ".#rrrrrrr#..", ".#########.."]
  },
  {
    name: "a filling as far as a colour and the clip reach",
    records: [
      noPen,
      ...brush(BLUE),
      rectangle(1, 0, 9, 4),
      emfRecord(EMR.intersectClipRect, i32(3, 0, 6, 5)),
      ...brush(RED),
      emfRecord(EMR.extFloodFill, i32(4, 2, BLUE, 1))
    ],
    pixels: [".bbrrrbbb...", ".bbrrrbbb...", ".bbrrrbbb...", ".bbrrrbbb...", "............"]
  },
  {
    name: "a clip that moved by whole pixels",
    records: [
      noPen,
      ...brush(RED),
      emfRecord(EMR.offsetClipRgn, i32(5, 0)),
      emfRecord(EMR.intersectClipRect, i32(0, 0, 3, 2)),
      emfRecord(EMR.offsetClipRgn, i32(2, 1)),
      rectangle(0, 0, 12, 5)
    ],
    pixels: ["............", "..rrr.......", "..rrr.......", "............", "............"]
  },
  {
    name: "a region of two rectangles",
    records: [
      ...brush(RED),
      emfRecord(
        EMR.paintRgn,
        i32(0, 0, -1, -1, 64, 32, 1, 2, 32, 0, 0, 9, 3, 1, 1, 4, 3, 6, 1, 9, 2)
      )
    ],
    pixels: ["............", ".rrr..rrr...", ".rrr........", "............", "............"]
  }
])("draws $name", async ({ records, pixels }) => {
  // The surface is 12 pixels wide and 5 high, so a case needs five strings of twelve letters.
  // Shapes may reach beyond it: the frame that starts at y = -4 shows just its rows from 0 on.
  expect(await pixelsOf(records, 12, 5)).toEqual(pixels)
})
