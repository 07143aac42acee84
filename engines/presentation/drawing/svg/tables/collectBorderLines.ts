import type { TableSide } from "../../../reading/shapes/ShapeNode.ts"
import type { RendererOutline } from "../../model/RendererPaint.ts"
import type { LaidOutCell } from "./layoutTableCells.ts"

/** A border as long as it looks the same. Places count from the table's top left corner as it is seen. */
export interface BorderLine {
  readonly isHorizontal: boolean
  /** The grid line that it lies on. */
  readonly line: number
  /** The column or row that it begins with … */
  readonly startTrack: number
  /** … and one past the last. */
  readonly endTrack: number
  readonly outline: RendererOutline
}

export interface GridSize {
  readonly rowCount: number
  readonly columnCount: number
}

/** By grid line, then by track. A table has far fewer borders than places for them. */
type Stretches = Map<number, Map<number, RendererOutline>>

/**
 * The lines of a table. Neighbours share an edge and both may say how it looks, so each stretch is drawn once:
 * as the wider one of the two, or as the cell to the right or below has it.
 */
export function collectBorderLines(
  cells: readonly LaidOutCell[],
  grid: GridSize,
  rightToLeft: boolean
): readonly BorderLine[] {
  const horizontal: Stretches = new Map()
  const vertical: Stretches = new Map()
  const shareOutline = createOutlineSharer()
  for (const cell of cells) {
    // A row may have more cells than there are columns.
    if (cell.colIdx >= grid.columnCount) continue
    const { borders, borderSegments } = cell.cell
    for (const side of SIDES) {
      const whole = borders?.[side]
      const segments = borderSegments?.[side] ?? []
      if (!whole && segments.length === 0) continue
      const { line, tracks } = edgeOf(cell, side, grid, rightToLeft)
      const stretches = isLevel(side) ? horizontal : vertical
      if (whole) addStretches(stretches, line, tracks, shareOutline(whole))
      for (const { startTrack, endTrack, outline } of segments)
        addStretches(stretches, line, tracks.slice(startTrack, endTrack), shareOutline(outline))
    }
  }
  return [...joinStretches(horizontal, true), ...joinStretches(vertical, false)]
}

const SIDES: readonly TableSide[] = ["top", "bottom", "left", "right"]

const isLevel = (side: TableSide): boolean => side === "top" || side === "bottom"

/** One object for all borders that look alike, which many cells state each for itself. */
function createOutlineSharer(): (outline: RendererOutline) => RendererOutline {
  const byLook = new Map<string, RendererOutline>()
  const known = new Map<RendererOutline, RendererOutline>()
  return (outline) => {
    let shared = known.get(outline)
    if (!shared) {
      const look = JSON.stringify(outline)
      shared = byLook.get(look) ?? outline
      byLook.set(look, shared)
      known.set(outline, shared)
    }
    return shared
  }
}

/** The grid line along a side of a cell, and its tracks there from the cell's first on. */
function edgeOf(
  { cell, rowIdx, colIdx }: LaidOutCell,
  side: TableSide,
  { rowCount, columnCount }: GridSize,
  rightToLeft: boolean
): { readonly line: number; readonly tracks: readonly number[] } {
  const bottom = Math.min(rowCount, rowIdx + (cell.rowSpan ?? 1))
  const right = Math.min(columnCount, colIdx + (cell.gridSpan ?? 1))
  if (isLevel(side)) {
    const columns = range(colIdx, right)
    return {
      line: side === "top" ? rowIdx : bottom,
      tracks: rightToLeft ? columns.map((column) => columnCount - 1 - column) : columns
    }
  }
  const line = side === "left" ? colIdx : right
  return { line: rightToLeft ? columnCount - line : line, tracks: range(rowIdx, bottom) }
}

function range(start: number, end: number): readonly number[] {
  return Array.from({ length: Math.max(0, end - start) }, (_, index) => start + index)
}

function addStretches(
  stretches: Stretches,
  line: number,
  tracks: readonly number[],
  outline: RendererOutline
): void {
  let onLine = stretches.get(line)
  if (!onLine) stretches.set(line, (onLine = new Map()))
  for (const track of tracks) {
    const other = onLine.get(track)
    if (!other || outline.width >= other.width) onLine.set(track, outline)
  }
}

function joinStretches(stretches: Stretches, isHorizontal: boolean): BorderLine[] {
  const lines: BorderLine[] = []
  for (const [line, onLine] of [...stretches].toSorted(([a], [b]) => a - b))
    for (const [startTrack, outline] of [...onLine].toSorted(([a], [b]) => a - b)) {
      // Goes on from the stretch before, which has the same outline.
      if (onLine.get(startTrack - 1) === outline) continue
      let endTrack = startTrack + 1
      while (onLine.get(endTrack) === outline) endTrack++
      lines.push({ isHorizontal, line, startTrack, endTrack, outline })
    }
  return lines
}
