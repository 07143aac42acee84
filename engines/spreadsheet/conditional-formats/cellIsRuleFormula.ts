/*
 * Turns a comparison rule into a formula about the first cell of its ranges, or into nothing if
 * ranges, operands or a known operator are missing.
 */
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { toUniverFormula } from "../formulas/toUniverFormula.ts"
import type { ConditionalFormattingRule } from "./ConditionalFormattingRule.ts"
import { findFirstCell, toRuleFormula } from "./toRuleFormula.ts"

const SYMBOLS: ReadonlyMap<string, string> = new Map([
  ["lessThan", "<"],
  ["lessThanOrEqual", "<="],
  ["equal", "="],
  ["notEqual", "<>"],
  ["greaterThanOrEqual", ">="],
  ["greaterThan", ">"]
])

export const isComparison = (operator: string): boolean =>
  operator === "between" || operator === "notBetween" || SYMBOLS.has(operator)

/** What a rule that compares each cell with something says of the first one. */
export function cellIsRuleFormula(
  { formulae, operator = "" }: Pick<ConditionalFormattingRule, "formulae" | "operator">,
  ranges: readonly SpreadsheetRange[]
): string | undefined {
  if (ranges.length === 0) return undefined
  const { name: cell } = findFirstCell(ranges)
  // Anything behind the second formula is ignored.
  const [one, other] = formulae.map((formula) => toRuleFormula(formula, ranges))
  if (!one) return undefined
  if (operator === "between" || operator === "notBetween") {
    if (!other) return undefined
    // Both bounds belong to the range. For C2 with 1 and $A$1 this gives AND(C2>=1,C2<=$A$1), and
    // notBetween wraps it in NOT.
    const isBetween = `AND(${cell}>=${one},${cell}<=${other})`
    return toUniverFormula(operator === "between" ? isBetween : `NOT(${isBetween})`)
  }
  // An unknown or missing operator has no symbol, so nothing comes back.
  const symbol = SYMBOLS.get(operator)
  return symbol && toUniverFormula(`${cell}${symbol}${one}`)
}
