/*
 * Sums up the result of applying a batch of edits, as one status and as numbers of failures by
 * kind.
 */
import type { SpreadsheetEditBatchApplyResult } from "../saving/editBatch.ts"

export function getSpreadsheetEditBatchApplyStatus({
  appliedChangeCount,
  dropReason,
  droppedChangeCount,
  failedChanges
}: Pick<
  SpreadsheetEditBatchApplyResult,
  "appliedChangeCount" | "dropReason" | "droppedChangeCount" | "failedChanges"
>): "dropped" | "success" | "partial_failure" | "failure" {
  // Comes first: a single dropped change outweighs whatever was applied or failed.
  if (droppedChangeCount > 0) return "dropped"
  if (failedChanges.length === 0 && dropReason === undefined) return "success"
  // Reached with failed changes or a drop reason. Three applied and one failed is a partial
  // failure, none applied a failure.
  return appliedChangeCount > 0 ? "partial_failure" : "failure"
}

export function countFailedSpreadsheetEditsByKind(
  failedChanges: SpreadsheetEditBatchApplyResult["failedChanges"]
) {
  const count = (type: string) =>
    failedChanges.filter(({ changeType }) => changeType === type).length
  // The rest is found by subtracting these three, so the four numbers add up to all failed
  // changes, also when a new kind appears.
  const contents = count("set-cell-content")
  const styles = count("set-cell-style")
  const widths = count("set-column-width")
  return {
    failed_set_cell_content_count: contents,
    failed_set_cell_style_count: styles,
    failed_set_column_width_count: widths,
    failed_other_change_count: failedChanges.length - contents - styles - widths
  }
}
