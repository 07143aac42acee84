/*
 * Checks that a number copied from LibreOffice keeps its full value while its localized format
 * becomes a pattern in English notation.
 */
import { expect, it } from "vitest"
import { readCalcNumber } from "./readCalcNumber.ts"

// A second language other than 0 wins over the first: in 1031;1033, 1033 & 0x3ff is 9, which has
// no entry, so 0.00 is read as English.
it.each([
  ["12.3456789", "1033;", "12.35", 12.3456789, "General"],
  ["-0.05", '1033;0;0" "%', "-5 %", -0.05, '0" "%'],
  ["1900", '1031;0;#.##0" kg"', "1.900 kg", 1900, '#,##0" kg"'],
  ["1234,567", "1031;0;#.##0,00", "1.234,57", 1234.567, "#,##0.00"],
  ["1234,567", "1036;0;#\u00A0##0,00", "1\u00A0234,57", 1234.567, "#,##0.00"],
  ["5", "1031;1033;0.00", "5.00", 5, "0.00"],
  ["5", "2055;0;#'##0.00;[ROT]-#'##0.00", "5.00", 5, "#,##0.00;-#,##0.00"],
  ["46069", "1031;0;TT.MM.JJJJ", "16.02.2026", 46069, "DD.MM.YYYY"],
  ["46069", "1036;0;JJ/MM/AAAA", "16/02/2026", 46069, "DD/MM/YYYY"],
  ["46069,5", "1035;0;PP.KK.VVVV TT.MM", "16.02.2026 12.00", 46069.5, "DD.MM.YYYY HH.MM"],
  ["0.5", "1033;0;# ?/?", "1/2", 0.5, "# ?/?"],
  ["1", "1031;0;WAHRHEITSWERT", "WAHR", 1, "General"]
])("reads %s with %s, shown as %s", (value, format, text, number, pattern) => {
  // The shown text only helps to choose the pattern, so 12.3456789 keeps the digits that 12.35
  // drops.
  expect(readCalcNumber({ value, format, text })).toEqual({ value: number, pattern })
})
