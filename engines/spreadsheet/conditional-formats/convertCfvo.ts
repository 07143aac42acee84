import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { toUniverFormula } from "../formulas/toUniverFormula.ts"
import { formatFixedRange } from "./formatFixedRange.ts"

export type UniverConditionValue =
  | { readonly type: "min" | "max" }
  | { readonly type: "formula"; readonly value: string }
  | { readonly type: "num" | "percent" | "percentile"; readonly value: number }

/** Nothing for a value that can't be computed. The ranges are those of its rule. */
export function convertCfvo(
  { type, value = "" }: { readonly type: string; readonly value?: string },
  ranges: readonly SpreadsheetRange[]
): UniverConditionValue | undefined {
  switch (type) {
    case "min":
    case "max":
      return { type }
    // Bars begin at zero where all values lie on one side of it, or the shortest bar would be none.
    case "autoMin":
    case "autoMax": {
      const cells = ranges.map((range) => formatFixedRange(range)).join(",")
      return { type: "formula", value: `=${type === "autoMin" ? "MIN" : "MAX"}(0,${cells})` }
    }
    case "formula":
      return value.trim() === "" ? undefined : { type, value: toUniverFormula(value) }
    case "num":
    case "percent":
    case "percentile": {
      const number = value.trim() === "" ? NaN : Number(value)
      return Number.isNaN(number) ? undefined : { type, value: number }
    }
    default:
      return undefined
  }
}
