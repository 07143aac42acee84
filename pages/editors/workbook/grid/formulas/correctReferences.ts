import type { IRange, Workbook } from "@univerjs/core"
import {
  LexerTreeBuilder,
  UpdateDefinedNameController,
  UpdateFormulaController
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import {
  type CellMove,
  type CellShift,
  EXCEL_LIMITS,
  followCells,
  insertCells,
  isRangeWithin,
  moveCells,
  removeCells,
  type SheetRange,
  type SpreadsheetRange,
  shiftFormula,
  toCellRange
} from "#engines/spreadsheet/index.ts"
import { allowOwnSteps } from "../../univer/ownSteps.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { FollowingAnnotations } from "./followingAnnotations.ts"
import type { FollowingFormulas, Steps } from "./followingFormulas.ts"
import { createFollowingRules } from "./followingRules.ts"
import { splitTypedFormula } from "./splitTypedFormula.ts"

/** What somebody does to cells, as the grid tells those who keep formulas. */
interface CellEdit {
  readonly type: number
  readonly unitId: string
  readonly sheetId: string
  /** Of cells that are inserted or removed. */
  readonly range?: IRange
  /** Of cells that are moved. */
  readonly from?: IRange
  readonly to?: IRange
  readonly targetSheetId?: string
}
const MOVE = 0
const REMOVE_AND_MOVE_LEFT = 7
const REMOVE_AND_MOVE_UP = 8
const INSERT_AND_MOVE_DOWN = 9
const INSERT_AND_MOVE_RIGHT = 10

/** A formula that several cells share is written for the first of them. It stands so many columns and rows before. */
interface FormulaItem {
  readonly f: string
  readonly si?: string
  readonly x?: number
  readonly y?: number
}

/** By workbook, sheet, row and column. */
type Formulas<Item> = Record<string, Record<string, Record<number, Record<number, Item>>>>

/** Gives the formulas that cells have after an edit, where they were before: only those that are others. */
type FormulaFollower = (
  formulas: Formulas<FormulaItem | null>,
  sheetNames: unknown,
  edit: CellEdit
) => { readonly newFormulaData: Formulas<Pick<FormulaItem, "f">> }

type NameFollower = (workbook: Workbook, edit: CellEdit) => Steps

/**
 * Where cells are copied or moved, formulas have to name others. The grid takes spaces and quotes in them for something
 * else, and then writes half a range or a broken text.
 */
export function correctReferences(
  api: FUniver,
  workbook: FWorkbook,
  following: FollowingFormulas,
  annotations: FollowingAnnotations
): void {
  allowOwnSteps(api)
  const lexer = getGridService(api, LexerTreeBuilder)
  lexer.sequenceNodesBuilder = splitTypedFormula
  lexer.moveFormulaRefOffset = (formula, columns, rows) =>
    shiftFormula(formula, rows, columns, "lose")

  const findSheet = (sheetId: string): FWorksheet | null | undefined =>
    api.getActiveWorkbook()?.getSheetBySheetId(sheetId)
  const nameOf = (sheetId: string): string => findSheet(sheetId)?.getSheetName() ?? ""
  const formulas = getGridService(api, UpdateFormulaController)
  const follow = Reflect.get(formulas, "_getFormulaReferenceMoveInfo") as FormulaFollower
  const followOwn: FormulaFollower = (all, sheetNames, edit) => {
    const shift = toCellMove(edit, findSheet)?.shift
    if (!shift) return follow.call(formulas, all, sheetNames, edit)
    const newFormulaData: Formulas<Pick<FormulaItem, "f">> = {}
    const put = (sheetId: string, row: number, column: number, f: string): void => {
      const sheets = (newFormulaData[edit.unitId] ??= {})
      ;((sheets[sheetId] ??= {})[row] ??= {})[column] = { f }
    }
    for (const [id, own] of Object.entries(all[edit.unitId] ?? {})) {
      const sheet = { id, name: nameOf(id), formulas: own }
      for (const { row, column, formula, place } of followSheet(sheet, edit, shift)) {
        if (place.sheetName === sheet.name) put(id, row, column, formula)
        else put(edit.targetSheetId!, place.startRow, place.startColumn, formula)
      }
    }
    return { newFormulaData }
  }
  Reflect.set(formulas, "_getFormulaReferenceMoveInfo", followOwn)

  const followRules = createFollowingRules(api, workbook)
  const names = getGridService(api, UpdateDefinedNameController)
  const followNames = Reflect.get(names, "_getUpdateDefinedNameMutations") as NameFollower
  const followOwnNames: NameFollower = (unit, edit) => {
    const move = toCellMove(edit, findSheet)
    if (!move) return followNames.call(names, unit, edit)
    const own = following.change(edit.unitId, (formula) =>
      followCells(formula, EVERYWHERE, move.shift)
    )
    const all = [own, annotations.change(move), followRules(move)]
    return {
      redos: all.flatMap(({ redos }) => redos),
      undos: all.flatMap(({ undos }) => undos)
    }
  }
  Reflect.set(names, "_getUpdateDefinedNameMutations", followOwnNames)
}

interface Sheet {
  readonly id: string
  readonly name: string
  readonly formulas: Readonly<Record<number, Readonly<Record<number, FormulaItem | null>>>>
}

interface FollowedFormula {
  readonly row: number
  readonly column: number
  readonly formula: string
  /** Where its cell is now. */
  readonly place: SheetRange
}

/** Those formulas of a sheet that have to be written anew. */
function followSheet(
  { id, name, formulas }: Sheet,
  { type, sheetId, to, targetSheetId = sheetId }: CellEdit,
  shift: CellShift
): readonly FollowedFormula[] {
  const isOverwritten = (cell: SpreadsheetRange): boolean =>
    type === MOVE && id === targetSheetId && to !== undefined && isRangeWithin(cell, to)
  const followed: (FollowedFormula & { readonly isNew: boolean; readonly shared?: string })[] = []
  /** Others read these formulas from a cell that has them no more. */
  const orphaned = new Set<string>()
  for (const [rowKey, cells] of Object.entries(formulas)) {
    for (const [columnKey, item] of Object.entries(cells)) {
      if (!item) continue
      const [row, column] = [Number(rowKey), Number(columnKey)]
      const { f, si, x = 0, y = 0 } = item
      const isFirst = x === 0 && y === 0
      const own = isFirst ? f : shiftFormula(f, y, x)
      const cell = toCellRange(row, column)
      const place = shift({ ...cell, sheetName: name })
      const isMoved =
        place?.sheetName !== name || place.startRow !== row || place.startColumn !== column
      const isGone = !place || (!isMoved && isOverwritten(cell))
      const formula = place
        ? followCells(own, { before: name, after: place.sheetName }, shift)
        : own
      const isNew = formula !== own || (si !== undefined && isMoved)
      if (si !== undefined && isFirst && (isNew || isGone)) orphaned.add(si)
      if (isGone) continue
      followed.push({ row, column, formula, place, isNew, ...(si !== undefined && { shared: si }) })
    }
  }
  return followed.filter(({ isNew, shared }) => isNew || (shared && orphaned.has(shared)))
}

/** A name says for each of its cells on which sheet they are. */
const EVERYWHERE = { before: "", after: "" }

/** Whole columns and rows go on behind the last cell of the grid, and formulas name them so. */
const toFileEnd = (range: IRange, sheet: FWorksheet): IRange => ({
  ...range,
  ...(range.startRow === 0 &&
    range.endRow >= sheet.getMaxRows() - 1 && { endRow: EXCEL_LIMITS.rows - 1 }),
  ...(range.startColumn === 0 &&
    range.endColumn >= sheet.getMaxColumns() - 1 && { endColumn: EXCEL_LIMITS.columns - 1 })
})

/** Null for what moves no cells. */
function toCellMove(
  { type, sheetId, range, from, to, targetSheetId }: CellEdit,
  findSheet: (sheetId: string) => FWorksheet | null | undefined
): CellMove | null {
  const sheet = findSheet(sheetId)
  if (!sheet) return null
  const sheetName = sheet.getSheetName()
  if (type === MOVE && from && to) {
    const toName = findSheet(targetSheetId ?? sheetId)?.getSheetName() ?? sheetName
    const movable = { ...toFileEnd(from, sheet), sheetName }
    const shift = moveCells(movable, { ...to, sheetName: toName })
    const overwritten = shift(movable)
    return { shift, movable, ...(overwritten && { overwritten }) }
  }
  const at = range && { ...range, sheetName }
  if (!at) return null
  const inColumns = { ...at, startRow: 0, endRow: EXCEL_LIMITS.rows - 1 }
  const inRows = { ...at, startColumn: 0, endColumn: EXCEL_LIMITS.columns - 1 }
  if (type === REMOVE_AND_MOVE_LEFT) return { shift: removeCells(at, "columns"), movable: inRows }
  if (type === REMOVE_AND_MOVE_UP) return { shift: removeCells(at, "rows"), movable: inColumns }
  if (type === INSERT_AND_MOVE_DOWN) return { shift: insertCells(at, "rows"), movable: inColumns }
  return type === INSERT_AND_MOVE_RIGHT
    ? { shift: insertCells(at, "columns"), movable: inRows }
    : null
}
