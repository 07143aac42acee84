/*
 * Describes a table as it was drawn: its tracks, its cells with their places on the slide, and the
 * look of each grid line. Sizes come from the drawn table, fills and texts from the computed one,
 * joined by row and column index. Columns of a table that begins on the right are turned round, so
 * that the page can count them from the left.
 */
import type { ComputedElement, DrawnTable } from "#engines/presentation/index.ts"
import {
  type BorderChoice,
  dashSchema,
  type SlidePoint
} from "#shared/records/presentations/choices.ts"
import { presentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type { TableState } from "#shared/records/presentations/PresentationState.ts"
import { EMU_PER_POINT } from "../units.ts"
import { projectColor, projectFill } from "./projectStyle.ts"
import { projectText } from "./projectText.ts"

type ComputedTable = Extract<ComputedElement, { readonly kind: "table" }>

/**
 * The sum of the tracks; a table without any measures 0 by 0.
 */
export const sizeOf = ({ columnWidths, rowHeights }: DrawnTable) => ({
  width: sum(columnWidths),
  height: sum(rowHeights)
})

const sum = (sizes: readonly number[]): number => sizes.reduce((total, size) => total + size, 0)

export function projectTable(
  tableId: string,
  { table, sourceNode }: ComputedTable,
  drawn: DrawnTable,
  corner: SlidePoint
): TableState {
  const { columnWidths, rowHeights: rows } = drawn
  const beginsOnRight = sourceNode.table.styleOptions?.rightToLeft ?? false
  // A row may have more cells than there are columns.
  const visible = drawn.cells.filter(({ colIdx }) => colIdx < columnWidths.length)
  const cells = visible.map(({ cell, rowIdx, colIdx, x, y, cellW, cellH }) => {
    // The drawn cell's indexes must exist in the computed table, so both have to come from the
    // same state of the table.
    const { fill, textBody } = table.rows[rowIdx]!.cells[colIdx]!
    const elementId = presentationCellId(tableId, rowIdx, colIdx)
    // `to` is exclusive: a cell in column 1 that spans two columns has from 1 and to 3. In a table
    // of four columns that begins on the right, this becomes from 1 and to 3 again, while column 0
    // alone becomes from 3 to 4.
    const column = { from: colIdx, to: colIdx + (cell.gridSpan ?? 1) }
    return {
      elementId,
      nodeId: null,
      kind: "tableCell" as const,
      groupId: tableId,
      bounds: { x: corner.x + x, y: corner.y + y, width: cellW, height: cellH },
      rotation: 0,
      canTransform: false,
      fill: projectFill(fill),
      textParagraphs: projectText(elementId, textBody),
      tableRegion: {
        column: beginsOnRight ? seenFromLeft(column, columnWidths.length) : column,
        row: { from: rowIdx, to: rowIdx + (cell.rowSpan ?? 1) }
      }
    }
  })
  // `toReversed` makes a copy, so the drawn table keeps its own order of widths.
  return {
    columns: beginsOnRight ? columnWidths.toReversed() : columnWidths,
    rows,
    lines: {
      columns: projectLines(drawn.lines, false, columnWidths.length),
      rows: projectLines(drawn.lines, true, rows.length)
    },
    cells
  }
}

/** The tracks of a table that begins on the right, as they count from the left, and back. */
export const seenFromLeft = (
  { from, to }: { readonly from: number; readonly to: number },
  count: number
) => ({
  from: count - to,
  to: count - from
})

type DrawnLine = DrawnTable["lines"][number]

/**
 * One entry for each grid line, both edges included: three columns have four lines, numbered 0 to
 * 3.
 */
function projectLines(
  lines: readonly DrawnLine[],
  isHorizontal: boolean,
  trackCount: number
): readonly (BorderChoice | null)[] {
  // Equal looks are one object.
  const looks = Array.from({ length: trackCount + 1 }, () => new Set<DrawnLine["outline"]>())
  for (const { line, outline, ...drawn } of lines) {
    if (drawn.isHorizontal === isHorizontal) looks[line]!.add(outline)
  }
  // A line gets a look only when all its pieces share one outline object. None at all, or two
  // different ones along the line, give null.
  return looks.map((outlines) => {
    const [outline] = outlines
    return outline && outlines.size === 1 ? projectBorder(outline) : null
  })
}

/**
 * Null for anything but a solid colour. A dash that the schema does not know is reported as solid,
 * and the width in points.
 */
function projectBorder({ fill, width, dashStyle }: DrawnLine["outline"]): BorderChoice | null {
  if (fill?.type !== "solid") return null
  const dash = dashSchema.safeParse(dashStyle).data ?? "solid"
  return { color: projectColor(fill.color), width: width / EMU_PER_POINT, dash }
}
