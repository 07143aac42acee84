import { numfmt } from "@univerjs/core"
import { getDateStart } from "./getDateStart.ts"
import { getSeparators } from "./getSeparators.ts"

/** How numbers and dates are typed: a language alone says neither which day 3/4 is nor where a comma stands. */
export function getNumberLocale(locale: string, preferred: readonly string[]): string {
  const { language } = new Intl.Locale(locale)
  const own = preferred.find((tag) => new Intl.Locale(tag).language === language)
  const { region } = new Intl.Locale(own ?? locale).maximize()
  return region ? `${language}-${region}` : language
}

/**
 * Tells the grid how somebody writes. It knows languages, and few of their regions: it would take the 1.5 of a Mexican
 * for 15, and 3/4/2026 in India for a day in March.
 */
export function addNumberLocale(locale: string): void {
  const language = numfmt.getLocale(locale)
  const separators = getSeparators(locale)
  const start = getDateStart(locale)
  numfmt.addLocale(
    {
      ...language,
      ...(language?.decimal !== separators.decimal && separators),
      // Where the year comes first, the month still comes before the day.
      preferMDY: start !== "day"
    },
    locale
  )
}
