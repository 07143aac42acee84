/*
 * Runs small outlines, given in pixels, through the scanners and compares the result with values
 * that can be worked out by hand. The picture cases go through draw, which has scanGlyph fill a
 * glyph from glyphOf and turns the bitmap into text rows, top row first. The others call the box,
 * raster, gray and curve steps directly, so a failure there points at one step.
 */
import { expect, it } from "vitest"
import { monoBox } from "./monoBox.ts"
import { PREC, Raster, splitConic } from "./Raster.ts"
import { scanGlyph } from "./scanGlyph.ts"
import { rasterizeCourierGray, scanGray } from "./scanGray.ts"

type Points = readonly (readonly [x: number, y: number])[]

/** Contours in pixels. */
function glyphOf(contours: readonly Points[], scanType = 2) {
  // Outlines use 64 units a pixel, and endPts holds the index of each contour's last point: two
  // boxes of four points give 3 and 7.
  const points = contours.flat()
  return {
    xs: points.map(([x]) => x * 64),
    ys: points.map(([, y]) => y * 64),
    onCurve: points.map(() => 1),
    endPts: contours.map((_, index) => contours.slice(0, index + 1).flat().length - 1),
    advance: 0,
    linearAdvance: 0,
    scanControl: true,
    scanSet: true,
    scanType
  }
}

function draw(contours: readonly Points[], scanType?: number): readonly string[] {
  const bitmap = scanGlyph(glyphOf(contours, scanType))
  if (!bitmap) return []
  const { width, height, data } = bitmap
  return Array.from({ length: height }, (_, row) =>
    Array.from(data.subarray(row * width, (row + 1) * width), (on) => (on ? "#" : ".")).join("")
  )
}

/**
 * Goes up the left side and down the right; toReversed turns the winding round, which is what cuts
 * a hole.
 */
const box = (x0: number, y0: number, x1: number, y1: number): Points => [
  [x0, y0],
  [x0, y1],
  [x1, y1],
  [x1, y0]
]

// Without a scanType the default 2 applies, which has no drop-out control. The stem from 0.6 to
// 1.4 misses the centres at 0.5 and 1.5, yet its box is widened to one pixel, hence rows of a
// single dot.
it.each<{ when: string; contours: readonly Points[]; scanType?: number; rows: string[] }>([
  { when: "a box on whole pixels", contours: [box(0, 0, 3, 2)], rows: ["###", "###"] },
  {
    when: "a hole runs the other way",
    contours: [box(0, 0, 4, 3), box(1, 1, 3, 2).toReversed()],
    rows: ["####", "#..#", "####"]
  },
  {
    when: "contours that overlap stay filled",
    contours: [box(0, 0, 3, 1), box(1, 0, 4, 1)],
    rows: ["####"]
  },
  {
    when: "a contour starts on a row of centres",
    contours: [
      [
        [0, 1.5],
        [0, 3],
        [2, 3],
        [2, 0],
        [0, 0]
      ]
    ],
    rows: ["##", "##", "##"]
  },
  {
    when: "a thin stem falls between the centres",
    contours: [box(0.6, 0, 1.4, 3)],
    rows: [".", ".", "."]
  },
  {
    when: "drop-out control keeps it",
    contours: [box(0.6, 0, 1.4, 3)],
    scanType: 4,
    rows: ["#", "#", "#"]
  },
  {
    when: "a thin bar is kept by the columns",
    contours: [box(0, 0.6, 3, 1.4)],
    scanType: 4,
    rows: ["###"]
  }
])("$when", ({ contours, scanType, rows }) => {
  expect(draw(contours, scanType)).toEqual(rows)
})

// The top row's centre is at 3.5, where the spike is only about 0.09 wide and holds no centre.
// Type 0 keeps that pixel, type 1 drops it as a stub.
it("leaves out the tip of a spike unless stubs are wanted", () => {
  const spike: Points = [
    [0, 0],
    [1.6, 3.6],
    [3.2, 0]
  ]
  expect(draw([spike], 1)).not.toEqual(draw([spike], 0))
})

it("finds nothing to draw in a level line", () => {
  const line = glyphOf([
    [
      [0, 1],
      [5, 1]
    ]
  ])
  expect(new Raster(0).convert(line, false, 0, 9 * PREC)).toBe(false)
})

// A place right on a centre counts: 32 and 96 give pixels 0 and 1. From 40 to 80 both ends come to
// 1, so xMax is pushed to 2.
it.each([
  { xs: [32, 96], xMin: 0, xMax: 2, collapsedX: false },
  { xs: [40, 80], xMin: 1, xMax: 2, collapsedX: true }
])("gives the pixels from $xs", ({ xs, ...box }) => {
  expect(monoBox({ xs, ys: [0, 64] })).toMatchObject(box)
})

// At four samples a pixel the box covers samples 2 to 4 in four rows: 2 × 4 and 1 × 4. Widening
// adds sample 5, so the second pixel also reaches 8.
it("counts the samples of gray letters, wider for thin ones", () => {
  const half = glyphOf([box(0.5, 0, 1.25, 1)])
  expect(scanGray(half)?.data).toEqual(Uint8Array.of(8, 4))
  expect(rasterizeCourierGray(half)?.data).toEqual(Uint8Array.of(8, 8))
})

// The array is split in place and grows to five values; 1.5 becomes 1 and 3.5 becomes 3.
it("halves an arc with halves rounded down", () => {
  const arc = [0, 3, 4]
  splitConic(arc, 0)
  expect(arc).toEqual([0, 1, 2, 3, 4])
})
