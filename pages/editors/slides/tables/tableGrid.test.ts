/*
 * Checks the table geometry on small grids: track sizes after a drag, the stretches of a line that
 * a merged cell leaves open, and the cells that a row or a line meets.
 */
import { expect, it } from "vitest"
import { MIN_SHAPE_SIZE } from "../gestures/resolveGestureDraft.ts"
import { cellsIn, draggedSizes, openStretches, type TableAxis, tableRegion } from "./tableGrid.ts"

const drag = (axis: TableAxis, index: number, delta: number, from = [100, 60, 80]) =>
  draggedSizes({ line: { axis, index }, from }, delta)

it("moves the line between two columns, and no other one", () => {
  expect(drag("column", 1, 20)).toEqual([120, 40, 80])
  // The two columns keep their sum of 160, so what the first loses the second gains.
  expect(drag("column", 1, -500)).toEqual([MIN_SHAPE_SIZE, 160 - MIN_SHAPE_SIZE, 80])
  expect(drag("column", 3, 20)).toEqual([100, 60, 100])
  expect(drag("row", 1, 20)).toEqual([120, 60, 80])
  // One that is narrower already can only become wider.
  const narrow = MIN_SHAPE_SIZE / 2
  expect(drag("column", 1, -3, [narrow, 60])).toEqual([narrow, 60])
})

it("leaves alone what a merged cell hides", () => {
  const grid = { columns: [1, 1], rows: [1, 1, 1] }
  const merged = { tableRegion: { column: { from: 0, to: 2 }, row: { from: 1, to: 2 } } }
  expect(openStretches(grid, [merged], { axis: "column", index: 1 })).toEqual([
    { from: 0, to: 1 },
    { from: 2, to: 3 }
  ])
  expect(openStretches(grid, [merged], { axis: "row", index: 1 })).toEqual([{ from: 0, to: 2 }])
})

it("counts a merged cell to each row that it reaches into, and none to a line", () => {
  const grid = { columns: [1, 1], rows: [1, 1, 1] }
  const merged = { tableRegion: { column: { from: 0, to: 2 }, row: { from: 0, to: 2 } } }
  const metBy = (kind: "line" | "track", index: number) =>
    cellsIn([merged], tableRegion(grid, { kind, axis: "row", index }))
  expect(metBy("track", 1)).toEqual([merged])
  expect(metBy("track", 2)).toEqual([])
  expect(metBy("line", 1)).toEqual([])
})
