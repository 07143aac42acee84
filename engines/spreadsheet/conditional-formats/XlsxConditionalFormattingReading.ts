import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { StylesReader } from "../styles/readStyles.ts"
import type {
  ConditionalFormattingIssue,
  ConditionalFormattingRule,
  ConditionalFormattingValue,
  DataBarExtension
} from "./ConditionalFormattingRule.ts"

/** The conditional formats of a worksheet while it is read. */
export interface XlsxConditionalFormattingReading {
  /** Of the open block. In newer blocks they come behind the rules. */
  currentRanges: readonly SpreadsheetRange[] | undefined
  currentRule: ConditionalFormattingRule | undefined
  /** The place of the open formula in its rule. */
  currentFormulaIndex: number | undefined
  /** The value whose formula is open. */
  currentValue: ConditionalFormattingValue | undefined
  /** The text so far, while one is read that names a newer rule, or the ranges of a newer block. */
  currentX14RuleId: string | undefined
  currentX14Ranges: string | undefined
  /** Newer rules that only say more about an older one. */
  readonly x14RuleIds: Set<string>
  currentDataBarExtension: DataBarExtension | undefined
  readonly dataBarExtensions: Map<string, DataBarExtension>
  /** Reads the style within an open newer rule. */
  currentStyle: StylesReader | undefined
  readonly rules: ConditionalFormattingRule[]
  /** Of the open newer block, which has no ranges yet. */
  readonly x14Rules: ConditionalFormattingRule[]
  readonly issues: ConditionalFormattingIssue[]
}

export const createConditionalFormattingReading = (): XlsxConditionalFormattingReading => ({
  currentRanges: undefined,
  currentRule: undefined,
  currentFormulaIndex: undefined,
  currentValue: undefined,
  currentX14RuleId: undefined,
  currentX14Ranges: undefined,
  x14RuleIds: new Set(),
  currentDataBarExtension: undefined,
  dataBarExtensions: new Map(),
  currentStyle: undefined,
  rules: [],
  x14Rules: [],
  issues: []
})
