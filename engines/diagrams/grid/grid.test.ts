/*
 * Checks the steps of the grid layout one by one on small cells whose numbers can be worked out by
 * hand. Cells are measured first, then the container gets its final box, and only then are its
 * cells placed. Gaps and edge labels are tested through what the functions return and what they
 * write into their arguments.
 */
import { expect, it } from "vitest"
import { makeGridCell, type GridCell } from "./GridCell.ts"
import { measureGrid } from "./measureGrid.ts"
import { placeGridCells } from "./placeGridCells.ts"
import { stackParallelEdgeLabels } from "./stackParallelEdgeLabels.ts"
import { widenGridGap } from "./widenGridGap.ts"

/**
 * Runs on through all tests, so no two cells share a number and a container can be found by it.
 */
let index = 0
const cell = (parts: Partial<GridCell> = {}) =>
  makeGridCell({ index: index++, nw: 40, nh: 20, ...parts })

it("fills rows, cuts spans to what is left, and gives leaves one height", () => {
  const inner = cell({ nh: 90, children: [cell()] })
  const cells = [cell({ span: 2 }), cell({ span: 5, nh: 30 }), cell({ span: -1 }), inner]
  const grid = cell({ columns: 3, nw: 0, children: cells })
  measureGrid(grid, 10, 5)
  expect(cells.map(({ col, row, span }) => [col, row, span])).toEqual([
    [0, 0, 2],
    [2, 0, 1],
    [0, 1, 1],
    [1, 1, 1]
  ])
  // The second row is 90 high because of the container in it, and the first because rows with
  // leaves share one height.
  expect(grid.heights).toEqual([90, 90])
  expect([grid.nw, grid.nh]).toEqual([3 * 40 + 2 * 10 + 10, 2 * 90 + 10 + 10])

  Object.assign(grid, { w: 150, h: 200, x: 75, y: 100 })
  placeGridCells(grid, 10, 5)
  // Two columns of 40 and the gap of 10 make 90; behind the padding of 5 the middle is at 50.
  expect([cells[0]!.x, cells[0]!.w, cells[0]!.y]).toEqual([50, 90, 50])
  expect(cells[3]).toMatchObject({ x: 75, w: 40, y: 150, h: 90 })
})

it("gives a row of containers the height of the tallest, and a row of nothing its share", () => {
  const rows = [cell({ nh: 70, children: [cell()] }), cell({ nh: 50, children: [cell()] })]
  const grid = cell({ columns: 1, children: rows })
  measureGrid(grid, 0, 0)
  expect(grid.heights).toEqual([70, 50])
  // Both rows measure 0, so the height of 100 is split evenly.
  const empty = cell({ columns: 1, children: [cell({ nh: 0 }), cell({ nh: 0 })] })
  measureGrid(empty, 0, 0)
  Object.assign(empty, { w: 10, h: 100 })
  placeGridCells(empty, 0, 0)
  expect(empty.children.map(({ h }) => h)).toEqual([50, 50])
})

it("widens the gap between two cells once, however often it is asked", () => {
  const [a, b, c] = [cell(), cell(), cell()]
  const grid = cell({ columns: 2, children: [a, b, c] })
  measureGrid(grid, 10, 0)
  const parentOf = (at: number) =>
    grid.children.some((child) => child.index === at) ? grid : undefined
  const first = new Map<string, readonly number[]>()
  expect(widenGridGap(parentOf, a, c, true, 30, first)).toBe(true)
  expect(widenGridGap(parentOf, a, c, true, 12, first)).toBe(true)
  // The second call asks for 12 and gets true, as 30 is already enough; the two are not added up.
  expect(grid.rowGaps).toEqual([30])
  expect(widenGridGap(parentOf, a, b, true, 5, first)).toBe(false)
  expect(widenGridGap(parentOf, a, c, false, 5, first)).toBe(false)
  expect(widenGridGap(parentOf, a, grid, true, 5, first)).toBe(false)
  expect(widenGridGap(parentOf, b, a, false, 5, first)).toBe(true)
  // The order of the cells does not matter. The list that all cells begin with stays empty.
  expect([grid.colGaps, a.colGaps]).toEqual([[5], []])
})

/**
 * Made anew for each call, because the function moves the labels in place.
 */
const make = () => [0, 1].map(() => ({ label: { width: 40, height: 20 }, lx: 0, ly: 50 }))
const down = (length: number) => ({ x1: 0, y1: 0, x2: 0, y2: length })

it("stacks the labels of parallel edges, or says how much room they lack", () => {
  const edges = make()
  expect(stackParallelEdgeLabels([0, 1], edges, [down(100), down(100)], [])).toBe(0)
  // Labels 20 high with 4 between them, around the old middle of 50.
  expect(edges.map(({ ly }) => ly)).toEqual([38, 62])
  expect(stackParallelEdgeLabels([0, 1], make(), [down(50), down(50)], [])).toBe(12)
  const blocked = make()
  expect(stackParallelEdgeLabels([0, 1], blocked, [down(100), down(100)], [[-5, 0, 5, 99]])).toBe(0)
  // Here 0 does not mean that the labels were stacked: with something in the way they stay where
  // they were.
  expect(blocked.map(({ ly }) => ly)).toEqual([50, 50])
  const mixed = [down(50), { x1: 0, y1: 0, x2: 50, y2: 0 }]
  expect(stackParallelEdgeLabels([0, 1], make(), mixed, [])).toBe(0)
})
