import type {
  SpreadsheetRange,
  SpreadsheetWorkbookChange,
  WorkbookPatchSource,
  WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SpreadsheetUniverContract } from "../grid/univerContract.ts"
import {
  captureUniverWorkbookChanges,
  IGNORED_UNIVER_EDIT_CAPTURE,
  rejectUniverEditCapture,
  type EditCaptureResult
} from "./captureResult.ts"
import type { MutationEvent } from "./gridGrowth.ts"
import {
  readLegacyContents,
  readLegacyNumberFormats,
  readLegacyStylePatches,
  readLegacyStyles
} from "./legacyValues.ts"
import {
  createCellPlaces,
  createRowRuns,
  getBoundedUniverRanges,
  getRangeIndexes,
  getWrittenRanges,
  stackRowRuns,
  visitBoundedUniverSparseMatrix,
  type CellPosition
} from "./ranges.ts"

/** "places": a save reads the grid itself. "values": the records hold what is in the cells. */
export type EditEvidence = "places" | "values"

export interface GridSheet {
  readonly name: string
  getRowHeight(row: number): number
  getColumnWidth(column: number): number
  getRowCount(): number
  getColumnCount(): number
  hasTableIn(range: SpreadsheetRange): boolean
}

/** What a capture knows of the mounted workbook. */
export interface CapturedWorkbook {
  readonly id: string
  findSheet(sheetId: string): GridSheet | null
  readonly patchSource: WorkbookPatchSource
}

export interface CommandCapture {
  readonly event: unknown
  readonly evidence: EditEvidence
  readonly workbook: CapturedWorkbook
  readonly contract: SpreadsheetUniverContract
  /** The grid's kind of commands that change a document. */
  readonly mutationType: number
  readonly isGrowth: (event: MutationEvent) => boolean
  /** Merges that the command before has taken away. Undefined when it wasn't one of those, null when nobody can tell. */
  readonly removedMerges: readonly SpreadsheetRange[] | null | undefined
  /** Cells whose look a merge has changed. */
  readonly restyledMasters: readonly CellPosition[] | null | undefined
}

/** Changes that the grid makes for its formulas alone. */
const LOCAL_FORMULA_ENGINE_MUTATION_IDS: ReadonlySet<string> = new Set([
  "formula.mutation.set-formula-calculation-start",
  "formula.mutation.set-formula-calculation-notification",
  "formula.mutation.set-formula-calculation-result",
  "formula.mutation.set-array-formula-data",
  "formula.mutation.set-formula-data",
  "formula.mutation.set-image-formula-data",
  "formula.mutation.set-other-formula",
  "formula.mutation.remove-other-formula",
  // Whatever its name says, formulas of conditional formats come with it.
  "sheet.mutation.data-validation-formula-mark-dirty",
  "formula.mutation.set-feature-calculation",
  "formula.mutation.remove-feature-calculation",
  "formula.mutation.set-super-table",
  "formula.mutation.remove-super-table",
  "formula.mutation.set-super-table-option",
  "formula.mutation.register-function",
  "formula.mutation.unregister-function"
])
/** They change nothing, and come without the flag. */
const CALCULATION_MUTATION_IDS: ReadonlySet<string> = new Set([
  "formula.mutation.set-formula-calculation-stop",
  "formula.mutation.set-trigger-formula-calculation-start"
])

export const CONDITIONAL_FORMAT_MUTATION_IDS: ReadonlySet<string> = new Set([
  "sheet.mutation.add-conditional-rule",
  "sheet.mutation.delete-conditional-rule",
  "sheet.mutation.move-conditional-rule",
  "sheet.mutation.set-conditional-rule"
])

const optionsOf = (event: Readonly<Record<string, unknown>>): Readonly<Record<string, unknown>> =>
  isRecord(event["options"]) ? event["options"] : {}

const isLocalFormulaEngineMutation = (event: Readonly<Record<string, unknown>>): boolean => {
  const id = String(event["id"])
  if (CALCULATION_MUTATION_IDS.has(id)) return true
  return LOCAL_FORMULA_ENGINE_MUTATION_IDS.has(id) && optionsOf(event)["onlyLocal"] === true
}

