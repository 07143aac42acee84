/*
 * Picks the sentence that tells which limits cut a table, from the two flags that came with it.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TableLimits } from "../outcome/PreviewOutcome.ts"
import { MAX_TABLE_COLUMNS, MAX_TABLE_ROWS } from "./ParsedTable.ts"

/** What a table leaves out, in words. Null when it is complete. */
export function useTableTruncationNote({
  totalRows = 0,
  rowsTruncated,
  columnsTruncated
}: TableLimits): string | null {
  const t = useTranslations("Previews")
  const limits = { rows: MAX_TABLE_ROWS, columns: MAX_TABLE_COLUMNS, total: totalRows }
  // Both flags are asked first, or a table cut both ways would be told to lack rows alone.
  if (rowsTruncated && columnsTruncated) return t("table_truncated", limits)
  if (rowsTruncated) return t("table_rows_truncated", limits)
  return columnsTruncated ? t("table_columns_truncated", limits) : null
}
