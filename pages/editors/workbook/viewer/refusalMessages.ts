/*
 * Turns the reason for refusing a workbook into a translated sentence. Two reasons are message
 * keys themselves, and the others go through a switch that adds the limit that was passed.
 */
import { SPREADSHEET_PREVIEW_LIMITS } from "#engines/spreadsheet/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import type { SpreadsheetRefusal } from "../reading/loadSpreadsheet.ts"

type Translate = ReturnType<typeof useTranslations<"Spreadsheet">>

/**
 * The comparison narrows `reason` to the two literals, which is why it can be used as a key
 * directly.
 */
export const toRefusalMessage = (t: Translate, reason: SpreadsheetRefusal): string =>
  reason === "damaged" || reason === "failed"
    ? t(reason)
    : getSpreadsheetPreviewTooLargeMessage(t, reason)

function getSpreadsheetPreviewTooLargeMessage(t: Translate, reason: SpreadsheetRefusal): string {
  const limits = SPREADSHEET_PREVIEW_LIMITS
  // Numbers come from the shared limits, so a changed limit also changes its message.
  // "sheet_count_exceeded", for one, gives "too_large_sheet_count" with `limits.sheetCount`.
  switch (reason) {
    case "column_count_exceeded":
      return t("too_large_column_count", { limit: limits.columnCountPerSheet })
    case "row_count_exceeded":
      return t("too_large_row_count", { limit: limits.rowCountPerSheet })
    case "sheet_cell_count_exceeded":
      return t("too_large_sheet_cell_count", { limit: limits.nonEmptyCellsPerSheet })
    case "sheet_count_exceeded":
      return t("too_large_sheet_count", { limit: limits.sheetCount })
    case "total_cell_count_exceeded":
      return t("too_large_total_cell_count", { limit: limits.totalNonEmptyCells })
    // Reasons without a limit of their own get a sentence without a number.
    default:
      return t("too_large")
  }
}
