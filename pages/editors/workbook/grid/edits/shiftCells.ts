import { type ICellData, type IMutationInfo, ObjectMatrix, type Worksheet } from "@univerjs/core"
import {
  DeleteRangeMoveLeftCommand,
  DeleteRangeMoveUpCommand,
  type IAddWorksheetMergeMutationParams,
  type IInsertColMutationParams,
  type IInsertRowMutationParams,
  type IMoveRangeMutationParams,
  InsertColMutation,
  InsertRangeMoveDownCommand,
  InsertRangeMoveRightCommand,
  InsertRowMutation,
  MergeCellController,
  MoveRangeMutation
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import {
  EXCEL_LIMITS,
  formatRangeReference,
  isRangeWithin,
  type SpreadsheetRange,
  toCellRange
} from "#engines/spreadsheet/index.ts"
import { createUniverDisposables, type Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { Triggered } from "../../univer/trigger.ts"
import { cutsFixedRange } from "./filledRanges.ts"
import { toWrittenCells } from "./writtenCells.ts"

const INSERTIONS: ReadonlySet<string> = new Set([
  InsertRangeMoveDownCommand.id,
  InsertRangeMoveRightCommand.id
])
const REMOVALS: ReadonlySet<string> = new Set([
  DeleteRangeMoveUpCommand.id,
  DeleteRangeMoveLeftCommand.id
])
/** Until the end of the sheet, cells give way to others, or close up behind them. */
const SHIFTS: ReadonlySet<string> = new Set([...INSERTIONS, ...REMOVALS])

interface CellShifts {
  readonly api: FUniver
  /** By the ids of protected sheets. */
  readonly locks: ReadonlyMap<string, unknown>
  readonly onBlockedEdit: (trigger: string) => void
}

/** Lets cells make room for others, and close up behind them, as a file can hold it. */
export function shiftCells({ api, locks, onBlockedEdit }: CellShifts): Disposable {
  const disposables = createUniverDisposables()
  disposables.add(
    api.addEvent(api.Event.BeforeCommandExecute, (event) => {
      const workbook = api.getActiveWorkbook()
      if (!workbook || !SHIFTS.has(event.id)) return
      const isLocked = locks.has(workbook.getActiveSheet().getSheetId())
      if (!isLocked && !tearsRange(workbook, event)) return
      event.cancel = true
      onBlockedEdit(isLocked ? "locked_cells" : "formula_part")
    })
  )
  disposables.add(growAtEnd(api))
  disposables.add(keepOwnLook(api))
  dropRemovedMerges(api)
  disposables.add(moveFromStartToEnd(api))
  return disposables
}

/** What is selected, unless the command says so itself. */
function getShiftRange(
  workbook: FWorkbook,
  params: object | undefined
): SpreadsheetRange | undefined {
  const given = params && "range" in params ? (params.range as SpreadsheetRange) : null
  return given ?? workbook.getActiveRange()?.getRange()
}

/** Whether some cells of a formula would move, or go, and others stay. */
function tearsRange(
  workbook: FWorkbook,
  { id, params }: { readonly id: string; readonly params?: object }
): boolean {
  const range = getShiftRange(workbook, params)
  if (!range) return false
  const isUpOrDown = id === InsertRangeMoveDownCommand.id || id === DeleteRangeMoveUpCommand.id
  const moved = isUpOrDown
    ? { ...range, endRow: EXCEL_LIMITS.rows }
    : { ...range, endColumn: EXCEL_LIMITS.columns }
  const sheetId = workbook.getActiveSheet().getSheetId()
  return cutsFixedRange(workbook, sheetId, REMOVALS.has(id) ? [moved, range] : [moved])
}

/**
 * New cells look like those that give way to them. The grid would also give them what is only shown there, such as the
 * colours of a rule, for good.
 */
const keepOwnLook = (api: FUniver): Disposable => {
  let range: SpreadsheetRange | undefined
  let looks: ReadonlyMap<string, ICellData["s"]> = new Map()
  return api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    const workbook = INSERTIONS.has(event.id) ? api.getActiveWorkbook() : null
    if (workbook) {
      range = getShiftRange(workbook, event.params)
      looks = readLooks(workbook.getActiveSheet().getSheet(), range)
    }
    const { trigger = "" } = (event.params ?? {}) as Triggered
    const written = INSERTIONS.has(trigger) ? toWrittenCells(event) : null
    if (!written || !range) return
    const added = range
    new ObjectMatrix(written.cells).forValue((row, column, cell) => {
      const place = toCellRange(row, column)
      const isAdded = cell && "s" in cell && isRangeWithin(place, added)
      if (isAdded) cell.s = looks.get(formatRangeReference(place)) ?? null
    })
  })
}

