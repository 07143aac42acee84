/*
 * Checks pens in two ways: whole metafiles are drawn and their pixels or SVG path compared, and
 * the geometry helpers are called directly with small numbers. The drawn cases share one
 * horizontal line from (10, 10) to (30, 10) and one square, so the expected pixels can be worked
 * out by hand from the pen's width.
 */
import { expect, it } from "vitest"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { drawnBy } from "../fixtures/drawnBy.ts"
import { f32, i32, type Piece } from "../fixtures/pack.ts"
import { plusComment, plusRecord, writeEmf } from "../fixtures/writeEmf.ts"
import { arrowCap, plusPen, type PenFields } from "../fixtures/writePlusPen.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { capPathLength, intersectCircleLine } from "./customCaps.ts"
import { framePen, resolvePenTransform } from "./DevicePen.ts"
import { arrowAnchor, capPoints } from "./lineCaps.ts"
import { arrowCapPath } from "./parsePlusLineCap.ts"
import { segmentFrame } from "./segmentFrames.ts"

const BLACK = 0xff000000
const line = plusRecord(PLUS.drawLines, 0, i32(2), f32(10, 10, 30, 10))
const square = plusRecord(PLUS.drawRects, 0, i32(1), f32(10, 5, 20, 20))

/** The black pixels of a small picture: of one row from the left, or of one column from the top. */
async function inkOf(records: readonly Piece[], along: "row" | "column", at: number) {
  const file = writeEmf([plusComment(...records)], { bounds: [0, 0, 39, 29] })
  const { data, width, height } = (await renderMetafile(file, { gdiAntialias: false }))!
  const ink: number[] = []
  for (let i = 0; i < (along === "row" ? width : height); i++) {
    const [x, y] = along === "row" ? [i, at] : [at, i]
    // Counts any pixel whose alpha is above 0, so even a faintly touched one would lengthen the
    // list.
    if (data[(y * width + x) * 4 + 3]! > 0) ink.push(i)
  }
  return ink
}

/**
 * Both ends are included: from(8, 11) is 8, 9, 10, 11.
 */
const from = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)

// A width of 4 around y = 10 covers 8 to 12, which is pixels 8 to 11. The square end adds half the
// width, so 30 becomes 32 and the last pixel 31. The nib makes the pen 2 wide and 6 high. Of 8
// pixels, the compound pen keeps the first and last quarter, 6 to 7 and 12 to 13. Dashes of [3, 2]
// at width 2 are 6 on and 4 off. The thin line alone keeps pixel 30, as strokeNominal plots the
// last point too.
it.each<{
  name: string
  width: number
  pen?: PenFields
  draw?: Piece
  row: readonly number[]
  column: readonly number[]
}>([
  { name: "a thin line with both its ends", width: 1, row: from(10, 30), column: [10] },
  { name: "flat ends", width: 4, row: from(10, 29), column: from(8, 11) },
  {
    name: "an end that reaches further than its start",
    width: 4,
    pen: { endCap: 1 },
    row: from(10, 31),
    column: from(8, 11)
  },
  {
    name: "a nib three times as high as wide",
    width: 2,
    pen: { transform: [1, 0, 0, 3, 0, 0], startCap: 1, endCap: 1 },
    row: from(9, 30),
    column: from(7, 12)
  },
  {
    name: "two lines beside each other",
    width: 8,
    pen: { compound: [0, 0.25, 0.75, 1] },
    row: [],
    column: [6, 7, 12, 13]
  },
  {
    name: "a frame inside its square",
    width: 3,
    pen: { alignment: 1 },
    draw: square,
    row: [...from(10, 12), ...from(27, 29)],
    column: [...from(5, 7), ...from(22, 24)]
  },
  {
    name: "dashes as long as a pen without its transform has them",
    width: 2,
    pen: { transform: [2, 0, 0, 2, 0, 0], dashStyle: 2 },
    row: [10, 11, 14, 15, 18, 19, 22, 23, 26, 27],
    column: []
  },
  {
    name: "dashes that have lengths but no style",
    width: 2,
    pen: { dashPattern: [3, 2] },
    row: [...from(10, 15), ...from(20, 25)],
    column: [9, 10]
  }
])("draws $name", async ({ width, pen, draw = line, row, column }) => {
  const records = [plusPen(0, BLACK, width, pen), draw]
  // Row 10 runs along the line but crosses the left and right sides of the square; column 20
  // crosses the line, and the top and bottom of the square.
  expect(await inkOf(records, "row", 10)).toEqual(row)
  expect(await inkOf(records, "column", 20)).toEqual(column)
})

