/*
 * Runs tables of formula texts through the formula functions and compares each result with a fixed
 * one. Typed formulas are turned into their stored form, and most of them back again; other tables
 * ask whether a formula needs array evaluation and whether a text is a complete formula. What a
 * formula may refer to is given as small maps and sets, so no workbook is opened. The cases change
 * nothing that they share and can run in any order.
 */
import { describe, expect, it } from "vitest"
import {
  formulaNeedsArrayEvaluation,
  isOneCellStructuredReference
} from "./formulaNeedsArrayEvaluation.ts"
import { isWholeFormula } from "./isWholeFormula.ts"
import { shiftFormula } from "./shiftFormula.ts"
import { toStoredFormula } from "./toStoredFormula.ts"
import { toUniverFormula } from "./toUniverFormula.ts"

describe("formulas on their way into a file", () => {
  it.each([
    ["=SUM(A1:A3)", "SUM(A1:A3)"],
    ["=XLOOKUP(A1,B:B,C:C)", "_xlfn.XLOOKUP(A1,B:B,C:C)"],
    ["=SORT(FILTER(A1:A9,A1:A9>0))", "_xlfn._xlws.SORT(_xlfn._xlws.FILTER(A1:A9,A1:A9>0))"],
    ["=LET(x,A1,x*2)", "_xlfn.LET(_xlpm.x,A1,_xlpm.x*2)"],
    ["=SUM(A1#)", "SUM(_xlfn.ANCHORARRAY(A1))"],
    ["=@A1:A3+1", "_xlfn.SINGLE(A1:A3)+1"]
  ])("writes %s, and reads it again", (typed, stored) => {
    expect(toStoredFormula(typed)).toBe(stored)
    // The `LET` row is checked in one direction only, so nothing here states how `_xlpm.x` is read
    // again.
    if (!typed.includes("LET")) expect(toUniverFormula(stored)).toBe(typed)
  })

  // What counts is whether a range meets something that works on single values. `SUM` takes
  // `A1:A3` whole, but `A1:A3*2` within it has to be worked out cell by cell first.
  it.each([
    ["SUM(A1:A3)", false],
    ["SUM(A1:A3*2)", true],
    ["SUMPRODUCT((A1:A3>0)*B1:B3)", false],
    ["A1:A3", false],
    ["@A1:A3", false],
    ["ABS(A1:A3)", true],
    ["COUNTIFS(A1:A3,1,B1:B3,2)", false],
    ["COUNTIFS(A1:A3,B1:B3)", true],
    ["Prices*2", true],
    ["Rate*2", false],
    ["Sheet1!A1:A3*2", true],
    ["LET(x,A1:A3,SUM(x))", false],
    ["LET(x,A1:A3,ABS(x))", true],
    ["LET(x,'My sheet'!A1:A3,ABS(x))", true],
    ["SUM(A1:INDEX(A:A,3))", false],
    ["SUM(INDEX(A:A,1):OFFSET(A1,2,0))", false],
    ["SUM(_xlfn.ANCHORARRAY(A2))", false],
    ["SUM(COUNTIF(B:B,_xlfn.ANCHORARRAY(A2)))", true],
    ["SUM(A1:INDEX(A:A,MATCH(1,B1:B3*2,0)))", true],
    ["UNIQUE(A1:A3)", true]
  ])("knows whether %s comes to several values", (formula, needsArray) => {
    // The keys are in capitals though the formulas write `Prices` and `Rate`. The flag decides:
    // with false `Prices*2` needs array evaluation, with true `Rate*2` doesn't.
    const names = new Map([
      ["PRICES", false],
      ["RATE", true]
    ])
    expect(formulaNeedsArrayEvaluation(formula, names)).toBe(needsArray)
  })

  it.each([
    ["=Orders[@Unit]*2", "Orders[[#This Row],[Unit]]*2"],
    ["=SUM(Orders[@[Unit]:[Tax]])", "SUM(Orders[[#This Row],[Unit]:[Tax]])"],
    ["=SUM(Orders[@])", "SUM(Orders[#This Row])"]
  ])("writes out the row that %s means", (typed, stored) => {
    expect(toStoredFormula(typed)).toBe(stored)
  })

  // Names of sheets and tables are keyed in capitals and without the escapes of a formula:
  // `'O''Neil & Co'` stands for `O'NEIL & CO`, and `Sum '[€']` for the column `Sum [€]`.
  const surroundings = {
    sheetNames: new Set(["SALES", "2026", "O'NEIL & CO"]),
    tables: new Map([["ORDERS", ["Unit", "Sum [€]"]]]),
    // Only `ROUND` has known counts, so one or three arguments are refused below. For other
    // functions the answer is undefined, and their number of arguments isn't held against them.
    getArgumentCounts: (name: string) => (name === "ROUND" ? { least: 2, most: 2 } : undefined)
  }
  it.each([
    "=-A1%*-2^3",
    "=IF(A1>=-1,,ROUND(.5, 2))",
    "=SUM((A1,B2),Sales!1:3,'2026'!B2,'O''Neil & Co'!$A$1:INDEX(B:B,3))",
    "=SUM(A1:B5 B2:C9)",
    '={1,-2;"a",TRUE}',
    "=LAMBDA(x,x+1)(2)&@A1#",
    "=Orders[[#This Row],[Unit]]*[1]Other!A1+'[1]Other'!A1",
    "=#REF!A1+Sales!#REF!",
    "=SUM(orders[@unit],Orders[[#Totals],[Unit]:[Sum '[€']]],Orders[],[1]!Other[Any])"
  ])("takes %s for whole", (formula) => expect(isWholeFormula(formula, surroundings)).toBe(true))

  // Some of these are well formed and fail only because of the surroundings, such as `=Gone!A1`.
  // `=2026!A1` fails although that sheet exists, as its name needs quotes. The repeated text has
  // 256 characters, one more than Excel allows for a text in a formula.
  it.each([
    "=",
    "=1+",
    "=1+*2",
    "=1,2",
    "=5 5",
    "=3x",
    "=SUM(A1",
    "=SUM(A1))",
    "=SUM(A1;2)",
    '="abc',
    "=A1:",
    "=ROUND(1)",
    "=ROUND(1,2,3)",
    "=Gone!A1",
    "=2026!A1",
    "=[Other.xlsx]Sheet1!A1",
    "=cmd|'/c x'!A1",
    "=== Title",
    `=A1&"${"x".repeat(256)}"`,
    "=Gone[Unit]",
    "=Orders[Gone]",
    "=[@Unit]*2"
  ])("takes %s for none", (formula) => expect(isWholeFormula(formula, surroundings)).toBe(false))

  it("knows one cell of a table", () => {
    expect(isOneCellStructuredReference("[@Price]")).toBe(true)
    expect(isOneCellStructuredReference("[[#This Row],[Price]]")).toBe(true)
    expect(isOneCellStructuredReference("[[#This Row],[Price]:[Tax]]")).toBe(false)
    expect(isOneCellStructuredReference("[Price]")).toBe(false)
  })

  // The cell lies 2 rows down and 1 column to the right, so `A1` becomes `B3` while parts after
  // `$` stay. `LOG10`, the sheet `'A1'` and `YTD2024` only resemble cells; column YTD would lie
  // beyond the last one, XFD.
  it("reads a shared formula for another cell", () => {
    expect(shiftFormula("A1+$A1+A$1+$A$1+SUM(B:C)+LOG10(2)+'A1'!C3+YTD2024", 2, 1)).toBe(
      "B3+$A3+B$1+$A$1+SUM(C:D)+LOG10(2)+'A1'!D5+YTD2024"
    )
  })
})
