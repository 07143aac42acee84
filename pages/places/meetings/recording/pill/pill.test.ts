/*
 * Lets tiles wander for hundreds of random steps and checks after each that they stay inside the
 * grid, keep their ids and share no cell with a text or with each other. A second test checks the
 * rows that a line between two cells runs through. Nothing is seeded, so the expectations have to
 * hold whatever chance decides.
 */
import { expect, it } from "vitest"
import {
  createMeetingPillAnimatedTiles,
  getNextMeetingPillAnimatedTiles,
  MEETING_PILL_ANIMATED_TILE_COUNT_BY_SIZE,
  type AnimatedTile
} from "./animatedTiles.ts"
import {
  getReservedCellIds,
  interpolateGridCellPositions,
  toCellId,
  type CellPosition
} from "./gridCells.ts"

/**
 * Works out the cells of a tile without the helpers under test. For a span of 2, index 3 is the
 * cell one column to the right and one row down.
 */
const cellsOf = ({ cellSpan, position: { column, row } }: AnimatedTile): readonly CellPosition[] =>
  Array.from({ length: cellSpan ** 2 }, (_, index) => ({
    column: column + (index % cellSpan),
    row: row + Math.floor(index / cellSpan)
  }))

const texts = [{ columnStart: 2, columnEnd: 5, rowStart: 1, rowEnd: 1 }]

it.each([
  { what: "a wide field", columnCount: 20, rowCount: 5, reserved: texts, count: 8 },
  { what: "one line, where nothing grows", columnCount: 12, rowCount: 1, reserved: [], count: 8 },
  { what: "less room than tiles", columnCount: 3, rowCount: 1, reserved: [], count: 3 },
  {
    what: "no room at all",
    columnCount: 6,
    rowCount: 2,
    reserved: [{ columnStart: 0, columnEnd: 5, rowStart: 0, rowEnd: 1 }],
    count: 0
  }
])("lets tiles wander over $what, and none over a text or another one", (field) => {
  const { columnCount, rowCount, count } = field
  const reservedCellIds = getReservedCellIds({ columnCount, textBoundingBoxes: field.reserved })
  const grid = { cellSize: 16, columnCount, rowCount, reservedCellIds }
  let tiles = createMeetingPillAnimatedTiles({ ...grid, size: "lg" })
  // In a single row no big tile fits, so each takes one cell: eight of the 12, or all 3.
  if (rowCount === 1 || count === 0) expect(tiles).toHaveLength(count)
  const ids = tiles.map(({ id }) => id)
  for (let step = 0; step < 300; step += 1) {
    const cells = tiles.flatMap(cellsOf)
    expect(cells.every(({ column, row }) => column < columnCount && row < rowCount)).toBe(true)
    const covered = [...reservedCellIds, ...cells.map((cell) => toCellId(columnCount, cell))]
    // A cell covered twice is listed twice but counted once by the set, so the two sizes differ as
    // soon as anything overlaps.
    expect(new Set(covered).size).toBe(covered.length)
    tiles = getNextMeetingPillAnimatedTiles({ ...grid, tiles })
    // Order and ids must last, as the ids are the React keys by which a tile glides on instead of
    // being drawn anew.
    expect(tiles.map(({ id }) => id)).toEqual(ids)
  }
  expect(ids.length).toBeLessThanOrEqual(MEETING_PILL_ANIMATED_TILE_COUNT_BY_SIZE.lg)
})

const toCell = ([column, row]: readonly number[]): CellPosition => ({
  column: column!,
  row: row!
})

// The rows include the start cell. The last case runs back up and to the left, where both steps
// are negative.
it.each([
  { from: [0, 0], to: [0, 0], rows: [0] },
  { from: [0, 0], to: [3, 1], rows: [0, 0, 1, 1] },
  { from: [2, 3], to: [0, 1], rows: [3, 2, 1] }
])("joins the cells $from and $to", ({ from, to, rows }) => {
  const line = interpolateGridCellPositions({ startCell: toCell(from), endCell: toCell(to) })
  expect(line.map(({ row }) => row)).toEqual(rows)
  expect(line.at(-1)).toEqual(toCell(to))
})
