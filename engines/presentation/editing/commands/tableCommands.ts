/*
 * Adds tables and changes their rows, columns, cells and borders. Counts, indexes, margins and
 * outlines are checked here before an operation gets them, so that a refusal comes before any
 * change. An index has to be a whole number from 0 up, but it is not held against the size of the
 * table here.
 */
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { TableAxis } from "../../writing/tables/tableTracks.ts"
import type { OutlinePatch } from "../../writing/writeOutline.ts"
import { addTable, type NewTable } from "../newTable.ts"
import { setTableBorders, type TableLines, type TableRegion } from "../tableBorders.ts"
import {
  type ChangedCell,
  deleteTableTrack,
  insertTableTrack,
  updateTableCellProperties
} from "../tableOperations.ts"
import type { CommandsOf } from "./Command.ts"
import { requireFrame, requireInteger, requireOutline, wholeFrame } from "./validators.ts"

/** Handles name the table. Rows, columns and cells count from 0. */
export interface TableCommands {
  readonly addTable: NewTable & { readonly slideHandle: SourceHandle }
  readonly insertTableTrack: TrackFields
  readonly deleteTableTrack: TrackFields
  readonly updateTableCellProperties: {
    readonly handle: SourceHandle
    readonly cells: readonly ChangedCell[]
  }
  readonly setTableBorders: {
    readonly handle: SourceHandle
    readonly region: TableRegion
    readonly lines: TableLines
    readonly outline: OutlinePatch
  }
}

interface TrackFields {
  readonly handle: SourceHandle
  readonly axis: TableAxis
  readonly index: number
}

/** As many as office programs let people choose. */
const MOST_TRACKS = 75

export const tableCommands: CommandsOf<TableCommands> = {
  addTable(source, { slideHandle, ...table }) {
    requireFrame(table, "addTable")
    for (const count of [table.rowCount, table.columnCount]) {
      // 1 and 75 pass, while 0, 76, 2.5 and NaN do not.
      if (!(Number.isInteger(count) && count >= 1 && count <= MOST_TRACKS)) {
        throw new Error(`a table has from 1 to ${MOST_TRACKS} rows and columns`)
      }
    }
    return addTable(source, slideHandle.partPath, { ...table, ...wholeFrame(table) })
  },
  insertTableTrack(source, { handle, axis, index }) {
    requireIndex(index, "index")
    return insertTableTrack(source, handle, axis, index)
  },
  deleteTableTrack(source, { handle, axis, index }) {
    requireIndex(index, "index")
    return deleteTableTrack(source, handle, axis, index)
  },
  updateTableCellProperties(source, { handle, cells }) {
    for (const { rowIndex, cellIndex, set = {} } of cells) {
      requireIndex(rowIndex, "rowIndex")
      requireIndex(cellIndex, "cellIndex")
      // Takes the fill and the borders out so that margins remain, which are then checked under
      // whatever names they have. The fill goes on without a check here. A margin that is present
      // but undefined is refused, because Object.entries lists it.
      const { fill: _fill, borders = {}, ...margins } = set
      for (const [margin, width] of Object.entries(margins)) {
        requireInteger(width, "updateTableCellProperties", margin)
      }
      for (const [side, border] of Object.entries(borders)) {
        // An outline has to set something, so an empty object for one side refuses the whole
        // command.
        requireOutline(border, "updateTableCellProperties", `borders.${side}`)
      }
    }
    // Every cell has passed by now: a bad one at the end of the list stops the command before the
    // first is changed.
    return updateTableCellProperties(source, handle, cells)
  },
  setTableBorders(source, { handle, region, lines, outline }) {
    requireOutline(outline, "setTableBorders", "outline")
    return setTableBorders(source, handle, region, lines, outline)
  }
}

/**
 * Takes no command, so its message begins with the field and runCommand.ts puts the kind in front.
 * 0 passes, while -1, 1.5 and NaN do not.
 */
function requireIndex(value: number, field: string): void {
  if (!(Number.isSafeInteger(value) && value >= 0)) {
    throw new Error(`${field} must be a non-negative integer`)
  }
}