// The arrow is 3 widths high, which is 6 pixels for this pen, so the line has to stop at x = 24
// while the tip stays at 30. The line comes first in the path, then the arrow.
it("ends a line where the arrow at its end begins", async () => {
  const arrow = { endCap: 255, customEndCap: arrowCap(4, 3, true) }
  const [drawn] = await drawnBy(writeEmf([plusComment(plusPen(0, BLACK, 2, arrow), line)]))
  const path = /d="([^"]*)"/.exec(drawn!)?.[1]
  expect(path?.split("M").slice(1)).toEqual([
    expect.stringContaining("24 9"),
    expect.stringMatching(/30 10/)
  ])
})

it("makes a pen wider or turns its nib, as its transform says", () => {
  const pen = { kind: "plus-pen", unit: 0, width: 3, color: "#000000", dashStyle: 2 } as const
  // A quarter turn that doubles all lengths needs no nib, only a width of 6. The dots shrink to
  // 0.5 widths, which is still 3, the length they had before.
  const even = resolvePenTransform({ ...pen, transform: [0, 2, -2, 0, 9, 9] })
  expect([even.pen.width, even.pen.dashPattern, even.nib]).toEqual([6, [0.5, 0.5], null])
  // Uneven scales leave the width alone and go into the nib, without the shift of 9.
  const uneven = resolvePenTransform({ ...pen, transform: [2, 0, 0, 1, 9, 9] })
  expect([uneven.pen.width, uneven.nib]).toEqual([3, [2, 0, 0, 1, 0, 0]])
  // A pen of width 0 drops its nib and is one unit wide, so half of 5.
  const hair = resolvePenTransform({ ...pen, width: 0, transform: [2, 0, 0, 1, 9, 9] })
  expect([framePen(hair.pen, 5, hair.nib).half, hair.nib]).toEqual([2.5, null])
})

it("moves the end of a line to the base of an arrow, if the line is longer", () => {
  // The arrow is 4 * 2 = 8 high. A line of exactly 8 keeps its end; one of 9 is cut back to 1. The
  // array is changed in place, yet the tip returned is the old end.
  const ends = [8, 9].map((length) => {
    const points = [
      { x: 0, y: 0 },
      { x: length, y: 0 }
    ]
    expect(arrowAnchor(points, true, 2)[0]).toEqual({ x: length, y: 0 })
    return points[1]!.x
  })
  expect(ends).toEqual([8, 1])
})

it("gives one of two lines beside each other a flat end in place of a point", () => {
  const p = { x: 10, y: 0 }
  const frame = segmentFrame({ x: 0, y: 0 }, p)
  // Sides at -2 and 2 lie evenly about the line and get a point 2 ahead; sides at 1 and 2 do not.
  expect(capPoints(p, frame, -2, 2, 3, 2).map(({ x }) => x)).toEqual([10, 12, 10])
  expect(capPoints(p, frame, 1, 2, 3, 2).map(({ x }) => x)).toEqual([10, 10])
})

it.each([
  { cap: "filled", inset: 0, isFilled: true, length: 3 },
  { cap: "filled and notched", inset: 1, isFilled: true, length: 2 },
  { cap: "open", inset: 0, isFilled: false, length: 0 }
])("covers so much of its line with an arrow that is $cap", ({ inset, isFilled, length }) => {
  // The length is the height less the inset, 3 - 1 = 2 with a notch, which agrees with `baseInset`
  // in readArrow.
  const { points, types } = arrowCapPath(4, 3, inset, isFilled)
  expect(capPathLength(points, types)).toBe(length)
})

it("finds where a line leaves or enters a circle", () => {
  const centre = { x: 0, y: 0 }
  const cut = (ax: number, bx: number) =>
    intersectCircleLine(centre, 4, { x: ax, y: 0 }, { x: bx, y: 0 })?.x
  // The 4 is a diameter, so hits lie at 2 and -2. The line is followed forwards beyond its second
  // point; one that heads away from the circle, or has no direction, gives undefined.
  expect([cut(0, 1), cut(-5, -4), cut(5, 6), cut(1, 1)]).toEqual([2, -2, undefined, undefined])
})
