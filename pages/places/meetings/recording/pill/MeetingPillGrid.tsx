/*
 * Draws the ground of a pill: a grid of cells that light up along the pointer's way, tiles that
 * wander above them, and plain patches for the texts. The layer measures the texts of its pill,
 * and the boxes it gets steer both the tiles and the patches. Pointer events on the layer are
 * turned into a set of cell numbers, which decides what cells of the grid are lit.
 */
import { useEffect, useMemo, useRef, useState, type PointerEvent } from "react"
import {
  getCellPositionFromPointerEvent,
  interpolateGridCellPositions,
  toCellId,
  type CellPosition
} from "./gridCells.ts"
import { MeetingPillGridCell } from "./MeetingPillGridCell.tsx"
import { useMeetingPill } from "./MeetingPillProvider.tsx"
import { MeetingPillTextTiles } from "./MeetingPillTextTiles.tsx"
import { MeetingPillTiles } from "./MeetingPillTiles.tsx"
import { useTextBoundingBoxes } from "./useTextBoundingBoxes.ts"

/** What the pointer has crossed lights up for so long, before it fades. */
const TRAIL_MS = 80

const noCells: ReadonlySet<number> = new Set()

/** The field of a pill, with tiles that wander over it while `isMoving`. */
export function MeetingPillGrid({ isMoving }: { readonly isMoving: boolean }) {
  const field = useMeetingPill()
  const { cellSize, gridWidth, columnCount } = field
  const layer = useRef<HTMLSpanElement>(null)
  // Empty on the first pass. The tiles wait until it is filled, because they choose their first
  // cells only once and could otherwise begin on top of a text.
  const boxes = useTextBoundingBoxes(layer, field)
  const cells = useMeetingPillGridCells()
  const { activeCells, follow, leave } = usePointerTrail()
  return (
    <span
      ref={layer}
      // Cells are counted from the left, whatever the language.
      dir="ltr"
      aria-hidden
      className="absolute inset-0 overflow-hidden"
      onPointerMove={follow}
      onPointerLeave={leave}
    >
      <span
        className="grid"
        style={{ width: gridWidth, gridTemplateColumns: `repeat(${columnCount}, ${cellSize}px)` }}
      >
        {cells.map(({ id }) => (
          <MeetingPillGridCell key={id} cellSize={cellSize} isActive={activeCells.has(id)} />
        ))}
      </span>
      {boxes.length > 0 && <MeetingPillTiles key={columnCount} boxes={boxes} isMoving={isMoving} />}
      <MeetingPillTextTiles boxes={boxes} />
    </span>
  )
}

/**
 * The numbers run row by row, as in toCellId, so that a number from the trail finds its cell here.
 * With 20 columns, 23 is column 3 of row 1.
 */
function useMeetingPillGridCells(): readonly {
  readonly id: number
  readonly position: CellPosition
}[] {
  const { columnCount, rowCount } = useMeetingPill()
  return useMemo(
    () =>
      Array.from({ length: columnCount * rowCount }, (_, id) => ({
        id,
        position: { column: id % columnCount, row: Math.floor(id / columnCount) }
      })),
    [columnCount, rowCount]
  )
}

/**
 * Each newly entered cell replaces the trail and starts its time anew, so a pointer that rests in
 * one cell lets the trail run out.
 */
function usePointerTrail() {
  const field = useMeetingPill()
  const [activeCells, setActiveCells] = useState(noCells)
  const last = useRef<CellPosition | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const follow = (event: PointerEvent) => {
    const cell = getCellPositionFromPointerEvent({ ...field, event })
    const { current } = last
    // Stored even when null: a pointer that comes back elsewhere then begins a new trail, instead
    // of drawing a line across the field.
    last.current = cell
    if (!cell || (current?.column === cell.column && current.row === cell.row)) return
    // From column 2 to column 5 of one row, cells 2, 3, 4 and 5 of that row light up together.
    // Without a last cell, the line is the one cell entered.
    const crossed = interpolateGridCellPositions({ startCell: current ?? cell, endCell: cell })
    setActiveCells(new Set(crossed.map((position) => toCellId(field.columnCount, position))))
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setActiveCells(noCells), TRAIL_MS)
  }
  const leave = () => {
    last.current = null
  }
  return { activeCells, follow, leave }
}
