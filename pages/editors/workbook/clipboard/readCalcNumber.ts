import { numfmt } from "@univerjs/core"
import { translateFormatLetters, translateFormatSeparators } from "#engines/spreadsheet/index.ts"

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
  const written = translateFormatLetters(
    code.join(";"),
    LANGUAGES[(Number(other) || Number(own)) & 0x3ff] ?? "en"
  )
  const patterns = numfmt.isValidFormat(written)
    ? numfmt.isDateFormat(written)
      ? [written]
      : [translateFormatSeparators(written, "."), translateFormatSeparators(written, ",")]
    : []
  const shown = patterns.find((pattern) => isSameNumber(numfmt.format(pattern, number), text))
  return { value: number, pattern: shown || patterns[0] || GENERAL }
}

/** As LibreOffice counts languages, without their regions. */
const LANGUAGES: Readonly<Record<number, string>> = {
  7: "de",
  10: "es",
  11: "fi",
  12: "fr",
  16: "it",
  19: "nl",
  22: "pt"
}

const isSameNumber = (one: string, other: string): boolean => digitsOf(one) === digitsOf(other)

const digitsOf = (text: string): string => text.replaceAll(/\D+/g, " ").trim()
