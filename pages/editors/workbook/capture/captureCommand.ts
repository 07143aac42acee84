/*
 * Translates one mutation of the grid into changes for the spreadsheet file, or tells why that
 * can't be done. Events that are no edits, or only growth, are ignored first. For the rest, the
 * mutation's id picks a capturer, which gets the sheet and returns changes, or null for a payload
 * it can't read. Nothing is remembered between calls, so what an earlier command did to merges has
 * to come in with the capture.
 */
import {
  type CellPlace,
  haveCommonCells,
  type SpreadsheetRange,
  type SpreadsheetWorkbookChange
} from "#engines/spreadsheet/index.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"
import {
  type CapturedSheet,
  type CapturedWorkbook,
  type EditEvidence,
  findCapturedSheet
} from "./CapturedWorkbook.ts"
import { captureMovedStyles } from "./captureMove.ts"
import {
  captureUniverWorkbookChanges,
  type EditCaptureResult,
  IGNORED_UNIVER_EDIT_CAPTURE,
  rejectUniverEditCapture
} from "./captureResult.ts"
import {
  captureColumnVisibility,
  captureColumnWidths,
  captureFittedRows,
  captureRowHeights,
  captureRowVisibility
} from "./captureRowsAndColumns.ts"
import {
  captureNumberFormats,
  captureStyles,
  getNumberFormatRanges,
  toStyleChanges
} from "./captureStyles.ts"
import {
  isWorkbookEditMutation,
  type MutationEvent,
  type MutationParams,
  paramsOf
} from "./editMutations.ts"
import { createRowRuns, getMutationRanges } from "./ranges.ts"

interface CommandCapture {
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
  readonly restyledMasters: readonly CellPlace[] | null | undefined
}

/**
 * These are refused before the capturers are looked up, so that they get a reason of their own.
 */
const CONDITIONAL_FORMAT_MUTATION_IDS: ReadonlySet<string> = new Set([
  "sheet.mutation.add-conditional-rule",
  "sheet.mutation.delete-conditional-rule",
  "sheet.mutation.move-conditional-rule",
  "sheet.mutation.set-conditional-rule"
])

/** Null for what can't be read. */
type Captured = readonly SpreadsheetWorkbookChange[] | null

/** What a change of the grid is in the file. */
export function captureSpreadsheetUniverCommand(capture: CommandCapture): EditCaptureResult {
  const { event, contract, isGrowth, workbook, evidence } = capture
  // The first check also narrows the unknown event to the type that isGrowth and the lines below
  // rely on.
  if (!isWorkbookEditMutation(event, capture) || isGrowth(event)) return IGNORED_UNIVER_EDIT_CAPTURE
  if (CONDITIONAL_FORMAT_MUTATION_IDS.has(event.id)) {
    return rejectUniverEditCapture("conditional-format-change")
  }
  const { sheets } = contract
  // Built anew for each call, because the keys come from the contract and the entries for merges
  // read from this capture.
  const capturers: Readonly<
    Record<string, (params: MutationParams, sheet: CapturedSheet) => Captured>
  > = {
    [sheets.setRangeValues]: captureStyles,
    [sheets.addMerge]: (params, sheet) =>
      captureAddedMerges(params, sheet, capture.restyledMasters),
    [sheets.removeMerge]: (params, sheet) =>
      captureRemovedMerges(params, sheet, capture.removedMerges),
    [sheets.setNumberFormat]: (params, sheet) =>
      captureNumberFormats(getNumberFormatRanges(params), sheet, false),
    [sheets.removeNumberFormat]: (params, sheet) =>
      captureNumberFormats(getMutationRanges(params), sheet, true),
    [sheets.hideColumns]: (params, sheet) => captureColumnVisibility(params, sheet, false),
    [sheets.showColumns]: (params, sheet) => captureColumnVisibility(params, sheet, true),
    [sheets.hideRows]: (params, sheet) => captureRowVisibility(params, sheet, false),
    [sheets.showRows]: (params, sheet) => captureRowVisibility(params, sheet, true),
    [sheets.setColumnWidth]: captureColumnWidths,
    [sheets.setRowHeight]: captureRowHeights,
    [sheets.setRowAutoHeight]: captureFittedRows,
    [sheets.toggleGridlines]: captureGridlines
  }
  const params = paramsOf(event)
  // A move names a sheet on each of its two sides, so it must branch off before the lookup by a
  // single subUnitId.
  if (event.id === sheets.moveRange) return captureMovedStyles(params, workbook, evidence)
  const capturer = capturers[event.id]
  // An edit without a capturer is refused and not passed over, or the grid would show what the
  // file never gets.
  if (!capturer) return rejectUniverEditCapture("unsupported-mutation")
  const sheet = findCapturedSheet(workbook, params["subUnitId"], evidence)
  if (!sheet) return rejectUniverEditCapture("workbook-state-unavailable")
  if (event.id === sheets.addMerge && isMergeInTable(params, sheet)) {
    return rejectUniverEditCapture("merge-in-table")
  }
  // Null and an empty list differ: null is refused, while an empty list counts as captured with
  // nothing to save.
  const changes = capturer(params, sheet)
  return changes
    ? captureUniverWorkbookChanges(changes)
    : rejectUniverEditCapture("invalid-or-oversized-payload")
}

/** Other programs take a table with merged cells for a damaged one. */
function isMergeInTable(params: MutationParams, { grid }: CapturedSheet): boolean {
  // Ranges that can't be read count as none here; captureAddedMerges reads them again and refuses
  // them.
  const ranges = getMutationRanges(params) ?? []
  const tables = grid.getTableRanges()
  return ranges.some((range) => tables.some((table) => haveCommonCells(table, range)))
}

function captureAddedMerges(
  params: MutationParams,
  sheet: CapturedSheet,
  restyled: CommandCapture["restyledMasters"]
): Captured {
  const ranges = getMutationRanges(params)
  // Null means that nobody can tell which looks have changed, so the merge is refused. Undefined
  // only means that there are no looks to add.
  if (!ranges || restyled === null) return null
  return [
    { type: "add-merged-cells", sheetName: sheet.name, ranges },
    ...toStyleChanges(createRowRuns(restyled ?? []), sheet)
  ]
}

function captureRemovedMerges(
  params: MutationParams,
  { name: sheetName }: CapturedSheet,
  removed: CommandCapture["removedMerges"]
): Captured {
  // What the command before took away goes ahead of the mutation's own ranges, which serve only
  // when it is undefined. An empty list gives no change, and null refuses the edit.
  const ranges = removed === undefined ? getMutationRanges(params) : removed
  if (!ranges) return null
  return ranges.length === 0 ? [] : [{ type: "remove-merged-cells", sheetName, ranges }]
}

/**
 * Reads the state from the sheet's source and leaves the parameters alone, so it records what
 * holds at the time of capture.
 */
const captureGridlines = (_: MutationParams, { name, source }: CapturedSheet): Captured => [
  { type: "set-sheet-gridlines", sheetName: name, showGridlines: source.isGridlinesShown() }
]
