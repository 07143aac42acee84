import type { RendererOutline } from "../../renderer/RendererPaint.ts"
import type { TableSide } from "../../source/ShapeNode.ts"
import type { LaidOutCell } from "./layoutTableCells.ts"

/** A stretch between two crossings of a table's grid, counted from its top left corner as it is seen. */
interface Stretch {
  readonly isHorizontal: boolean
  /** The grid line that it lies on. */
  readonly line: number
  /** The track that it runs along. */
  readonly track: number
}

/** A border as long as it looks the same. */
export interface BorderLine {
  readonly isHorizontal: boolean
  readonly line: number
  readonly startTrack: number
  /** One past the last. */
  readonly endTrack: number
  readonly outline: RendererOutline
}

const keyOf = ({ isHorizontal, line, track }: Stretch): string =>
  `${isHorizontal ? "h" : "v"}${line}:${track}`

export interface GridSize {
  readonly rowCount: number
  readonly columnCount: number
}

/**
 * The lines of a table. Neighbours share an edge and both may say how it looks, so each stretch is drawn once:
 * as the wider one of the two, or as the cell to the right or below has it.
 */
export function collectBorderLines(
  cells: readonly LaidOutCell[],
  { rowCount, columnCount }: GridSize,
  rightToLeft: boolean
): readonly BorderLine[] {
  const outlines = new Map<string, RendererOutline>()
  const shareOutline = createOutlineSharer()
  const add = (stretch: Stretch, outline: RendererOutline) => {
    const key = keyOf(stretch)
    const other = outlines.get(key)
    if (!other || outline.width >= other.width) outlines.set(key, shareOutline(outline))
  }
  for (const cell of cells) {
    const { borders, borderSegments } = cell.cell
    for (const side of SIDES) {
      const stretches = edgeOf(cell, side, { rowCount, columnCount }, rightToLeft)
      const whole = borders?.[side]
      if (whole) for (const stretch of stretches) add(stretch, whole)
      for (const { startTrack, endTrack, outline } of borderSegments?.[side] ?? [])
        for (const stretch of stretches.slice(startTrack, endTrack)) add(stretch, outline)
    }
  }
  return [
    ...joinStretches(outlines, true, rowCount, columnCount),
    ...joinStretches(outlines, false, columnCount, rowCount)
  ]
}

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

const SIDES: readonly TableSide[] = ["top", "bottom", "left", "right"]

/** The stretches along a side of a cell, from its first track on. */
function edgeOf(
  { cell, rowIdx, colIdx }: LaidOutCell,
  side: TableSide,
  { rowCount, columnCount }: GridSize,
  rightToLeft: boolean
): readonly Stretch[] {
  const bottom = Math.min(rowCount, rowIdx + (cell.rowSpan ?? 1))
  const right = Math.min(columnCount, colIdx + (cell.gridSpan ?? 1))
  if (side === "top" || side === "bottom") {
    const line = side === "top" ? rowIdx : bottom
    return Array.from({ length: Math.max(0, right - colIdx) }, (_, index) => ({
      isHorizontal: true,
      line,
      track: rightToLeft ? columnCount - 1 - colIdx - index : colIdx + index
    }))
  }
  const line = side === "left" ? colIdx : right
  return Array.from({ length: Math.max(0, bottom - rowIdx) }, (_, index) => ({
    isHorizontal: false,
    line: rightToLeft ? columnCount - line : line,
    track: rowIdx + index
  }))
}

function joinStretches(
  outlines: ReadonlyMap<string, RendererOutline>,
  isHorizontal: boolean,
  lastLine: number,
  trackCount: number
): BorderLine[] {
  const lines: BorderLine[] = []
  for (let line = 0; line <= lastLine; line++) {
    for (let track = 0; track < trackCount; track++) {
      const outline = outlines.get(keyOf({ isHorizontal, line, track }))
      if (!outline) continue
      const startTrack = track
      while (outlines.get(keyOf({ isHorizontal, line, track: track + 1 })) === outline) track++
      lines.push({ isHorizontal, line, startTrack, endTrack: track + 1, outline })
    }
  }
  return lines
}
