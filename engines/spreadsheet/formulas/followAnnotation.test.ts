/*
 * Checks how rules, dropdowns, links and notes follow their cells when cells are inserted, removed
 * or moved. The helpers build each edit from cell names, and `follow` turns the outcome into text:
 * the ranges in one string, then the formulas, or null when the annotation can't go on. The tables
 * pair an edit with that outcome. All cells are on the sheet "Data" unless a test says otherwise.
 */
import { expect, it } from "vitest"
import { formatRangeReference, parseRangeReference } from "../base/cellReference.ts"
import { type CellMove, insertCells, moveCells, removeCells } from "./cellShifts.ts"
import { type AnnotatedMove, type Annotation, followAnnotation } from "./followAnnotation.ts"

const at = (cells: string) => ({ ...parseRangeReference(cells)!, sheetName: "Data" })
/**
 * Rows count from 0, so this reaches the last of 1,048,576 rows.
 */
const inColumnsOf = (cells: string) => ({ ...at(cells), startRow: 0, endRow: 1_048_575 })
/**
 * Inserting shifts cells down within the given columns only, so everything in those columns can
 * move and nothing beside them.
 */
const insert = (cells: string): CellMove => ({
  shift: insertCells(at(cells), "rows"),
  movable: inColumnsOf(cells)
})
const remove = (cells: string): CellMove => ({
  shift: removeCells(at(cells), "rows"),
  movable: inColumnsOf(cells)
})
/**
 * The target is named as well, since what stood there is overwritten.
 */
const move = (from: string, to: string): CellMove => ({
  shift: moveCells(at(from), at(to)),
  movable: at(from),
  overwritten: at(to)
})
const follow = (
  kind: Annotation["kind"],
  cells: string,
  by: AnnotatedMove,
  formulas: string[] = []
) => {
  const annotation = { kind, ranges: cells.split(" ").map(at), formulas }
  const followed = followAnnotation(annotation, "Data", by)
  return followed && [followed.ranges.map(formatRangeReference).join(" "), ...followed.formulas]
}

// In the second case A2 leaves A1:A3, so the range falls into A1 and A3, and E5 joins them. In the
// last, A1 lands on A3, which is already coloured and must not be listed twice.
it.each([
  ["colours new cells among its own", "C7:C10", insert("A9:F9"), "C7:C11"],
  ["colours a cell wherever it goes", "A1:A3", move("A2", "E5"), "A1 A3 E5"],
  ["colours what comes into its cells", "A1:A3", move("E5", "A2"), "A1:A3"],
  ["colours each cell once", "A1:A3", move("A1", "A3"), "A2 A3"]
])("a rule %s", (_, cells, by, followed) => {
  expect(follow("format", cells, by)).toEqual([followed])
})

// The formula is written for the first row of the range, so "$A1" becomes "$A2" once the range
// begins at A2. $H$9 stays, as column H is outside the inserted cells. Inserting at B3 alone would
// shift B against A, C and D, and no single formula fits that.
it.each([
  ["with all of its rows", insert("A1:D1"), ["A2:D10", "$A2>$H$9"]],
  ["while it gets another row", insert("A3:E3"), ["A1:D10", "$A1>$H$9"]],
  ["when one of its cells has left", move("A1", "F1"), ["A1:D9", "$A1>$H$9"]],
  ["when what it compares with has", move("H9", "H2"), ["A1:D9", "$A1>$H$2"]],
  ["without its first row", remove("A1:D1"), ["A1:D8", "$A1>$H$9"]],
  ["not beside the cells that it compares", insert("B3"), null],
  ["not without what it compares with", remove("H9"), null]
])("a rule that compares each row goes on %s", (_, by, followed) => {
  expect(follow("format", "A1:D9", by, ["$A1>$H$9"])).toEqual(followed)
})

// After A1 has left, the first range begins at A2, and the formula is written for that cell.
it.each([
  ["one cell has left", move("A1", "F5"), ["A2:A9 F5", "A2>$H$9"]],
  ["the others close up", remove("A1:A2"), ["A1:A7", "A1>$H$9"]],
  ["what it compares with has gone on", move("H9", "H2"), ["A1:A9", "A1>$H$2"]]
])("a rule that looks at each cell alone goes on when %s", (_, by, followed) => {
  expect(follow("format", "A1:A9", by, ["A1>$H$9"])).toEqual(followed)
})

it.each(["format", "validation"] as const)(
  "a %s stays on its sheet when a cell leaves that",
  (kind) => {
    const [from, to] = [at("A1:F1"), { ...at("A1:F1"), sheetName: "Done" }]
    // Even with `bringsValidation` set, the sheet that the cell comes to gets nothing from this
    // annotation.
    const by = {
      shift: moveCells(from, to),
      movable: from,
      overwritten: to,
      bringsValidation: true
    }
    expect(follow(kind, "A1:A9", by, ["A1>$H$9"])).toEqual(["A1:A9", "A1>$H$9"])
    const other = { kind, ranges: [at("A1")], formulas: [] }
    // `toBe` asks for the very same object, not for an equal copy.
    expect(followAnnotation(other, "Done", by)).toBe(other)
    // Its only cell has left the sheet, so nothing remains to carry it.
    expect(follow(kind, "A1", by)).toBeNull()
  }
)

// "D2:D5" has no dollars, yet with a single cell there is no other one for which it would mean
// another list.
it("a dropdown of one cell goes on to list the same cells, also those without dollars", () => {
  expect(follow("validation", "B2", move("D2:D5", "H2:H5"), ["D2:D5"])).toEqual(["B2", "H2:H5"])
})

// A2 drops out only in the second case, where the arriving cell has a dropdown of its own.
it("a dropdown stays when a cell comes onto its own, unless that brings another one", () => {
  const by = move("E5", "A2")
  expect(follow("validation", "A1:A3", by)).toEqual(["A1:A3"])
  expect(follow("validation", "A1:A3", { ...by, bringsValidation: true })).toEqual(["A1 A3"])
})

it("a link or note goes with its cell, and not without it", () => {
  expect(follow("link", "B2", insert("A1:C1"))).toEqual(["B3"])
  expect(follow("note", "B2", remove("B2"))).toBeNull()
  // Losing one of four cells only makes the range shorter: the other three close up to B2:B4.
  expect(follow("validation", "B2:B5", remove("B2"))).toEqual(["B2:B4"])
})