/** Whether something has changed in this workbook that isn't the grid's own business. */
export function isWorkbookEditMutation(
  event: unknown,
  {
    contract,
    mutationType,
    workbook
  }: Pick<CommandCapture, "contract" | "mutationType" | "workbook">
): event is MutationEvent {
  if (!isRecord(event) || typeof event["id"] !== "string" || event["type"] !== mutationType) {
    return false
  }
  const params = isRecord(event["params"]) ? event["params"] : {}
  if (params["unitId"] !== undefined && params["unitId"] !== workbook.id) return false
  const { sheets } = contract
  if (event["id"] === sheets.setRangeValues && isCalculated(event)) return false
  if (event["id"] === sheets.setRowAutoHeight && optionsOf(event)["onlyLocal"] === true) {
    return false
  }
  // It comes with each height, and says nothing more.
  if (event["id"] === sheets.setRowIsAutoHeight) return false
  return !isLocalFormulaEngineMutation(event)
}

/** The results of formulas come like edits. */
export const isCalculated = (event: Readonly<Record<string, unknown>>): boolean =>
  optionsOf(event)["applyFormulaCalculationResult"] === true

type Params = Readonly<Record<string, unknown>>

/** What a change of the grid is in the file. */
export function captureSpreadsheetUniverCommand(capture: CommandCapture): EditCaptureResult {
  const { event, contract, isGrowth } = capture
  if (!isWorkbookEditMutation(event, capture) || isGrowth(event)) return IGNORED_UNIVER_EDIT_CAPTURE
  if (CONDITIONAL_FORMAT_MUTATION_IDS.has(event.id)) {
    return rejectUniverEditCapture("conditional-format-change")
  }
  const { sheets } = contract
  const capturers: Readonly<Record<string, (params: Params, sheet: SheetContext) => Captured>> = {
    [sheets.setRangeValues]: captureStyles,
    [sheets.addMerge]: (params, sheet) =>
      captureAddedMerges(params, sheet, capture.restyledMasters),
    [sheets.removeMerge]: (params, sheet) =>
      captureRemovedMerges(params, sheet, capture.removedMerges),
    [sheets.setNumberFormat]: (params, sheet) =>
      captureNumberFormats(getNumberFormatRanges(params), sheet, false),
    [sheets.removeNumberFormat]: (params, sheet) =>
      captureNumberFormats(rangesOf(params), sheet, true),
    [sheets.hideColumns]: (params, sheet) => captureColumnVisibility(params, sheet, false),
    [sheets.showColumns]: (params, sheet) => captureColumnVisibility(params, sheet, true),
    [sheets.hideRows]: (params, sheet) => captureRowVisibility(params, sheet, false),
    [sheets.showRows]: (params, sheet) => captureRowVisibility(params, sheet, true),
    [sheets.setColumnWidth]: captureColumnWidths,
    [sheets.setRowHeight]: captureRowHeights,
    [sheets.setRowAutoHeight]: captureFittedRows,
    [sheets.toggleGridlines]: captureGridlines
  }
  const params = isRecord(event.params) ? event.params : {}
  if (event.id === sheets.moveRange) return captureMovedStyles(params, capture)
  if (event.id === sheets.addMerge && isMergeInTable(params, capture.workbook)) {
    return rejectUniverEditCapture("merge-in-table")
  }
  const capturer = capturers[event.id]
  if (!capturer) return rejectUniverEditCapture("unsupported-mutation")
  const found = findSheet(capture.workbook, params["subUnitId"])
  if (!found) return rejectUniverEditCapture("workbook-state-unavailable")
  const changes = capturer(params, { ...found, evidence: capture.evidence })
  return changes
    ? captureUniverWorkbookChanges(changes)
    : rejectUniverEditCapture("invalid-or-oversized-payload")
}

/** Null for what can't be read. */
type Captured = readonly SpreadsheetWorkbookChange[] | null

interface SheetContext {
  readonly name: string
  readonly grid: GridSheet
  readonly source: WorksheetPatchSource
  readonly evidence: EditEvidence
}

function findSheet(
  workbook: CapturedWorkbook,
  sheetId: unknown
): Omit<SheetContext, "evidence"> | null {
  const grid = typeof sheetId === "string" ? workbook.findSheet(sheetId) : null
  const source = grid && workbook.patchSource.getWorksheet(grid.name)
  return grid && source ? { name: grid.name, grid, source } : null
}

