/*
 * Rewrites formulas after an edit has changed a table's column heads. Once a listed command has
 * ended, each table is searched for columns that have both an old and a new name; formulas in
 * cells and those kept elsewhere are then rewritten, and the old names are removed from the table.
 * The changes run at once and are also added to the undo step of the edit itself, so that undoing
 * it restores head and formulas together. This relies on that step being on top of the undo stack.
 */
import { type ICellData, type IMutationInfo, IUndoRedoService, type Nullable } from "@univerjs/core"
import {
  AutoFillCommand,
  ClearSelectionAllCommand,
  ClearSelectionContentCommand,
  FormulaDataModel,
  type IFormulaDataItem,
  type ISuperTable,
  MoveRangeCommand,
  PasteCommand,
  SetRangeValuesCommand,
  SetRangeValuesMutation,
  SetSuperTableMutation,
  SheetPasteShortKeyCommand
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { renameColumns, shiftFormula } from "#engines/spreadsheet/index.ts"
import type { Disposable } from "../../univer/disposables.ts"
import { toOwnSteps } from "../../univer/ownSteps.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { FollowingFormulas, Steps } from "./followingFormulas.ts"
import { getTables } from "./tables.ts"

/** All that write into heads. When they have ended, the last step to undo is theirs. */
const EDITS: ReadonlySet<string> = new Set([
  SetRangeValuesCommand.id,
  PasteCommand.id,
  SheetPasteShortKeyCommand.id,
  MoveRangeCommand.id,
  AutoFillCommand.id,
  ClearSelectionContentCommand.id,
  ClearSelectionAllCommand.id
])

/** Formulas go on to name a column of a table when somebody puts another name into its head. */
export function followColumnNames(
  api: FUniver,
  workbook: FWorkbook,
  following: FollowingFormulas
): Disposable {
  const undoRedo = getGridService(api, IUndoRedoService)
  return api.addEvent(api.Event.CommandExecuted, ({ id }) => {
    if (!EDITS.has(id)) return
    for (const [name, table] of getTables(workbook)) {
      const columns = findRenamed(workbook, table)
      if (columns.size === 0) continue
      const renamed = { unitId: workbook.getId(), name, table, columns }
      const { redos, undos } = changeFormulas(api, renamed, following)
      // These run directly and not as a new undo step, so the top element below is still that of
      // the edit.
      for (const step of redos) api.syncExecuteCommand(step.id, step.params)
      const edit = undoRedo.pitchTopUndoElement()
      edit?.redoMutations.push(...redos)
      edit?.undoMutations.push(...undos)
    }
  })
}

interface TableWithNewNames {
  readonly unitId: string
  readonly name: string
  readonly table: ISuperTable
  /**
   * From the old name to the new one.
   */
  readonly columns: ReadonlyMap<string, string>
}

function changeFormulas(
  api: FUniver,
  { unitId, name, table, columns }: TableWithNewNames,
  following: FollowingFormulas
): Steps {
  const write = (formula: string): string => renameColumns(formula, { name, columns })
  const cells = changeCells(api, unitId, write)
  const others = following.change(unitId, write)
  // The table's map holds old and new names side by side. Redo removes the old ones and undo the
  // new ones, each from a fresh copy, so either way one name per column remains.
  const forget = (names: Iterable<string>): IMutationInfo[] => {
    const titleMap = new Map(table.titleMap)
    for (const column of names) titleMap.delete(column)
    const params = { unitId, tableName: name, reference: { ...table, titleMap } }
    return toOwnSteps([{ id: SetSuperTableMutation.id, params }])
  }
  return {
    redos: [...cells.redos, ...others.redos, ...forget(columns.keys())],
    undos: [...cells.undos, ...others.undos, ...forget(columns.values())]
  }
}

/** By the old names. A column keeps one beside that of its head until formulas have followed. */
function findRenamed(
  workbook: FWorkbook,
  { sheetId, range, titleMap }: ISuperTable
): ReadonlyMap<string, string> {
  const sheet = workbook.getSheetBySheetId(sheetId)
  const headOf = (place: number): string | undefined =>
    sheet?.getRange(range.startRow, range.startColumn + place).getDisplayValue()
  // With Price and Cost both at place 0, the map has two names but one distinct place. Equal
  // counts mean that no column has a second name, which spares reading the heads.
  const columns = new Map<string, string>()
  // Most have one name each.
  if (new Set(titleMap.values()).size === titleMap.size) return columns
  for (const [name, place] of titleMap) {
    const head = headOf(place)
    // A name is old if the head shows another one that the map already has for the same place. A
    // head the map does not know yet is left alone.
    if (head !== undefined && head !== name && titleMap.get(head) === place) columns.set(name, head)
  }
  return columns
}

/**
 * Builds the steps for formulas in cells without running them. Sheets where nothing changes get
 * none.
 */
function changeCells(api: FUniver, unitId: string, write: (formula: string) => string): Steps {
  const steps: Steps = { redos: [], undos: [] }
  const sheets = getGridService(api, FormulaDataModel).getFormulaData()[unitId] ?? {}
  for (const [subUnitId, rows] of Object.entries(sheets)) {
    const written: Record<number, Record<number, ICellData>> = {}
    const before: Record<number, Record<number, ICellData>> = {}
    for (const [rowKey, cells] of Object.entries(rows ?? {})) {
      for (const [columnKey, item] of Object.entries<Nullable<IFormulaDataItem>>(cells ?? {})) {
        if (!item) continue
        const { f, si = null, x = 0, y = 0 } = item
        const isFirst = x === 0 && y === 0
        // A shared formula is moved to its own cell before it is compared: A1*2 read from two rows
        // further down is A3*2.
        const own = isFirst ? f : shiftFormula(f, y, x)
        const renamed = write(own)
        if (renamed === own) continue
        // Each rewritten cell gets its full formula and leaves its shared group. To undo, the
        // first cell gets back text and id, the others only the id, as they had no text of their
        // own.
        const [row, column] = [Number(rowKey), Number(columnKey)]
        ;(written[row] ??= {})[column] = { f: renamed, si: null }
        ;(before[row] ??= {})[column] = { f: isFirst ? f : null, si }
      }
    }
    if (Object.keys(written).length === 0) continue
    const toMutation = (cellValue: typeof written) => ({
      id: SetRangeValuesMutation.id,
      params: { unitId, subUnitId, cellValue }
    })
    steps.redos.push(toMutation(written))
    steps.undos.push(toMutation(before))
  }
  return steps
}
