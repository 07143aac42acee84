/*
 * Checks which format codes are turned into English for a locale, and which give null because they
 * need no change.
 */
import { expect, it } from "vitest"
import { readAuthorsFormat } from "./numberFormatLanguage.ts"

it.each([
  ["de-DE", "TT.MM.JJJJ", "DD.MM.YYYY"],
  ["fr-FR", "jj/mm/aaaa", "dd/mm/yyyy"],
  ["de-DE", "TTTT", "DDDD"],
  ["de-DE", "MMMM", "MMMM"],
  ["de-DE", '#.##0,00 "T€"', '#,##0.00 "T€"'],
  ["fr-FR", "# ##0,00", "#,##0.00"],
  ["de-DE", "0,00", "0.00"],
  ["de-CH", "#'##0.00", "#,##0.00"],
  // In English, whoever opens the file.
  ["de-DE", "#,##0.00", null],
  ["de-DE", "#,##0", null],
  ["de-DE", "0.00", null],
  ["de-DE", "00000", null],
  ["de-DE", "dd.mm.yyyy", null],
  ["en-US", "#,##0.00", null]
])("reads in %s the format %s as %s", (locale, code, english) => {
  // Takes the sign from the runtime's own locale data: 1.5 reads "1,5" in de-DE, so the second
  // character is the comma.
  const decimal = (1.5).toLocaleString(locale).charAt(1)
  expect(readAuthorsFormat(code, { locale, decimal })).toBe(english)
})
