import {
  countSpreadsheetRepresentedCells,
  createUniverPatchSnapshot,
  type SpreadsheetWorkbookChange,
  toCellRange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import { createCellPlaces } from "../capture/ranges.ts"
import type { MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"
import type { UnfinishedCell } from "../typing/readUnfinishedCell.ts"
import { type EditedRanges, findEdited, joinEdited } from "./AwaitedResults.ts"
import type { CapturedTransaction } from "./transactions.ts"

/** What a page that ends would take with it. */
export interface UnsavedEdits extends Pick<CapturedTransaction, "changes"> {
  /** What the edits have put into the cells. Null without any. */
  readonly patchSnapshot: CapturedTransaction["patchSnapshot"] | null
  /** Edits that formulas have not followed yet, also those that the file has. */
  readonly awaited?: EditedRanges
}

/** What an earlier page has left. */
export interface LeftEdits {
  /** As the document has it now. */
  readonly workbookBase64: string
  /** Null when all of them are in it. */
  readonly edits: UnsavedEdits | null
}

/** More take too long to read at each edit. */
const MOST_KEPT_CELLS = 5000

/** Reads what the changes have put into the cells. Null for too many. */
export function readUnsavedEdits(
  { patchSource, formulas }: Pick<MountedSpreadsheet, "patchSource" | "formulas">,
  changes: readonly SpreadsheetWorkbookChange[],
  unfinished: UnfinishedCell | null,
  awaited: EditedRanges
): UnsavedEdits | null {
  const isShort =
    changes.length <= MOST_KEPT_CELLS &&
    countSpreadsheetRepresentedCells(changes) <= MOST_KEPT_CELLS
  if (!isShort) return null
  if (!unfinished) {
    return { changes, patchSnapshot: createUniverPatchSnapshot(patchSource, changes), awaited }
  }
  const written = placesOf(unfinished)
  const withCell = [...changes, ...written]
  return {
    changes: withCell,
    patchSnapshot: createUniverPatchSnapshot(withWritten(patchSource, unfinished), withCell),
    awaited: formulas.hasAny() ? joinEdited(awaited, findEdited(written)) : awaited
  }
}

const placesOf = ({
  sheetName,
  row,
  column
}: UnfinishedCell): readonly SpreadsheetWorkbookChange[] => {
  const cell = toCellRange(row, column)
  return [
    createCellPlaces("set-cell-content", sheetName, cell),
    createCellPlaces("set-cell-style", sheetName, cell)
  ]
}

/** Takes a cell for written in which somebody is still writing. */
function withWritten(
  patchSource: WorkbookPatchSource,
  { sheetName, row, column, data, style }: UnfinishedCell
): WorkbookPatchSource {
  const isCell = (otherRow: number, otherColumn: number): boolean =>
    otherRow === row && otherColumn === column
  return {
    ...patchSource,
    getWorksheet(name) {
      const sheet = patchSource.getWorksheet(name)
      if (!sheet || name !== sheetName) return sheet
      return {
        ...sheet,
        getCellData: (...place) => (isCell(...place) ? data : sheet.getCellData(...place)),
        getCellStyle: (...place) => (isCell(...place) ? style : sheet.getCellStyle(...place))
      }
    }
  }
}