/** Other programs take a table with merged cells for a damaged one. */
const isMergeInTable = (params: Params, workbook: CapturedWorkbook): boolean => {
  const sheet = findSheet(workbook, params["subUnitId"])
  return rangesOf(params)?.some((range) => sheet?.grid.hasTableIn(range)) ?? false
}

const rangesOf = ({ ranges }: Params, axis: "cells" | "rows" | "columns" = "cells") =>
  ranges === undefined ? [] : Array.isArray(ranges) ? getBoundedUniverRanges(ranges, axis) : null

function styleChangesOf(
  runs: readonly SpreadsheetRange[],
  { name, source, evidence }: SheetContext
): readonly SpreadsheetWorkbookChange[] {
  return runs.map((range) =>
    evidence === "places"
      ? createCellPlaces("set-cell-style", name, range)
      : readLegacyStyles(name, source, range)
  )
}

/** The cells that are emptied, or get another look. What they hold is told by the grid's event for values. */
export function getStyledCells(cellValue: unknown): readonly CellPosition[] | null {
  const cells: CellPosition[] = []
  const isRead = visitBoundedUniverSparseMatrix(cellValue, (cell, value) => {
    if (value !== null && !isRecord(value)) return false
    if (value === null || "s" in value) cells.push(cell)
    return true
  })
  return isRead ? cells : null
}

function captureStyles(params: Params, sheet: SheetContext): Captured {
  const { cellValue, isOverrideStyle } = params
  const cells = getStyledCells(cellValue)
  if (!cells) return null
  const runs = createRowRuns(cells)
  if (sheet.evidence === "places") return styleChangesOf(stackRowRuns(runs), sheet)
  return runs.map((range) =>
    readLegacyStylePatches(
      sheet.name,
      sheet.source,
      range,
      cellValue as Parameters<typeof readLegacyStylePatches>[3],
      isOverrideStyle === true
    )
  )
}

export function getUniverMoveRangeSides({ from, fromRange, to, toRange }: Params) {
  const source = readMoveSide(from, fromRange)
  const target = readMoveSide(to, toRange)
  return source && target ? { from: source, to: target } : null
}

function readMoveSide(side: unknown, sideRange: unknown) {
  if (!isRecord(side) || typeof side["subUnitId"] !== "string") return null
  const [range] = getBoundedUniverRanges([sideRange], "cells") ?? []
  return range ? { sheetId: side["subUnitId"], range } : null
}

function captureMovedStyles(
  params: Params,
  { workbook, evidence }: CommandCapture
): EditCaptureResult {
  const sides = getUniverMoveRangeSides(params)
  if (!sides) return rejectUniverEditCapture("invalid-or-oversized-payload")
  const changes: SpreadsheetWorkbookChange[] = []
  const names: string[] = []
  for (const { sheetId, range } of [sides.from, sides.to]) {
    const sheet = findSheet(workbook, sheetId)
    if (!sheet) return rejectUniverEditCapture("workbook-state-unavailable")
    names.push(sheet.name)
    changes.push(...styleChangesOf([range], { ...sheet, evidence }))
  }
  if (evidence === "places") {
    const [sheetName, toSheetName] = names as [string, string]
    changes.push({
      type: "move-range",
      sheetName,
      from: sides.from.range,
      toSheetName,
      to: sides.to.range
    })
  }
  return captureUniverWorkbookChanges(changes)
}

function captureAddedMerges(
  params: Params,
  sheet: SheetContext,
  restyled: CommandCapture["restyledMasters"]
): Captured {
  const ranges = rangesOf(params)
  if (!ranges || restyled === null) return null
  return [
    { type: "add-merged-cells", sheetName: sheet.name, ranges },
    ...styleChangesOf(createRowRuns(restyled ?? []), sheet)
  ]
}

function captureRemovedMerges(
  params: Params,
  { name: sheetName }: SheetContext,
  removed: CommandCapture["removedMerges"]
): Captured {
  const ranges = removed === undefined ? rangesOf(params) : removed
  if (!ranges) return null
  return ranges.length === 0 ? [] : [{ type: "remove-merged-cells", sheetName, ranges }]
}

export function getNumberFormatRanges({ values }: Params): readonly SpreadsheetRange[] | null {
  if (!isRecord(values)) return null
  const entries = Object.values(values).map((entry) =>
    isRecord(entry) && Array.isArray(entry["ranges"]) ? (entry["ranges"] as unknown[]) : null
  )
  return entries.includes(null) ? null : getBoundedUniverRanges(entries.flat(), "cells")
}

