/*
 * Checks which texts count as numbers, days or durations in a region, and which format comes with
 * them.
 */
import { expect, it } from "vitest"
import { readNumber } from "./readNumber.ts"

// The same "3/4/2026" is 3 April in Britain and 4 March in America, 30 days earlier.
it.each([
  ["de-DE", "1,5", 1.5, undefined],
  ["de-DE", "-1.234,5", -1234.5, "#,##0.00"],
  ["de-DE", "1.234", 1234, "#,##0"],
  ["de-DE", "3.4.2026", 46115, "d.m.yyyy"],
  ["fr-FR", "1 234,5", 1234.5, "#,##0.00"],
  ["en-GB", "3/4/2026", 46115, "d/m/yyyy"],
  ["en-US", "3/4/2026", 46085, "m/d/yyyy"],
  ["en-US", "1,234.5", 1234.5, "#,##0.00"],
  ["de-DE", "-5,5 %", -0.055, "0.00%"],
  ["de-DE", "1.234,50 €", 1234.5, '#,##0.00 "€"'],
  ["en-US", "-$3", -3, '"$"#,##0'],
  ["en-GB", "38:30", 1.60416666666667, "[h]:mm"]
])("reads in %s %s", (locale, text, value, pattern) => {
  expect(readNumber(text, locale)).toEqual({ value, ...(pattern && { pattern }) })
})

it.each([
  ["en-GB", "3/4", "3/4"],
  ["en-GB", "25/4", "25/4"],
  ["fr-FR", "3-4", "3-4"],
  ["de-DE", "3.4.", "3/4"],
  ["en-US", "4/3", "3/4"]
])("reads in %s %s as a day of this year", (locale, text, date) => {
  // The expected day gets the current year too, so the test holds in any year.
  const year = new Date().getFullYear()
  const day = `${date.replace("-", "/")}/${year}`
  expect(readNumber(text, locale)?.value).toBe(readNumber(day, "en-GB")?.value)
})

// A German full stop needs three digits after it, and neither a 60th month nor a 60th minute
// exists.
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
