/*
 * Checks how formulas in German become English ones, with plain strings and no grid. Whether a
 * comma belongs to a number or stands between arguments depends on the semicolons, the names of
 * functions and the formula that was there before.
 */
import { expect, it } from "vitest"
import german from "../grid/words/functionNames.de.json" with { type: "json" }
import { readCopiedFormula, readFormula, separateByCommas } from "./readFormula.ts"

const language = { decimal: ",", functionNames: german }
/**
 * Hands over the whole text as one insertion, and takes any change to it as the sign that it had
 * semicolons.
 */
const type = (text: string, before?: string): string => {
  const separated = separateByCommas("", text)
  return readFormula({ text: separated, before, hasSemicolons: separated !== text }, language)
}

it.each([
  ["=SUMME(A1:A3)", "=SUM(A1:A3)"],
  ["=1,5+1", "=1.5+1"],
  ["=WENN(A1>1,5;2;3)", "=IF(A1>1.5,2,3)"],
  ["=summe(1,5;2,5;$A$1;1:3)", "=SUM(1.5,2.5,$A$1,1:3)"],
  ["=MAX(A1;2,5;B2;3,5)", "=MAX(A1,2.5,B2,3.5)"],
  ["=SUM(A1*1,5E3)", "=SUM(A1*1.5E3)"],
  ["=WENN(A1=\"WENN(1,5;2)\";WAHR;'1;5 WENN('!B2)", "=IF(A1=\"WENN(1,5;2)\",TRUE,'1;5 WENN('!B2)"],
  // In English, also by somebody who speaks German.
  ["=IF(A1>5,1,0)", "=IF(A1>5,1,0)"],
  ["=ROUND(A1,2)", "=ROUND(A1,2)"],
  ["=ROUND(1.25,1)", "=ROUND(1.25,1)"],
  ["=SUM({1,2;3,4})", "=SUM({1,2;3,4})"],
  ["=Summe+WAHRHEIT", "=Summe+WAHRHEIT"]
])("reads %s as %s", (typed, english) => expect(type(typed)).toBe(english))

// "1,5" occurs in the earlier formula and keeps its comma, while 2,5 is new and becomes 2.5.
it("leaves alone what stood there before", () => {
  expect(type("=SUM(1,5)+A1", "=SUM(1,5)")).toBe("=SUM(1,5)+A1")
  expect(type("=SUM(1,5)+MAX(A1;2,5)", "=SUM(1,5)")).toBe("=SUM(1,5)+MAX(A1,2.5)")
})

// The quote left open in the first makes the semicolon part of a text.
it("knows texts that were begun before", () => {
  expect(separateByCommas('=WENN(A1="', ";")).toBe(";")
  expect(separateByCommas('=WENN(A1="x"', ";")).toBe(" ,")
  expect(separateByCommas("a", ";")).toBe(";")
})

it.each([
  ["=SUMME(1,5)", "=SUM(1.5)"],
  ["=SUM(1,5)", "=SUM(1,5)"]
])("reads %s in another text as %s", (copied, english) =>
  expect(readCopiedFormula(copied, language)).toBe(english)
)
