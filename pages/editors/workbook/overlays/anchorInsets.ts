/*
 * Works out where a drawing ends on its sheet, at 100 %. `drawingAnchorInsets` turns a file's
 * anchor into insets, and `getRectEnd` adds them to the boxes of cells that its caller looks up. A
 * fixed size goes before an end marker, and a marker before the edge of the last cell.
 */
import type { SpreadsheetDrawingAnchor, SpreadsheetRange } from "#engines/spreadsheet/index.ts"

interface Point {
  readonly x: number
  readonly y: number
}

/** Of a cell, at 100 %. */
export interface CellBox {
  readonly startX: number
  readonly startY: number
  readonly endX: number
  readonly endY: number
}

export type GetCellBox = (row: number, column: number) => CellBox | null

/** Where in its cells a drawing begins and ends. */
export interface AnchorInsets {
  readonly start?: Point
  readonly end?: Point & { readonly row: number; readonly column: number }
  readonly size?: { readonly width: number; readonly height: number }
}

export function drawingAnchorInsets({
  endColumn,
  endOffset,
  endRow,
  size,
  startOffset
}: SpreadsheetDrawingAnchor): AnchorInsets | null {
  // Null means that the drawing fills its cells from edge to edge.
  if (!startOffset && !endOffset && !size) return null
  return {
    ...(startOffset && { start: startOffset }),
    // What ends at a cell's very start covers the one before.
    ...(endOffset && {
      end: {
        ...endOffset,
        row: endOffset.y > 0 ? endRow : endRow + 1,
        column: endOffset.x > 0 ? endColumn : endColumn + 1
      }
    }),
    ...(size && { size })
  }
}

/**
 * Keeps an inset within its cell: 900 in a row of 20 pixels gives 20, and one below zero gives 0.
 */
const clampInset = (inset: number, start: number, end: number): number =>
  Math.max(0, Math.min(inset, end - start))

export interface RectEnd {
  readonly endCellIndex: Pick<SpreadsheetRange, "endRow" | "endColumn">
  readonly getCellWithCoordByIndex: GetCellBox
  readonly insets: AnchorInsets | null
  readonly startX: number
  readonly startY: number
}

/** Where a drawing ends. Nothing when the grid doesn't know the cell. */
export function getRectEnd({
  endCellIndex,
  getCellWithCoordByIndex,
  insets,
  startX,
  startY
}: RectEnd): Point | null {
  // The end cell isn't looked up here, so a size holds however wide the columns are. From 100, 20
  // with 70 by 33 it ends at 170, 53.
  if (insets?.size) return { x: startX + insets.size.width, y: startY + insets.size.height }
  const marker = insets?.end && getCellWithCoordByIndex(insets.end.row, insets.end.column)
  if (insets?.end && marker) {
    return {
      x: marker.startX + clampInset(insets.end.x, marker.startX, marker.endX),
      y: marker.startY + clampInset(insets.end.y, marker.startY, marker.endY)
    }
  }
  // Also reached when the grid doesn't know the marker's cell, such as one past the last row.
  const last = getCellWithCoordByIndex(endCellIndex.endRow, endCellIndex.endColumn)
  return last && { x: last.endX, y: last.endY }
}
