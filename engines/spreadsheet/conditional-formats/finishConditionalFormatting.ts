/*
 * Turns the parsed rules of one worksheet into what the grid draws, in ascending order of
 * priority. A rule passes a budget check for ranges and cells and then toUniverRule, and one that
 * fails either is left out with an issue while the rest go on. The totals come from the caller and
 * grow here, so sheets that share one totals object also share its limits and its run of ids.
 */
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { XlsxReadLimits, XlsxReadTotals } from "../snapshot/XlsxReadLimits.ts"
import type { DifferentialStyleContext } from "./conditionalFormattingDxfStyle.ts"
import type { ConditionalFormattingIssue } from "./ConditionalFormattingRule.ts"
import { toUniverRule, type UniverRule } from "./toUniverRule.ts"
import type { XlsxConditionalFormattingReading } from "./XlsxConditionalFormattingReading.ts"

export interface UniverConditionalFormat {
  /** The only one in its workbook. */
  readonly cfId: string
  readonly ranges: readonly SpreadsheetRange[]
  readonly stopIfTrue: boolean
  readonly rule: UniverRule
}

export interface FinishedConditionalFormatting {
  /** The first has the last word. */
  readonly rules: readonly UniverConditionalFormat[]
  readonly issues: readonly ConditionalFormattingIssue[]
}

export interface ConditionalFormattingContext extends DifferentialStyleContext {
  readonly limits: XlsxReadLimits
  readonly totals: XlsxReadTotals
  /** Of the sheet in the grid, which has no cells for the rest of a rule's ranges. */
  readonly rowCount: number
  readonly columnCount: number
}

/** What the grid draws of the rules of a worksheet. */
export function finishConditionalFormatting(
  reading: XlsxConditionalFormattingReading,
  context: ConditionalFormattingContext
): FinishedConditionalFormatting {
  const { issues } = reading
  const { limits, totals } = context
  const inOrder = reading.rules.toSorted((one, other) => one.priority - other.priority)
  const rules = inOrder.flatMap((source): readonly UniverConditionalFormat[] => {
    const { ranges, stopIfTrue, formulaTooLong } = source
    if (ranges.length === 0 || formulaTooLong) return []
    const rangeTotal = totals.totalConditionalFormattingRuleRanges + ranges.length
    // Infinity lets the one check below stand for both limits, and spares counting cells once the
    // ranges alone are too many.
    const cellTotal =
      rangeTotal > limits.maximumConditionalFormattingRanges
        ? Infinity
        : ranges.reduce(
            (sum, range) => sum + countCells(range, context),
            totals.totalConditionalFormattingCells
          )
    if (cellTotal > limits.maximumConditionalFormattingCells) {
      issues.push("conditional_formatting_limit_exceeded")
      return []
    }
    const rule = toUniverRule(source, reading, context)
    if (!rule) {
      issues.push("conditional_formatting_unsupported_rule")
      return []
    }
    // Charged only after the conversion, so a rule that is left out uses up neither budget nor an
    // id.
    totals.totalConditionalFormattingRuleRanges = rangeTotal
    totals.totalConditionalFormattingCells = cellTotal
    const cfId = `rule-${++totals.totalConditionalFormattingRules}`
    return [{ cfId, ranges, stopIfTrue: stopIfTrue && rule.type === "highlightCell", rule }]
  })
  return { rules, issues }
}

function countCells(
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  { rowCount, columnCount }: ConditionalFormattingContext
): number {
  // The end is inclusive: rows 2 to 9 in a grid of 6 rows give min(10, 6) - 2 = 4. A range past
  // the grid's edge comes out negative, and each side is raised to 0 by itself, since two
  // negatives would multiply to a positive count.
  const rows = Math.min(endRow + 1, rowCount) - startRow
  const columns = Math.min(endColumn + 1, columnCount) - startColumn
  return Math.max(0, rows) * Math.max(0, columns)
}
