/*
 * Turns what was found wrong in a workbook into a list of codes with counts. Reasons of drawing
 * warnings are translated through a fixed table and tallied, while issues of conditional
 * formatting become a single entry with their number. Paths and other details are dropped on the
 * way. Without findings the lists are empty.
 */
import type { ConditionalFormattingIssue } from "../conditional-formats/ConditionalFormattingRule.ts"
import type {
  SpreadsheetDrawingWarning,
  SpreadsheetDrawingWarningReason
} from "../drawings/SpreadsheetDrawings.ts"

/** What of a workbook isn't shown. */
export const SPREADSHEET_IMPORT_WARNING_CODES = [
  "drawing_discovery_failed",
  "drawing_not_displayed",
  "chart_not_displayed",
  "image_not_displayed",
  "text_box_not_displayed",
  "comments_not_displayed",
  "conditional_formatting_not_displayed"
] as const
export type SpreadsheetImportWarningCode = (typeof SPREADSHEET_IMPORT_WARNING_CODES)[number]

export interface SpreadsheetImportWarning {
  readonly code: SpreadsheetImportWarningCode
  /**
   * At least 1, as a code that never occurred gets no entry.
   */
  readonly count: number
}

/**
 * The `Record` type demands a code for each reason, so a new reason doesn't compile until it has
 * one. Both image reasons share a code and are counted together.
 */
const CODES: Readonly<Record<SpreadsheetDrawingWarningReason, SpreadsheetImportWarningCode>> = {
  "drawing-unreadable": "drawing_not_displayed",
  "chart-unreadable": "chart_not_displayed",
  "image-unreadable": "image_not_displayed",
  "image-outside": "image_not_displayed",
  "text-box-unreadable": "text_box_not_displayed",
  comments: "comments_not_displayed"
}

export interface DrawingDiscoveryOutcome {
  /** Nothing was found, whatever there is. */
  readonly extensionFailed: boolean
  readonly warnings: readonly SpreadsheetDrawingWarning[]
}

/** How often each code occurs, in the order in which they do. */
export function createSpreadsheetDrawingDiscoveryWarnings({
  extensionFailed,
  warnings
}: DrawingDiscoveryOutcome): readonly SpreadsheetImportWarning[] {
  const counts = new Map<SpreadsheetImportWarningCode, number>()
  // Set before the loop because a map keeps the order of insertion, which puts this code first.
  // The 1 stands for the failed search, not for a number of drawings.
  if (extensionFailed) counts.set("drawing_discovery_failed", 1)
  for (const { reason } of warnings) {
    const code = CODES[reason]
    counts.set(code, (counts.get(code) ?? 0) + 1)
  }
  return Array.from(counts, ([code, count]) => ({ code, count }))
}

/** Whatever is wrong with a rule, cells don't look as they should. */
export const createConditionalFormattingWarnings = (
  issues: readonly ConditionalFormattingIssue[]
): readonly SpreadsheetImportWarning[] =>
  issues.length === 0
    ? []
    : [{ code: "conditional_formatting_not_displayed", count: issues.length }]
