/*
 * Checks what `readNumber` makes of typed texts: numbers with their patterns, days without a year,
 * and what stays a text.
 */
import { expect, it } from "vitest"
import { readNumber } from "./readNumber.ts"

// "38:30" is 138,600 of a day's 86,400 seconds, kept to fifteen digits. "(1.234,50)" is read again
// as "-1.234,50".
it.each([
  ["de-DE", "1,5", 1.5, undefined],
  ["de-DE", "-1.234,5", -1234.5, "#,##0.00"],
  ["de-DE", "1.234", 1234, "#,##0"],
  ["en-US", ".5", 0.5, undefined],
  ["de-DE", "1,23E+05", 123_000, "0.00E+00"],
  ["de-DE", "3.4.2026", 46115, "d.m.yyyy"],
  ["fr-FR", "1 234,5", 1234.5, "#,##0.00"],
  ["en-GB", "3/4/2026", 46115, "d/m/yyyy"],
  ["en-US", "3/4/2026", 46085, "m/d/yyyy"],
  ["en-US", "1,234.5", 1234.5, "#,##0.00"],
  ["de-DE", "-5,5 %", -0.055, "0.00%"],
  ["de-DE", "(1.234,50)", -1234.5, "#,##0.00"],
  ["en-US", "($5)", -5, '"$"#,##0'],
  ["de-DE", "1.234,50 €", 1234.5, '#,##0.00 "€"'],
  ["de-DE", "5,00 €", 5, '#,##0.00 "€"'],
  ["nl-NL", "€ 5,50", 5.5, '"€" #,##0.00'],
  ["pl-PL", "5,50 zł", 5.5, '#,##0.00 "zł"'],
  ["pt-BR", "-R$ 5", -5, '"R$" #,##0'],
  ["de-AT", "1.234,5", 1234.5, "#,##0.00"],
  ["de-CH", "1'234.5", 1234.5, "#,##0.00"],
  ["en-IN", "1,00,000", 100_000, "#,##0"],
  ["en-US", "-$3", -3, '"$"#,##0'],
  ["en-GB", "38:30", 1.60416666666667, "[h]:mm"],
  ["en-GB", "24:00", 1, "[h]:mm"],
  ["en-US", "-1 3/4", -1.75, "# ?/?"],
  ["ko-KR", "2026년 4월 3일", 46115, 'yyyy"년" m"월" d"일"']
])("reads in %s %s", (locale, text, value, pattern) => {
  // A row without a pattern expects none: one that came back would fail the comparison.
  expect(readNumber(text, locale)).toEqual({ value, ...(pattern && { pattern }) })
})

it.each([
  ["en-GB", "3/4", "3/4"],
  ["en-GB", "25/4", "25/4"],
  ["fr-FR", "3-4", "3-4"],
  ["de-DE", "3.4.", "3/4"],
  ["en-US", "4/3", "3/4"],
  ["en-US", "April 3", "3/4"],
  ["en-US", "Apr 12", "12/4"],
  ["de-DE", "3.April", "3/4"]
])("reads in %s %s as a day of this year", (locale, text, date) => {
  // Taken when the test runs, as the reading adds the current year too. The expected day is
  // written out in full, day first, and read as British.
  const year = new Date().getFullYear()
  const day = `${date.replace("-", "/")}/${year}`
  expect(readNumber(text, locale)?.value).toBe(readNumber(day, "en-GB")?.value)
})

// In German, "1.5" has a thousands sign before a single digit. Without it the number is 15, which
// isn't written "1.5" either, so it stays a text.
it.each([
  ["de-DE", "1.5"],
  ["de-DE", "1.5 %"],
  ["en-US", "1,5"],
  ["en-US", "900 kg"],
  ["en-GB", "45/60"],
  ["en-GB", "45:60"],
  ["en-US", ""]
])("takes for a text in %s %s", (locale, text) => {
  expect(readNumber(text, locale)).toBeNull()
})
