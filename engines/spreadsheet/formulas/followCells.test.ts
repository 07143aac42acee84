/*
 * Pins down what formulas and ranges name once cells have been moved, inserted, removed or copied,
 * or a table's column has another name. The shifts come from moveCells, insertCells and
 * removeCells; followCells uses them to rewrite a formula's text, and followEachCell to cut one
 * range into pieces. Results are compared as exact text, so blanks, dollar signs and the order of
 * the pieces count as well.
 */
import { expect, it } from "vitest"
import { formatRangeReference, parseRangeReference } from "../base/cellReference.ts"
import { followEachCell, insertCells, moveCells, removeCells } from "./cellShifts.ts"
import { followCells } from "./followCells.ts"
import { renameColumns } from "./renameColumns.ts"
import { shiftFormula } from "./shiftFormula.ts"

const at = (cells: string, sheetName = "Data") => ({ ...parseRangeReference(cells)!, sheetName })
const data = { before: "Data", after: "Data" }

/**
 * Four columns right and ten rows down. $B3 becomes $F13: the dollar sign is kept in the text, but
 * doesn't hold the cell back.
 */
const moved = moveCells(at("A1:C9"), at("E11:G19"))
const toOther = moveCells(at("A1:C9"), at("E11:G19", "It's"))
it.each([
  ["both ranges of an intersection", "=SUM(A1:A5 B2:C3)", moved, "=SUM(E11:E15 F12:G13)"],
  ["a range with spaces", '=SUM( A1 : A5 ) & " A1 "" "', moved, '=SUM( E11:E15 ) & " A1 "" "'],
  ["corners that both name their sheet", "=SUM(data!A1:data!$B3)", moved, "=SUM(E11:$F13)"],
  ["a range from its end", "=SUM(B$5:B2)", moved, "=SUM(F$15:F12)"],
  ["no more than some cells of a range", "=SUM(A1:A10)+SUM(A:A)", moved, "=SUM(A1:A10)+SUM(A:A)"],
  ["no other sheet or file", "=SUM(Jan:Mar!A1)+[1]Data!A1", moved, "=SUM(Jan:Mar!A1)+[1]Data!A1"],
  ["cells that go to another sheet", "=A1+Data!B$2+D1", toOther, "='It''s'!E11+'It''s'!F$12+D1"],
  [
    "cells below inserted ones",
    "=SUM(A1:A5)+A1+A3",
    insertCells(at("A2:B3"), "rows"),
    "=SUM(A1:A7)+A1+A5"
  ],
  ["no range wider than those", "=SUM(A1:C5)", insertCells(at("A2:B3"), "rows"), "=SUM(A1:C5)"],
  [
    "cells that close up",
    "=SUM(A1:A5)+A2+A5",
    removeCells(at("A2:B3"), "rows"),
    "=SUM(A1:A3)+#REF!+A3"
  ],
  ["cells to the right", "=SUM(A1:D1)+C1", removeCells(at("B1:B1"), "columns"), "=SUM(A1:C1)+B1"]
])("follows %s", (_, formula, shift, followed) => {
  expect(followCells(formula, data, shift)).toBe(followed)
})

// In the first case only the part of A2:C2 within A1:B3 matters: A2:B2 turns up as E5:F5, and the
// rows around it stay as two pieces. In the second, D1:D2 lands on A2:A3, so just A1 is left.
it.each([
  ["one that leaves", "A1:B3", "A2:C2", "E5:G5", "A1:B1 A3:B3 E5:F5"],
  ["those that others have taken", "A1:A3", "D1:D2", "A2:A3", "A1"],
  ["all that go together", "A1:A3", "A1:C9", "A2:C10", "A2:A4"],
  ["none elsewhere", "A1:A3", "B1", "C1", "A1:A3"]
])("follows the cells of a range: %s", (_, range, from, to, followed) => {
  const [movable, overwritten] = [at(from), at(to)]
  const pieces = followEachCell(at(range), {
    shift: moveCells(movable, overwritten),
    movable,
    overwritten
  })
  expect(pieces.map(formatRangeReference).join(" ")).toBe(followed)
})

it("follows the cells of a range of which only some make room", () => {
  // Only column A makes room. Its three cells become four around the new one while B1:B3 keeps its
  // rows, so one rectangle can't hold both.
  const move = { shift: insertCells(at("A2"), "rows"), movable: at("A1:A1048576") }
  const pieces = followEachCell(at("A1:B3"), move)
  expect(pieces.map(formatRangeReference)).toEqual(["B1:B3", "A1:A4"])
})

it("names the sheet that a formula has left", () => {
  // The formula goes along to Sums, so D5 needs no sheet name there, while A2 stayed behind and
  // now needs "Data!".
  const cut = moveCells(at("A1:B1"), at("D5:E5", "Sums"))
  expect(followCells("=A1*A2+Sums!C1", { before: "Data", after: "Sums" }, cut)).toBe(
    "=D5*Data!A2+Sums!C1"
  )
})

it.each([
  ["=SUM(Sales[Price])*2", "=SUM(Sales[Unit '[€']])*2"],
  ["=sales[[#This Row],[price]]*A1", "=sales[[#This Row],[Unit '[€']]]*A1"],
  ["=SUM(Sales[[Sum]:[Price]])", "=SUM(Sales[[Sum]:[Unit '[€']]])"],
  ["=Sales[@Price]", "=Sales[@[Unit '[€']]]"],
  ['=Orders[Price]&"Sales[Price]"&[1]Data!A1', '=Orders[Price]&"Sales[Price]"&[1]Data!A1']
])("gives a column of a table another name in %s", (formula, renamed) => {
  // Brackets in the new name need an apostrophe before each one inside a formula. The lower-case
  // "price" must be found, too.
  const table = { name: "Sales", columns: new Map([["Price", "Unit [€]"]]) }
  expect(renameColumns(formula, table)).toBe(renamed)
})

it("reads a copied formula where it is, and loses the cells before the first one", () => {
  expect(shiftFormula('=A2 & " it""s " & $B$1', 1, 1, "lose")).toBe('=B3 & " it""s " & $B$1')
  // One row up from A1 there is no cell, and the whole range is lost with that corner. Data!A3 has
  // room and becomes Data!A2.
  expect(shiftFormula("=SUM(A1:A2)+Data!A3", -1, 0, "lose")).toBe("=SUM(#REF!)+Data!A2")
})