function captureNumberFormats(
  ranges: readonly SpreadsheetRange[] | null,
  { name, source, evidence }: SheetContext,
  isRemoval: boolean
): Captured {
  return (
    ranges &&
    ranges.map((range) =>
      evidence === "places"
        ? createCellPlaces("set-cell-style", name, range)
        : readLegacyNumberFormats(name, source, range, isRemoval)
    )
  )
}

function captureColumnVisibility(
  params: Params,
  { name: sheetName }: SheetContext,
  visible: boolean
): Captured {
  const ranges = rangesOf(params, "columns")
  return (
    ranges &&
    ranges.map(({ startColumn, endColumn }) => ({
      type: "set-column-visibility",
      sheetName,
      startColumn,
      endColumn,
      visible
    }))
  )
}

function captureRowVisibility(
  params: Params,
  { name: sheetName }: SheetContext,
  visible: boolean
): Captured {
  const ranges = rangesOf(params, "rows")
  return (
    ranges &&
    ranges.map(({ startRow, endRow }) => ({
      type: "set-row-visibility",
      sheetName,
      startRow,
      endRow,
      visible
    }))
  )
}

function captureColumnWidths(params: Params, { name: sheetName, grid }: SheetContext): Captured {
  const ranges = rangesOf(params, "columns")
  return (
    ranges &&
    getRangeIndexes(ranges, "columns").map((column) => ({
      type: "set-column-width",
      sheetName,
      column,
      widthPixels: grid.getColumnWidth(column)
    }))
  )
}

const toRowHeights = (
  rows: readonly number[],
  { name: sheetName, grid }: SheetContext
): readonly SpreadsheetWorkbookChange[] =>
  rows.map((row) => ({
    type: "set-row-height",
    sheetName,
    row,
    heightPixels: grid.getRowHeight(row)
  }))

function captureRowHeights(params: Params, sheet: SheetContext): Captured {
  const ranges = rangesOf(params, "rows")
  return ranges && toRowHeights(getRangeIndexes(ranges, "rows"), sheet)
}

function captureFittedRows({ rowsAutoHeightInfo }: Params, sheet: SheetContext): Captured {
  if (!Array.isArray(rowsAutoHeightInfo)) return null
  const rows = (rowsAutoHeightInfo as unknown[]).map((info) =>
    isRecord(info) ? info["row"] : null
  )
  return rows.every((row) => typeof row === "number") ? toRowHeights(rows, sheet) : null
}

const captureGridlines = (_: Params, { name: sheetName, source }: SheetContext): Captured => [
  { type: "set-sheet-gridlines", sheetName, showGridlines: source.isGridlinesShown() }
]

/** A change of values names the ranges where it happened. */
export interface ValueChange {
  readonly effectedRanges: readonly {
    getRange(): SpreadsheetRange
    getSheetName(): string
  }[]
  readonly causedBy: string
  /** Of the change that caused it. */
  readonly params?: unknown
}

/** The cells that it writes, for each of its ranges. */
function getWrittenCells(params: unknown): readonly unknown[] {
  if (!isRecord(params)) return []
  const { cellValue, from, to } = params
  return isRecord(from) && isRecord(to) ? [from["value"], to["value"]] : [cellValue]
}

export function captureContentChanges(
  { effectedRanges, params }: Omit<ValueChange, "causedBy">,
  patchSource: WorkbookPatchSource,
  evidence: EditEvidence
): EditCaptureResult {
  const changes: SpreadsheetWorkbookChange[] = []
  const written = getWrittenCells(params)
  for (const [index, place] of effectedRanges.entries()) {
    const name = place.getSheetName()
    const sheet = patchSource.getWorksheet(name)
    if (!sheet) return rejectUniverEditCapture("workbook-state-unavailable")
    const ranges = getWrittenRanges(place.getRange(), written[index])
    if (!ranges) return rejectUniverEditCapture("invalid-or-oversized-payload")
    for (const range of ranges) {
      changes.push(
        evidence === "places"
          ? createCellPlaces("set-cell-content", name, range)
          : readLegacyContents(name, sheet, range)
      )
    }
  }
  return captureUniverWorkbookChanges(changes)
}
