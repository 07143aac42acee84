/*
 * Turns a rule's written list of references into ranges cut to the sheet limits, and counts them
 * against a total that the caller keeps across calls. Problems are added to the issues passed in,
 * and the ranges that could be read are still returned.
 */
import { parseRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { XlsxReadLimits, XlsxReadTotals } from "../snapshot/XlsxReadLimits.ts"
import type { XlsxConditionalFormattingReading } from "./XlsxConditionalFormattingReading.ts"

/** Of a list such as "A1:B7 D2". What can't be read is missing alone. */
export function readConditionalFormattingRanges(
  { issues }: Pick<XlsxConditionalFormattingReading, "issues">,
  sqref: string,
  limits: XlsxReadLimits,
  totals: XlsxReadTotals
): readonly SpreadsheetRange[] {
  const references = sqref.split(/\s+/).filter((reference) => reference !== "")
  const parsed = references.flatMap((reference) => parseRangeReference(reference) ?? [])
  if (references.length === 0 || parsed.length < references.length) {
    issues.push("conditional_formatting_invalid_range")
  }
  const ranges: SpreadsheetRange[] = []
  for (const { startRow, startColumn, endRow, endColumn } of parsed) {
    // A range that starts past the limits drops out before it is counted, and raises no issue.
    if (startRow >= limits.maximumRowCount || startColumn >= limits.maximumColumnCount) continue
    if (totals.totalConditionalFormattingRanges >= limits.maximumConditionalFormattingRanges) {
      issues.push("conditional_formatting_limit_exceeded")
      break
    }
    totals.totalConditionalFormattingRanges++
    // With a maximumRowCount of 1000, an endRow of 4999 becomes 999.
    ranges.push({
      startRow,
      startColumn,
      endRow: Math.min(endRow, limits.maximumRowCount - 1),
      endColumn: Math.min(endColumn, limits.maximumColumnCount - 1)
    })
  }
  return ranges
}
