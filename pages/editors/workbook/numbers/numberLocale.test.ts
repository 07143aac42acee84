/*
 * Checks that the grid and `readNumber` take a typed text for the same number once its locale is
 * added.
 */
import { getNumfmtParseValueFilter } from "@univerjs/core"
import { expect, it } from "vitest"
import { addNumberLocale } from "./numberLocale.ts"
import { readNumber } from "./readNumber.ts"

// Days count as serial numbers: 46115 is 3 April 2026, 46085 is 4 March 2026.
it.each([
  ["es-MX", "1.5", 1.5],
  ["es-419", "1.5", 1.5],
  ["ar-EG", "1.5", 1.5],
  ["ar-MA", "1,5", 1.5],
  ["en-DE", "1,5", 1.5],
  ["en-IN", "3/4/2026", 46115],
  ["en-US", "3/4/2026", 46085],
  ["ko-KR", "2026-4-3", 46115],
  ["ko-KR", "4/3/2026", 46115]
])("lets the grid read in %s %s", (locale, text, value) => {
  addNumberLocale(locale)
  expect(getNumfmtParseValueFilter(text, { locale })?.v).toBe(value)
  expect(readNumber(text, locale)?.value).toBe(value)
})
