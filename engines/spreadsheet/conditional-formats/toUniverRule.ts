/*
 * Translates one parsed rule into the shape that the grid takes. Colour scales, data bars and icon
 * sets have converters of their own; other types become a highlight, made of a condition and a
 * style. A condition uses the grid's own comparison where one fits and falls back on a formula
 * elsewhere. Undefined travels up from any helper to toUniverRule, whose caller then drops the
 * rule as a whole, so no half-converted rule gets out.
 */
import type { IStyleData } from "@univerjs/core"
import { spreadsheetColorToHex } from "../colours/spreadsheetColorToHex.ts"
import { toUniverFormula } from "../formulas/toUniverFormula.ts"
import { cellIsRuleFormula, isComparison } from "./cellIsRuleFormula.ts"
import {
  conditionalFormattingDxfStyle,
  type DifferentialStyleContext,
  toConditionalStyle
} from "./conditionalFormattingDxfStyle.ts"
import type { ConditionalFormattingRule } from "./ConditionalFormattingRule.ts"
import { convertCfvo, type UniverConditionValue } from "./convertCfvo.ts"
import { formatFixedRange } from "./formatFixedRange.ts"
import { toUniverIcon, type UniverIcon } from "./iconSets.ts"
import { findFirstCell, toRuleFormula } from "./toRuleFormula.ts"
import type { XlsxConditionalFormattingReading } from "./XlsxConditionalFormattingReading.ts"

/** What the grid does where a rule holds. */
export type UniverRule = HighlightRule | ColorScaleRule | DataBarRule | IconSetRule

interface HighlightRule extends Readonly<Record<string, unknown>> {
  readonly type: "highlightCell"
  readonly subType: string
  readonly style: IStyleData
}

interface ColorScaleRule {
  readonly type: "colorScale"
  readonly config: readonly {
    readonly index: number
    readonly color: string
    readonly value: UniverConditionValue
  }[]
}

interface DataBarRule {
  readonly type: "dataBar"
  readonly isShowValue: boolean
  readonly config: {
    readonly min: UniverConditionValue
    readonly max: UniverConditionValue
    readonly isGradient: boolean
    readonly positiveColor: string
    /** Of values below zero. */
    readonly nativeColor: string
  }
}

interface IconSetRule {
  readonly type: "iconSet"
  readonly isShowValue: boolean
  readonly config: readonly (UniverIcon & {
    readonly operator: "greaterThan" | "greaterThanOrEqual"
    readonly value: UniverConditionValue
  })[]
}

/** Nothing for a rule that the grid can't draw. */
export function toUniverRule(
  rule: ConditionalFormattingRule,
  reading: XlsxConditionalFormattingReading,
  context: DifferentialStyleContext
): UniverRule | undefined {
  switch (rule.type) {
    case "colorScale":
      return toColorScale(rule, context)
    case "dataBar":
      return toDataBar(rule, reading, context)
    case "iconSet":
      return toIconSet(rule)
    default: {
      // The condition comes first, so that an unsupported type is given up before its style is
      // looked up.
      const condition = toCondition(rule)
      if (!condition) return undefined
      const style = rule.style
        ? toConditionalStyle(rule.style, context.colors)
        : conditionalFormattingDxfStyle(reading, rule.styleIndex, context)
      return { type: "highlightCell", ...condition, style }
    }
  }
}

/**
 * The fields beside subType differ from one kind to the next, and toUniverRule spreads them into
 * the highlight as they are.
 */
type Condition = Readonly<Record<string, unknown>> & { readonly subType: string }

function toCondition(rule: ConditionalFormattingRule): Condition | undefined {
  const { type, text, timePeriod, rank, percent: isPercent, bottom: isBottom } = rule
  switch (type) {
    case "cellIs":
      return toComparison(rule) ?? toFormula(cellIsRuleFormula(rule, rule.ranges))
    case "containsText":
    case "notContainsText":
    case "beginsWith":
    case "endsWith":
      // Signs that stand for any text are known to formulas alone, and so are texts of other cells.
      if (!text || /[*?~]/.test(text)) return toExpression(rule)
      return { subType: "text", operator: type, value: text }
    case "containsBlanks":
    case "containsErrors":
    case "notContainsBlanks":
    case "notContainsErrors":
      return { subType: "text", operator: type }
    case "timePeriod":
      // Without a named period, the rule's own formula has to say which dates match.
      return timePeriod === undefined
        ? toExpression(rule)
        : { subType: "timePeriod", operator: timePeriod }
    case "top10":
      return { subType: "rank", isBottom, isPercent, value: rank }
    case "aboveAverage":
      return toAverage(rule)
    case "duplicateValues":
    case "uniqueValues":
      return { subType: type }
    case "expression":
      return toExpression(rule)
    default:
      return undefined
  }
}

/**
 * Takes "-1.5E3", "5." and ".5", but no references, quoted texts or calls, which are left to
 * formulas.
 */
const PLAIN_NUMBER = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:E[+-]?\d+)?$/i

/** With plain numbers, the grid compares by itself: what formulas say comes seconds later. */
function toComparison({
  operator = "",
  formulae
}: ConditionalFormattingRule): Condition | undefined {
  const isRange = operator === "between" || operator === "notBetween"
  const operands = formulae.slice(0, isRange ? 2 : 1)
  const isPlain = operands.every((operand) => PLAIN_NUMBER.test(operand.trim()))
  // The length is checked too because every() holds for an empty list: "between" with the single
  // operand "5" passes as plain, yet has 1 of the 2 numbers it needs. Whatever is refused here is
  // tried again as a formula by toCondition.
  if (!isPlain || operands.length < (isRange ? 2 : 1) || !isComparison(operator)) return undefined
  const [one, other] = operands.map(Number)
  return { subType: "number", operator, value: isRange ? [one, other] : one }
}

