import type {
  CellPlace,
  SpreadsheetRange,
  WorkbookPatchSource,
  WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"
import { captureSpreadsheetUniverCommand } from "./captureCommand.ts"
import { captureContentChanges, type ValueChange } from "./captureContentChanges.ts"
import type { CapturedWorkbook, EditEvidence } from "./CapturedWorkbook.ts"
import { IGNORED_UNIVER_EDIT_CAPTURE, type EditCaptureResult } from "./captureResult.ts"
import { getStyledCells } from "./captureStyles.ts"
import { isCalculated, isWorkbookEditMutation, paramsOf } from "./editMutations.ts"
import { createUniverGridGrowth } from "./gridGrowth.ts"
import { boundsOf, isUniverRangeBounds } from "./ranges.ts"

type Before =
  | {
      readonly kind: "remove-merge"
      readonly sheetName: string
      readonly beforeMerges: readonly SpreadsheetRange[]
    }
  | {
      readonly kind: "add-merge-clear"
      readonly sheetName: string
      readonly beforeStyleByCell: ReadonlyMap<CellPlace, string>
    }

/** The grid's kinds of commands: what somebody does, and what that changes. */
const COMMAND = 0
const MUTATION = 2

/** Turns what people do in one mounted workbook into changes of its file. */
export type EditCapture = ReturnType<typeof createEditCapture>

export function createEditCapture(contract: SpreadsheetUniverContract, workbook: CapturedWorkbook) {
  const { sheets } = contract
  const { patchSource } = workbook
  const isGrowth = createUniverGridGrowth(contract, (id) => workbook.findSheet(id))
  const rules = { contract, mutationType: MUTATION, workbook }
  let before: Before | null = null
  /** A merge empties cells before it is there. Others write into thousands, whose looks nobody compares. */
  let isMerging = false
  /** What formulas have come to. A change of values doesn't say how it came about. */
  const calculated = new WeakSet<object>()

  const nameOf = (event: unknown): string | null => {
    const { subUnitId } = paramsOf(event)
    return typeof subUnitId === "string" ? (workbook.findSheet(subUnitId)?.name ?? null) : null
  }

  return {
    /** Whether a command that is about to run would change the workbook. */
    isEdit: (event: unknown): boolean =>
      isWorkbookEditMutation(event, rules) && event.id !== sheets.setSelections,

    /** Notes what can't be seen any more once the command has run. */
    recordBeforeCommand(event: unknown): void {
      if (!isRecord(event)) return
      const { id, type } = event
      if (isCalculated(event)) calculated.add(paramsOf(event))
      if (type === COMMAND) {
        before = null
        isMerging = id === sheets.addMergeCommand
      }
      const isClearing = isMerging && id === sheets.setRangeValues
      const sheetName = id === sheets.removeMerge || isClearing ? nameOf(event) : null
      const sheet = sheetName === null ? null : patchSource.getWorksheet(sheetName)
      if (sheetName === null || !sheet) return
      if (id === sheets.removeMerge) {
        const beforeMerges = sheet.getMergeData().map(boundsOf)
        before = { kind: "remove-merge", sheetName, beforeMerges }
        return
      }
      const cells = getStyledCells(paramsOf(event)["cellValue"])
      before = cells && {
        kind: "add-merge-clear",
        sheetName,
        beforeStyleByCell: new Map(cells.map((cell) => [cell, styleAt(sheet, cell)]))
      }
    },

    captureCommand(event: unknown, evidence: EditEvidence): EditCaptureResult {
      const id = isRecord(event) ? event["id"] : null
      const removed =
        id === sheets.removeMerge ? getRemovedMergeRanges(before, patchSource) : undefined
      const restyled =
        id === sheets.addMerge ? getRestyledMergeMasters(before, patchSource) : undefined
      if (id === sheets.removeMerge || id === sheets.addMerge) before = null
      return captureSpreadsheetUniverCommand({
        ...rules,
        event,
        evidence,
        isGrowth,
        removedMerges: removed,
        restyledMasters: restyled
      })
    },

    /** Whether no person has made a change, but a formula. */
    isOfFormulas: ({ params }: ValueChange): boolean => isRecord(params) && calculated.has(params),

    captureValueChange(change: ValueChange, evidence: EditEvidence): EditCaptureResult {
      if (isNonContentSheetValueMutationId(change.causedBy, contract)) {
        return IGNORED_UNIVER_EDIT_CAPTURE
      }
      return captureContentChanges(change, patchSource, evidence)
    }
  }
}

const toRangeKey = (range: SpreadsheetRange): string => JSON.stringify(boundsOf(range))

/** Null when a merge there is afterwards can't be read. */
function getRemovedMergeRanges(
  before: Before | null,
  patchSource: WorkbookPatchSource
): readonly SpreadsheetRange[] | null | undefined {
  if (before?.kind !== "remove-merge") return undefined
  const merges = patchSource.getWorksheet(before.sheetName)?.getMergeData()
  if (!merges?.every(isUniverRangeBounds)) return null
  const left = new Set(merges.map(toRangeKey))
  return before.beforeMerges.filter((range) => !left.has(toRangeKey(range)))
}

const styleAt = (sheet: WorksheetPatchSource, { row, column }: CellPlace): string =>
  JSON.stringify(sheet.getCellStyle(row, column))

/** Null when the sheet has gone. */
function getRestyledMergeMasters(
  before: Before | null,
  patchSource: WorkbookPatchSource
): readonly CellPlace[] | null | undefined {
  if (before?.kind !== "add-merge-clear") return undefined
  const sheet = patchSource.getWorksheet(before.sheetName)
  if (!sheet) return null
  return Array.from(before.beforeStyleByCell).flatMap(([cell, style]) =>
    styleAt(sheet, cell) === style ? [] : [cell]
  )
}

/** They tell that values have changed, though only the look of cells did. */
const isNonContentSheetValueMutationId = (
  id: string,
  { sheets }: SpreadsheetUniverContract
): boolean =>
  [
    sheets.addMerge,
    sheets.removeMerge,
    sheets.setRangeTheme,
    sheets.deleteRangeTheme,
    sheets.setColumnData,
    sheets.setRowData,
    sheets.setDefaultStyle
  ].includes(id)
