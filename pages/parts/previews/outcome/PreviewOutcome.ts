/*
 * Describes how opening a file ended, and flattens that into properties for telemetry. The status
 * decides which other fields exist: an error carries its type, and a success may carry the first
 * view with the reason for it.
 */
import type { ParsedTable } from "../table/ParsedTable.ts"

/** What a text means, or the text itself. */
export type PreviewView = "rendered" | "source"

export interface InitialView {
  readonly view: PreviewView
  readonly reason: "search_match" | "too_long" | "saved" | "default"
}

/** What a table shows only in part. */
export type TableLimits = Pick<ParsedTable, "rowsTruncated" | "columnsTruncated"> &
  Partial<Pick<ParsedTable, "totalRows">>

/** What became of opening a file. */
export type PreviewOutcome =
  | { readonly status: "cancelled" }
  | { readonly status: "error"; readonly errorType: string }
  | {
      /**
       * Without a view for files that have no choice between rendered and source.
       */
      readonly status: "success"
      readonly view?: InitialView & { readonly limits?: TableLimits | undefined }
    }

export function outcomeProperties(outcome: PreviewOutcome): Record<string, string | boolean> {
  const { status } = outcome
  if (status === "cancelled") return { status }
  if (status === "error") return { status, error_type: outcome.errorType }
  // Keys that don't apply are left out, not sent as undefined.
  if (!outcome.view) return { status }
  const { view, reason, limits } = outcome.view
  return {
    status,
    view,
    view_reason: reason,
    ...(limits && {
      is_rows_truncated: limits.rowsTruncated,
      is_columns_truncated: limits.columnsTruncated
    })
  }
}
