import { expect, it } from "vitest"
import { readNumber } from "./readNumber.ts"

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
  ["en-US", "-$3", -3, '"$"#,##0']
])("reads in %s %s", (locale, text, value, pattern) => {
  expect(readNumber(text, locale)).toEqual({ value, ...(pattern && { pattern }) })
})

it.each([
  ["de-DE", "1.5"],
  ["de-DE", "1.5 %"],
  ["en-US", "1,5"],
  ["en-US", "900 kg"],
  ["en-US", ""]
])("takes for a text in %s %s", (locale, text) => {
  expect(readNumber(text, locale)).toBeNull()
})
