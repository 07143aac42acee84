/*
 * Names the three outcomes of capturing an edit and hands them on to a listener. Capturers build a
 * result with the helpers here, and handleUniverEditCaptureResult turns it into calls.
 */
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"

export type RejectionReason =
  | "invalid-or-oversized-payload"
  | "workbook-state-unavailable"
  | "conditional-format-change"
  | "merge-in-table"
  | "table-move"
  | "annotation-move"
  | "unsupported-mutation"

/** What an edit of the grid means for the file. */
export type EditCaptureResult =
  | { readonly kind: "ignored" }
  | { readonly kind: "rejected"; readonly reason: RejectionReason }
  | { readonly kind: "captured"; readonly changes: readonly SpreadsheetWorkbookChange[] }

export const IGNORED_UNIVER_EDIT_CAPTURE: EditCaptureResult = { kind: "ignored" }

export const rejectUniverEditCapture = (reason: RejectionReason): EditCaptureResult => ({
  kind: "rejected",
  reason
})

export const captureUniverWorkbookChanges = (
  changes: readonly SpreadsheetWorkbookChange[]
): EditCaptureResult => ({ kind: "captured", changes })

export interface EditListener {
  readonly onWorkbookChange: (changes: readonly SpreadsheetWorkbookChange[]) => void
  readonly onWorkbookChangeRejected: (reason: RejectionReason) => void
  /**
   * Gets the same changes as onWorkbookChange, right after it, and may be left out.
   */
  readonly onManualChange?: ((changes: readonly SpreadsheetWorkbookChange[]) => void) | undefined
}

export function handleUniverEditCaptureResult(
  result: EditCaptureResult,
  { onWorkbookChange, onWorkbookChangeRejected, onManualChange }: EditListener
): void {
  // A rejection passes on its reason alone. Captured changes that are empty call nobody, just like
  // an ignored edit, so listeners can count on at least one change.
  if (result.kind === "rejected") onWorkbookChangeRejected(result.reason)
  else if (result.kind === "captured" && result.changes.length > 0) {
    onWorkbookChange(result.changes)
    onManualChange?.(result.changes)
  }
}
