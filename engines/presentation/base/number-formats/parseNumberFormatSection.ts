import { readFormatCode } from "./readFormatCode.ts"

export interface NumberFormatSection {
  /** Null is where the digits go. */
  readonly tokens: readonly (string | null)[]
  /** Absent when the section shows only text. */
  readonly number?: NumberDigitFormat
  /** Each "%" shows the number a hundred times as large. */
  readonly percentCount: number
}

/** "0" always shows a digit, "#" only one that is there, "?" a blank in place of a missing one. */
export interface NumberDigitFormat {
  readonly grouping: boolean
  readonly integerPlaceholders: string
  readonly decimalPlaceholders: string
  readonly decimalPoint: boolean
  /** How many times the number is divided by 1000. */
  readonly scale: number
}

/** As many as spreadsheets allow. */
export const MAX_NUMBER_FORMAT_DECIMALS = 30

const COLOUR = /^(black|blue|cyan|green|magenta|red|white|yellow|color ?\d+)$/i

/** Nothing for conditions, fractions, exponents and the like. */
export function parseNumberFormatSection(sectionCode: string): NumberFormatSection | undefined {
  const tokens: (string | null)[] = []
  let run = ""
  let isInRun = false
  let percentCount = 0
  for (const { kind, text } of readFormatCode(sectionCode)) {
    if (kind === "code" && (isInRun ? /[0#?.,]/ : /[0#?.]/).test(text)) {
      if (!isInRun && run !== "") return undefined
      if (!isInRun) tokens.push(null)
      isInRun = true
      run += text
      continue
    }
    isInRun = false
    if (kind === "bracket") {
      // "[$€-407]" is a currency with its language.
      const currency = /^\$([^-]*)/.exec(text)?.[1]
      if (currency === undefined && !COLOUR.test(text)) return undefined
      if (currency) tokens.push(currency)
      continue
    }
    if (kind === "code" && /[a-z@]/i.test(text)) return undefined
    if (kind === "code" && text === "%") percentCount++
    tokens.push(text)
  }
  if (run === "") return { tokens, percentCount }
  const number = parseNumberFormatDigits(run)
  return number && { tokens, number, percentCount }
}

export function parseNumberFormatDigits(run: string): NumberDigitFormat | undefined {
  const [integer = "", decimals = "", ...others] = run.split(".")
  const integerPart = integer.replace(/,+$/, "")
  const decimalPlaceholders = decimals.replace(/,+$/, "")
  if (
    others.length > 0 ||
    decimalPlaceholders.includes(",") ||
    !/[0#?]/.test(integerPart + decimalPlaceholders) ||
    decimalPlaceholders.length > MAX_NUMBER_FORMAT_DECIMALS
  ) {
    return undefined
  }
  return {
    grouping: integerPart.includes(","),
    integerPlaceholders: integerPart.replaceAll(",", ""),
    decimalPlaceholders,
    decimalPoint: run.includes("."),
    scale: integer.length - integerPart.length + decimals.length - decimalPlaceholders.length
  }
}
