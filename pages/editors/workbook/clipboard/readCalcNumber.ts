import { numfmt } from "@univerjs/core"

export interface CopiedNumber {
  readonly value: number
  readonly pattern: string
}

interface CalcCell {
  /** As `sdval` has it. */
  readonly value: string
  /** As `sdnum` has it: the language of the program, that of the format, and the format in that language. */
  readonly format: string
  /** As the cell is shown. */
  readonly text: string
}

const GENERAL = "General"

/**
 * A number that LibreOffice put into the clipboard, beside what the cell shows. It comes in the language of whoever
 * copied it, and nothing says how that writes a thousand: of both ways, one gives the text that is shown.
 */
export function readCalcNumber({ value, format, text }: CalcCell): CopiedNumber | null {
  const number = Number(value.replace(",", "."))
  if (value.trim() === "" || !Number.isFinite(number)) return null
  const [own, other = "0", ...code] = format.split(";")
  const written = translateKeywords(code.join(";"), Number(other) || Number(own))
  const patterns = numfmt.isValidFormat(written)
    ? numfmt.isDateFormat(written)
      ? [written]
      : [translateSeparators(written, "."), translateSeparators(written, ",")]
    : []
  const shown = patterns.find((pattern) => isSameNumber(numfmt.format(pattern, number), text))
  return { value: number, pattern: shown || patterns[0] || GENERAL }
}

/** Letters that stand for days, months, years and hours, by languages without their regions. */
const LETTERS: Readonly<Record<number, Readonly<Record<string, string>>>> = {
  7: { T: "D", J: "Y" },
  10: { A: "Y" },
  11: { P: "D", K: "M", V: "Y", T: "H" },
  12: { J: "D", A: "Y" },
  16: { G: "D", A: "Y" },
  19: { J: "Y" },
  22: { A: "Y" }
}
/** Texts, characters after a backslash, what stands in brackets, and the halves of a day. */
const FIXED = /"[^"]*"|\\.|\[[^\]]*\]|AM\/PM/gi
const COLOR = /^\[(?:black|blue|cyan|green|magenta|red|white|yellow)\]$/i

function translateKeywords(code: string, language: number): string {
  const letters = LETTERS[language & 0x3ff] ?? {}
  const translate = (part: string): string =>
    part.replaceAll(/[A-Z]/g, (letter) => letters[letter] ?? letter)
  return eachPart(code, translate, (fixed) => {
    if (!/^\[\p{L}+\]$/u.test(fixed) || COLOR.test(fixed)) return fixed
    const duration = translate(fixed)
    // All others are colours, by names that only their language has.
    return /^\[(?:H+|M+|S+)\]$/i.test(duration) ? duration : ""
  })
}

const translateSeparators = (code: string, decimal: "." | ","): string =>
  eachPart(code, (part) =>
    part.replaceAll(/(?<=[#0?])[.,\s'’](?=[#0?])/g, (separator) =>
      separator === decimal ? "." : ","
    )
  )

function eachPart(
  code: string,
  change: (part: string) => string,
  changeFixed = (fixed: string): string => fixed
): string {
  let changed = ""
  let at = 0
  for (const { 0: fixed, index } of code.matchAll(FIXED)) {
    changed += change(code.slice(at, index)) + changeFixed(fixed)
    at = index + fixed.length
  }
  return changed + change(code.slice(at))
}

const isSameNumber = (one: string, other: string): boolean => digitsOf(one) === digitsOf(other)

const digitsOf = (text: string): string => text.replaceAll(/\D+/g, " ").trim()