const toFormula = (value: string | undefined): Condition | undefined =>
  value === undefined ? undefined : { subType: "formula", value }

/**
 * The order matters: toRuleFormula restates the formula for the first cell as the file writes it,
 * and toUniverFormula then turns that into the grid's form.
 */
const toExpression = ({ formulae: [formula], ranges }: ConditionalFormattingRule) =>
  toFormula(formula ? toUniverFormula(toRuleFormula(formula, ranges)) : undefined)

function toAverage({
  aboveAverage,
  equalAverage,
  stdDev,
  ranges
}: ConditionalFormattingRule): Condition | undefined {
  const operator = aboveAverage ? "greaterThan" : "lessThan"
  // Without deviations, the grid's own average condition is enough; otherwise the limit has to be
  // spelled out as a formula.
  if (stdDev === 0) {
    return { subType: "average", operator: equalAverage ? `${operator}OrEqual` : operator }
  }
  const { name: cell } = findFirstCell(ranges)
  const cells = ranges.map((range) => formatFixedRange(range)).join(",")
  const [sign, side] = aboveAverage ? [">", "+"] : ["<", "-"]
  // For A1:A10, above average by 1 deviation, this leads to
  // =AND(ISNUMBER(A1),A1>AVERAGE($A$1:$A$10)+1*STDEVP($A$1:$A$10)). The tested cell stays relative
  // so that it moves along with each cell of the rule, while the fixed ranges keep the average the
  // same for all of them. ISNUMBER keeps texts and empty cells from matching.
  const limit = `AVERAGE(${cells})${side}${stdDev}*STDEVP(${cells})`
  return toFormula(`=AND(ISNUMBER(${cell}),${cell}${sign}${limit})`)
}

function toColorScale(
  { values, colors, ranges }: ConditionalFormattingRule,
  context: DifferentialStyleContext
): ColorScaleRule | undefined {
  const config = values.flatMap((source, index) => {
    const value = convertCfvo(source, ranges)
    const color = colors[index] && spreadsheetColorToHex(colors[index], context.colors)
    if (!value || !color) return []
    // The grid's highest value is never below zero, but its last hundredth is.
    const highest = { type: "percentile", value: 100 } as const
    return [{ index, color, value: value.type === "max" ? highest : value }]
  })
  // A stop without a usable value or colour was left out above, so a shorter list means that
  // something was lost. The whole scale is then refused, as the remaining stops would colour the
  // cells differently.
  return config.length >= 2 && config.length === values.length
    ? { type: "colorScale", config }
    : undefined
}

/** Newer programs write this one, and older ones draw bars below zero like the others. */
const BELOW_ZERO = "#FF0000"

function toDataBar(
  { values, colors, ranges, showValue, extensionId }: ConditionalFormattingRule,
  { dataBarExtensions }: XlsxConditionalFormattingReading,
  context: DifferentialStyleContext
): DataBarRule | undefined {
  const extension = dataBarExtensions.get(extensionId ?? "")
  // The extension's limits win only when there are exactly two of them; otherwise the rule's own
  // are used. Either list may still be too short, which leaves least or most undefined and ends in
  // the refusal below.
  const [least, most] = extension?.values.length === 2 ? extension.values : values
  const min = least && convertCfvo(least, ranges)
  const max = most && convertCfvo(most, ranges)
  const positiveColor = colors[0] && spreadsheetColorToHex(colors[0], context.colors)
  if (!min || !max || !positiveColor) return undefined
  const { negativeColor } = extension ?? {}
  const ownColor = negativeColor && spreadsheetColorToHex(negativeColor, context.colors)
  // Without an extension nothing tells the two sides apart, so bars below zero take the positive
  // colour. BELOW_ZERO is for an extension that wants another colour but gives none that can be
  // converted.
  const isSame = !extension || extension.negativeSameAsPositive
  return {
    type: "dataBar",
    isShowValue: showValue,
    config: {
      min,
      max,
      isGradient: extension?.gradient ?? true,
      positiveColor,
      nativeColor: isSame ? positiveColor : (ownColor ?? BELOW_ZERO)
    }
  }
}

/** The file begins with the lowest icon, and the grid with the highest. */
function toIconSet({
  values,
  icons,
  iconSet,
  isReversed,
  ranges,
  showValue
}: ConditionalFormattingRule): IconSetRule | undefined {
  const config = values.flatMap((source, index) => {
    // In a reversed set of 3, the lowest value (index 0) gets icon 2 and the highest gets icon 0.
    // An icon given for this very place goes before the set and its direction.
    const iconId = isReversed ? values.length - 1 - index : index
    const icon = toUniverIcon(icons[index] ?? { iconSet, iconId })
    const value = convertCfvo(source, ranges)
    if (!icon || !value) return []
    const operator: IconSetRule["config"][number]["operator"] = source.isInclusive
      ? "greaterThanOrEqual"
      : "greaterThan"
    return [{ operator, value, ...icon }]
  })
  // One missing icon or value refuses the whole set, since the remaining thresholds would give
  // cells the wrong icons. Only the list is turned round here: the icon ids were already converted
  // one by one.
  return config.length >= 2 && config.length === values.length
    ? { type: "iconSet", isShowValue: showValue, config: config.toReversed() }
    : undefined
}