function readLooks(
  sheet: Worksheet,
  range: SpreadsheetRange | undefined
): ReadonlyMap<string, ICellData["s"]> {
  const looks = new Map<string, ICellData["s"]>()
  if (!range) return looks
  const { startRow, startColumn, endRow, endColumn } = range
  for (let row = startRow; row <= Math.min(endRow, sheet.getLastRowWithContent()); row++) {
    for (let column = startColumn; column <= endColumn; column++) {
      const look = sheet.getCellRaw(row, column)?.s
      if (look) looks.set(formatRangeReference(toCellRange(row, column)), look)
    }
  }
  return looks
}

type MergeFollower = (
  edit: { readonly range: SpreadsheetRange },
  ...sheet: readonly string[]
) => Readonly<Record<"preRedos" | "redos" | "undos" | "preUndos", IMutationInfo[] | undefined>>

/** Merged cells that are removed are gone. The grid would merge those before them instead, and hide what they hold. */
function dropRemovedMerges(api: FUniver): void {
  const merges = getGridService(api, MergeCellController)
  for (const side of ["Up", "Left"]) {
    const name = `_handleDeleteRangeMove${side}Command`
    const follow = Reflect.get(merges, name) as MergeFollower
    const followOwn: MergeFollower = (edit, ...sheet) => {
      const steps = follow.call(merges, edit, ...sheet)
      const { startRow, startColumn, endRow, endColumn } = edit.range
      const rows = side === "Up" ? endRow - startRow + 1 : 0
      const columns = side === "Up" ? 0 : endColumn - startColumn + 1
      const isLeft = (moved: SpreadsheetRange): boolean => {
        const before = {
          startRow: moved.startRow + rows,
          startColumn: moved.startColumn + columns,
          endRow: moved.endRow + rows,
          endColumn: moved.endColumn + columns
        }
        return !isRangeWithin(before, edit.range)
      }
      // Those that move, and what takes that back.
      for (const { params } of [...(steps.redos ?? []), ...(steps.preUndos ?? [])]) {
        const moved = params as IAddWorksheetMergeMutationParams
        moved.ranges = moved.ranges.filter(isLeft)
      }
      return steps
    }
    Reflect.set(merges, name, followOwn)
  }
}

/** Where nothing stands behind inserted or removed cells, the grid moves a range that ends before it begins. */
const moveFromStartToEnd = (api: FUniver): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== MoveRangeMutation.id) return
    const { fromRange, toRange } = params as IMoveRangeMutationParams
    for (const range of [fromRange, toRange]) {
      range.endRow = Math.max(range.startRow, range.endRow)
      range.endColumn = Math.max(range.startColumn, range.endColumn)
    }
  })

type Growth = (IInsertRowMutationParams | IInsertColMutationParams) & Triggered

/**
 * Cells that move down may need a row more. The grid would insert it behind the last one in use, before empty ones, and
 * no record can hold that. At the grid's end it is nothing in the file.
 */
const growAtEnd = (api: FUniver): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== InsertRowMutation.id && id !== InsertColMutation.id) return
    const { trigger, subUnitId, range } = params as Growth
    const sheet = api.getActiveWorkbook()?.getSheetBySheetId(subUnitId)
    if (!sheet) return
    // The step that takes it back has the same range.
    if (trigger === InsertRangeMoveDownCommand.id) {
      range.endRow += sheet.getMaxRows() - range.startRow
      range.startRow = sheet.getMaxRows()
    }
    if (trigger === InsertRangeMoveRightCommand.id) {
      range.endColumn += sheet.getMaxColumns() - range.startColumn
      range.startColumn = sheet.getMaxColumns()
      // Of a sheet with one row in use, it would be the row below.
      range.startRow = Math.min(range.startRow, range.endRow)
    }
  })
