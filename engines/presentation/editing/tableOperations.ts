/*
 * Carries edits of a table over to its XML. Inserting and deleting tracks share one path, which
 * picks the function by axis and then fits the frame and the groups around it. Cell properties
 * take another path without any fitting, and write a whole list of cells in one change of the
 * drawing.
 */
import type { EditableElement } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { fitGroups } from "../writing/fitGroups.ts"
import { fitFrame, rowsOf, tableIn } from "../writing/tables/tableGrid.ts"
import {
  deleteColumn,
  deleteRow,
  insertColumn,
  insertRow,
  type TableAxis
} from "../writing/tables/tableTracks.ts"
import { type CellPatch, type CellProperty, writeCell } from "../writing/tables/writeCell.ts"
import { changeDrawing } from "./changeDeck.ts"

/** The new row or column takes the place `index`, and looks like the one before it. */
export const insertTableTrack = (
  source: PptxSourceModel,
  handle: SourceHandle,
  axis: TableAxis,
  index: number
): PptxSourceModel => changeTracks(source, handle, (table) => INSERT[axis](table, index))

export const deleteTableTrack = (
  source: PptxSourceModel,
  handle: SourceHandle,
  axis: TableAxis,
  index: number
): PptxSourceModel => changeTracks(source, handle, (table) => DELETE[axis](table, index))

const INSERT = { row: insertRow, column: insertColumn } as const
const DELETE = { row: deleteRow, column: deleteColumn } as const

const changeTracks = (
  source: PptxSourceModel,
  handle: SourceHandle,
  change: (table: EditableElement) => void
): PptxSourceModel =>
  changeDrawing(source, handle, (frame) => {
    // The order counts: the frame is fitted to the table as it is after the change, and the groups
    // come after the frame.
    change(tableIn(frame))
    fitFrame(frame)
    fitGroups(frame.parent)
  })

export interface ChangedCell {
  readonly rowIndex: number
  /** Among all cells of its row, covered ones included. */
  readonly cellIndex: number
  /**
   * Both this and the next one may be given, and either may be left out.
   */
  readonly set?: CellPatch
  /** Leaves it to the table's style again. */
  readonly clear?: readonly CellProperty[]
}

/** All at once: a table may have thousands of them. */
export const updateTableCellProperties = (
  source: PptxSourceModel,
  handle: SourceHandle,
  cells: readonly ChangedCell[]
): PptxSourceModel =>
  changeDrawing(source, handle, (frame) => {
    // Collected once before the loop, so each address is a plain lookup. Covered cells are "tc"
    // elements too and keep their index.
    const rows = rowsOf(tableIn(frame)).map((row) => row.childrenNamed("tc"))
    for (const { rowIndex, cellIndex, set = {}, clear } of cells) {
      const cell = rows[rowIndex]?.[cellIndex]
      // A wrong address stops the whole call, and no model comes back, even if cells before it
      // were written.
      if (!cell) throw new Error("table cell address was not found in PptxSourceModel source")
      writeCell(cell, set, clear)
    }
  })
