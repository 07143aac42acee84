/*
 * Turns requests about tables into editor commands. Requests count columns as they are seen from
 * the left, while a table that runs from right to left keeps them the other way round, so
 * resizing, inserting, deleting and drawing borders mirror columns for such a table. Cell formats
 * go by ids made of the table's own row and cell numbers and need no mirroring. New sizes are
 * compared with the drawn table, not with what the file says.
 */
import {
  type DrawnTable,
  editableTransform,
  type EditorCommand,
  type PptxSourceModel,
  type ShapeNode
} from "#engines/presentation/index.ts"
import { presentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import { seenFromLeft } from "../state/projectTable.ts"
import { type ElementRef, type HeldShape, requireShape, requireSlide } from "../targets.ts"
import { EMU_PER_POINT, frameOf, presentationPixelsToEmu } from "../units.ts"
import { formatText } from "./formatText.ts"
import type { IntentHandlers } from "./IntentHandler.ts"
import { isSameLength } from "./scaleTables.ts"

type TableKind =
  | "table.add"
  | "table.formatCells"
  | "table.resize"
  | "table.insert"
  | "table.delete"
  | "table.borders"

export const tableHandlers: IntentHandlers<TableKind> = {
  "table.add"({ document }, { slideId, bounds, size }) {
    const { handle: slideHandle } = requireSlide(document, slideId)
    const { rows: rowCount, columns: columnCount } = size
    return [{ kind: "addTable", slideHandle, rowCount, columnCount, ...frameOf(bounds) }]
  },
  "table.formatCells"({ document }, { target, cellIds, fill, align, bulleted, patch }) {
    const { handle, table } = requireTable(document, target)
    // The result goes unused: the call is there to fail, since the search below would pass over an
    // unknown id in silence.
    for (const elementId of cellIds) requireShape(document, { ...target, elementId })
    const wanted = new Set(cellIds)
    // Cells come in the order of the table and once each, however the ids were ordered or
    // repeated.
    const cells = table.rows.flatMap((row, rowIndex) =>
      row.cells.flatMap(({ textBody }, cellIndex) =>
        wanted.has(presentationCellId(target.elementId, rowIndex, cellIndex))
          ? { rowIndex, cellIndex, textBody }
          : []
      )
    )
    const commands: EditorCommand[] = []
    if (align !== undefined || bulleted !== undefined || patch) {
      // A cell without a text body is left out here but still gets its fill.
      const texts = cells.flatMap(({ textBody }) => (textBody ? { textBody } : []))
      commands.push(...formatText(document, texts, { align, bulleted, patch }))
    }
    if (fill) {
      const filled = cells.map(({ rowIndex, cellIndex }) => ({
        rowIndex,
        cellIndex,
        set: { fill }
      }))
      commands.push({ kind: "updateTableCellProperties", handle, cells: filled })
    }
    return commands
  },
  async "table.resize"({ document, measureTables }, { target, columns, rows }) {
    const { handle, shape, table } = requireTable(document, target)
    const frame = editableTransform(document, handle)
    // Slide numbers begin at 1, and the id of a slide is looked up as the path of its part.
    const slideNumber = document.presentation.slidePartPaths.indexOf(target.slideId) + 1
    const drawn = (await measureTables(document, slideNumber)).get(shape)
    if (!frame || !drawn) throw new Error("This table can't be resized.")
    // Seen widths of 100, 200 and 300 are 300, 200 and 100 in the order of the table's own
    // columns, which the drawn widths share. The request's own list stays as it is.
    const widths = beginsOnRight(table) ? columns?.toReversed() : columns
    // An axis that the request leaves out is sent as false. No row goes below its drawn minimum:
    // if 20 pixels are asked for and 32 are needed, 32 is taken, and where the row is drawn at 32
    // already, it keeps the height in its file.
    const scaleTable = {
      columns:
        widths !== undefined &&
        resizedTracks(
          table.columns.map(({ width }) => width),
          drawn.columnWidths,
          widths
        ),
      rows:
        rows !== undefined &&
        resizedTracks(
          table.rows.map(({ height }) => height),
          drawn.rowHeights,
          rows.map((height, row) => Math.max(height, drawn.minRowHeights[row] ?? 0))
        )
    }
    // The frame goes along unchanged, and the new sizes are in scaleTable alone.
    return [{ kind: "setShapeTransform", handle, ...frame, scaleTable }]
  },
  "table.insert"({ document }, { target, axis, index: seen }) {
    const { handle, table } = requireTable(document, target)
    const isMirrored = axis === "column" && beginsOnRight(table)
    // This index is a gap between columns, and there is one more gap than columns: with 4 columns,
    // seen gap 0 is gap 4 of the table, and 4 is 0.
    const index = isMirrored ? table.columns.length - seen : seen
    return [{ kind: "insertTableTrack", handle, axis, index }]
  },
  "table.delete"({ document }, { target, axis, index: seen }) {
    const { handle, table } = requireTable(document, target)
    const isMirrored = axis === "column" && beginsOnRight(table)
    // Here the index is a column, not a gap, hence the 1 less: of 4 columns, the one seen at 0 is
    // column 3.
    const index = isMirrored ? table.columns.length - 1 - seen : seen
    return [{ kind: "deleteTableTrack", handle, axis, index }]
  },
  "table.borders"({ document }, { target, region, lines, border }) {
    const { handle, table } = requireTable(document, target)
    // No border is a request as well: it sends a fill of none rather than leaving the lines as
    // they were.
    const outline = border
      ? {
          width: Math.round(border.width * EMU_PER_POINT),
          fill: { kind: "solid", color: border.color } as const,
          dashStyle: border.dash
        }
      : { fill: { kind: "none" } as const }
    if (!beginsOnRight(table)) return [{ kind: "setTableBorders", handle, region, lines, outline }]
    const column = seenFromLeft(region.column, table.columns.length)
    // Once the columns are mirrored, left and right change places. Other values of lines, and the
    // rows of the region, stay.
    const mirrored = lines === "left" ? "right" : lines === "right" ? "left" : lines
    return [
      { kind: "setTableBorders", handle, region: { ...region, column }, lines: mirrored, outline }
    ]
  }
}

type Table = Extract<ShapeNode, { readonly kind: "table" }>

/**
 * Checks the kind once, so that the handlers get the table's data beside its handle without
 * checking again.
 */
function requireTable(
  document: PptxSourceModel,
  target: ElementRef
): HeldShape & Pick<Table, "table"> {
  const held = requireShape(document, target)
  if (held.shape.kind !== "table") throw new Error("This is no table.")
  return { ...held, table: held.shape.table }
}

const beginsOnRight = ({ styleOptions }: Table["table"]): boolean =>
  styleOptions?.rightToLeft ?? false

/** In EMU. Tracks that nobody has resized keep what their file says: their texts may have made them larger. */
const resizedTracks = (
  present: readonly number[],
  drawn: DrawnTable["rowHeights"],
  wanted: readonly number[]
): readonly number[] =>
  wanted.map((size, track) =>
    isSameLength(size, drawn[track] ?? 0) ? present[track]! : presentationPixelsToEmu(size)
  )
