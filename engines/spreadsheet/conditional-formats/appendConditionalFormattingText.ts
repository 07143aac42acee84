/*
 * Adds a piece of text to whatever is open in the reading: the id of a newer rule, or else the
 * open formula.
 */
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import type { XlsxReadLimits, XlsxReadTotals } from "../snapshot/XlsxReadLimits.ts"
import type { XlsxConditionalFormattingReading } from "./XlsxConditionalFormattingReading.ts"

/** A rule whose formulas are too long takes no more of them. */
export function appendConditionalFormattingText(
  reading: XlsxConditionalFormattingReading,
  text: string,
  limits: XlsxReadLimits,
  totals: XlsxReadTotals
): void {
  // An id counts towards no limit.
  if (reading.currentX14RuleId !== undefined) {
    reading.currentX14RuleId += text
    return
  }
  const { currentRule: rule, currentFormulaIndex: index, issues } = reading
  if (!rule || index === undefined || rule.formulaTooLong) return
  // Counted over all formulas of the rule together, in UTF-16 code units.
  const ruleLength = rule.formulaTextCodeUnits + text.length
  const totalLength = totals.totalConditionalFormattingFormulaCodeUnits + text.length
  if (ruleLength > EXCEL_LIMITS.formulaCharacters) {
    rule.formulaTooLong = true
    issues.push("conditional_formatting_unsupported_rule")
  } else if (totalLength > limits.maximumConditionalFormattingFormulaCodeUnits) {
    rule.formulaTooLong = true
    issues.push("conditional_formatting_limit_exceeded")
  } else {
    // The counts grow only with text that is kept. With a total limit of 4, "A1=1" fits, but "&2"
    // would make 6: it is left out and the rule is marked as cut.
    rule.formulaTextCodeUnits = ruleLength
    totals.totalConditionalFormattingFormulaCodeUnits = totalLength
    rule.formulae[index] += text
  }
}
