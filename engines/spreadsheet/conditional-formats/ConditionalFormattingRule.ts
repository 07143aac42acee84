import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { SpreadsheetColor } from "../colours/SpreadsheetColor.ts"
import type { SourceDifferentialStyle } from "../styles/SourceStyles.ts"

/** Where a scale, bar or icon begins. */
export interface ConditionalFormattingValue {
  readonly type: string
  value?: string
  /** Whether a cell with just this value belongs to it. */
  readonly isInclusive: boolean
}

/** An icon that was chosen by itself: the first of its set is the lowest. */
export interface ConditionalFormattingIcon {
  readonly iconSet: string
  readonly iconId: number
}

/** A rule as the file has it. */
export interface ConditionalFormattingRule {
  readonly type: string
  /** The lowest comes first. */
  readonly priority: number
  readonly stopIfTrue: boolean
  ranges: readonly SpreadsheetRange[]
  readonly formulae: string[]
  formulaTextCodeUnits: number
  /** It has taken no more text, so its formulas are cut. */
  formulaTooLong: boolean
  /** The attributes that only some types have, as written. */
  readonly operator: string | undefined
  readonly text: string | undefined
  readonly timePeriod: string | undefined
  readonly rank: number
  readonly percent: boolean
  readonly bottom: boolean
  readonly aboveAverage: boolean
  readonly equalAverage: boolean
  readonly stdDev: number
  /** The place of its style in the styles part. */
  readonly styleIndex: number | undefined
  /** Newer rules bring their style along. */
  style?: SourceDifferentialStyle
  readonly values: ConditionalFormattingValue[]
  readonly colors: SpreadsheetColor[]
  showValue: boolean
  iconSet: string
  isReversed: boolean
  readonly icons: ConditionalFormattingIcon[]
  /** Of the newer rule that says more about this one. */
  extensionId?: string
}

/** What newer programs say of the bars of an older rule. */
export interface DataBarExtension {
  readonly id: string
  gradient: boolean
  negativeSameAsPositive: boolean
  negativeColor?: SpreadsheetColor
  readonly values: readonly ConditionalFormattingValue[]
}

/** What of the conditional formats isn't shown as the file has it. */
export type ConditionalFormattingIssue =
  | "conditional_formatting_invalid_range"
  | "conditional_formatting_limit_exceeded"
  | "conditional_formatting_unsupported_rule"
  | "conditional_formatting_missing_style"
