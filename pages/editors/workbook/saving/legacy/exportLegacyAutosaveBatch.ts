/*
 * Loads the base workbook, applies a batch of changes in order and puts the newly written file
 * into the folder. Each change answers whether it was written, and these answers decide between
 * "unchanged" and "applied" and make up the list of failures. Errors while loading or writing go
 * to the caller, and the folder passed in is then still the one to use.
 */
import { Workbook } from "@cj-tech-master/excelts"
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import {
  decodeWorkbookBase64,
  encodeWorkbookBase64,
  updateSpreadsheetWorkbookBase64
} from "../../../../documents/canvas-records/index.ts"
import type { AppliedTransaction } from "../applyAutosaveWorkbookEditTransaction.ts"
import { SpreadsheetCaptureError } from "../saveErrors.ts"
import type { LegacyTransaction } from "../transactions.ts"
import { applySpreadsheetWorkbookChange } from "./applySpreadsheetWorkbookChange.ts"
import { setsRichTextCellFont } from "./legacyTransactions.ts"
import { spellOutSharedFormulas } from "./spellOutSharedFormulas.ts"
import { createSpreadsheetWorkbookChangeApplyContext } from "./styleTargets.ts"

/** Writes the whole workbook anew, with a library that knows its cells and little more. */
export async function exportLegacyAutosaveBatch({
  baseWorkbookBase64,
  batch,
  folder
}: {
  readonly baseWorkbookBase64: string
  readonly batch: Pick<LegacyTransaction, "changes" | "richTextFontCells">
  readonly folder: CanvasFolder
}): Promise<AppliedTransaction> {
  if (setsRichTextCellFont(batch)) {
    throw new SpreadsheetCaptureError(
      "legacy-rich-text-font",
      "A text with several looks got another font, and nobody has read it since."
    )
  }
  const { changes } = batch
  const workbook = new Workbook()
  await workbook.xlsx.load(decodeWorkbookBase64(baseWorkbookBase64))
  // Has to come before the changes: overwriting the cell that holds a shared formula would take it
  // from the cells that refer to it.
  spellOutSharedFormulas(workbook)
  const context = createSpreadsheetWorkbookChangeApplyContext()
  // Every change gets its turn, also after one that failed, and the indexes stay those of the
  // batch.
  const applied = changes.map((change) => applySpreadsheetWorkbookChange(workbook, change, context))
  if (!applied.includes(true)) return { status: "unchanged", folder }
  const workbookBase64 = encodeWorkbookBase64(new Uint8Array(await workbook.xlsx.writeBuffer()))
  // A marker answers false but is no failure. Of a written value, a "clear-all" and a width of
  // NaN, two count as applied and the third is listed with index 2.
  const failedChanges = changes.flatMap((change, changeIndex) =>
    applied[changeIndex] || isMarker(change) ? [] : [{ changeIndex, changeType: change.type }]
  )
  return {
    status: "applied",
    folder: updateSpreadsheetWorkbookBase64({ folder, workbookBase64 }),
    applyResult: {
      totalChangeCount: changes.length,
      appliedChangeCount: changes.length - failedChanges.length,
      droppedChangeCount: 0,
      failedChanges
    }
  }
}

/** They say why cells have changed, and change none. */
const isMarker = ({ type }: SpreadsheetWorkbookChange): boolean =>
  type === "clear-all" || type === "move-range"
