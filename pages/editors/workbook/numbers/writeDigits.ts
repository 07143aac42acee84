import { getSeparators } from "./getSeparators.ts"

/** A number as the grid reads it without giving it a format: with no thousands, and no "E+". */
export const writeDigits = (value: number, locale: string): string =>
  value
    .toLocaleString("en", { useGrouping: false, maximumSignificantDigits: 15 })
    .replace(".", getSeparators(locale).decimal)
