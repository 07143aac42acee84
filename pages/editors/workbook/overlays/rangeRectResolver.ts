/*
 * Turns a range of cells, or a drawing anchored to one, into the rectangle where it appears over
 * the grid. The factory builds one layout for the columns and one for the rows, and the function
 * it returns places each axis separately before joining them into a box and a clip. Scroll, scale
 * and freeze are captured when the resolver is made, so it is good for one state of the grid and
 * has to be made again after a scroll.
 */
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { type AnchorInsets, type GetCellBox, getRectEnd } from "./anchorInsets.ts"
import { createAxisLayout, type FrozenPart, placeOnAxis } from "./axisLayout.ts"
import {
  clipSpreadsheetRect,
  NO_SPILL,
  type PlacedRect,
  type Rect,
  turnedSpill
} from "./placedRect.ts"

interface GridView {
  readonly freeze: { readonly columns: FrozenPart; readonly rows: FrozenPart }
  readonly getCellWithCoordByIndex: GetCellBox
  readonly mainGridRect: Rect
  readonly scaleX: number
  readonly scaleY: number
  readonly scrollX: number
  readonly scrollY: number
}

export interface ScaledRect extends Rect {
  readonly scaleX: number
  readonly scaleY: number
}

interface Drawing {
  readonly insets: AnchorInsets | null
  /** In degrees. */
  readonly rotation?: number
}

/** Where a range or a drawing is seen, in pixels from the corner of what holds the grid. */
export type RangeRectResolver = (
  range: SpreadsheetRange,
  drawing?: Drawing
) => PlacedRect<ScaledRect> | null

/** For the grid as it stands at the moment. */
export function createSpreadsheetRangeRectResolver({
  freeze,
  getCellWithCoordByIndex,
  mainGridRect: { left, top, width, height },
  scaleX,
  scaleY,
  scrollX,
  scrollY
}: GridView): RangeRectResolver {
  const columns = createAxisLayout({
    frozen: freeze.columns,
    getSpan(column) {
      // Columns are measured on row 0 and rows on column 0, since a span needs only one axis of a
      // cell.
      const cell = getCellWithCoordByIndex(0, column)
      return cell && { start: cell.startX, end: cell.endX }
    },
    main: { start: left, end: left + width },
    scale: scaleX,
    scroll: scrollX
  })
  const rows = createAxisLayout({
    frozen: freeze.rows,
    getSpan(row) {
      const cell = getCellWithCoordByIndex(row, 0)
      return cell && { start: cell.startY, end: cell.endY }
    },
    main: { start: top, end: top + height },
    scale: scaleY,
    scroll: scrollY
  })
  return (range, { insets, rotation = 0 } = { insets: null }) => {
    const first = getCellWithCoordByIndex(range.startRow, range.startColumn)
    if (!first) return null
    // Insets move the start inside its first cell: a cell at 100 with an inset of 8 starts at 108,
    // and a plain range starts at 100. The end is worked out with these moved values, so they come
    // first.
    const startX = first.startX + (insets?.start?.x ?? 0)
    const startY = first.startY + (insets?.start?.y ?? 0)
    const end = getRectEnd({ endCellIndex: range, getCellWithCoordByIndex, insets, startX, startY })
    if (!end) return null
    const across = placeOnAxis(columns, {
      startIndex: range.startColumn,
      start: startX,
      end: end.x
    })
    const down = placeOnAxis(rows, { startIndex: range.startRow, start: startY, end: end.y })
    const rect = { ...toRect(across.box, down.box), scaleX, scaleY }
    // The spill is taken from the box before clipping; an unturned drawing has none.
    const spill = rotation === 0 ? NO_SPILL : turnedSpill(rect, rotation)
    return clipSpreadsheetRect(rect, toRect(across.clip, down.clip), spill)
  }
}

const toRect = (
  across: { readonly start: number; readonly end: number },
  down: { readonly start: number; readonly end: number }
): Rect => ({
  left: across.start,
  top: down.start,
  width: across.end - across.start,
  height: down.end - down.start
})
