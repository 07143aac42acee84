/*
 * Checks the table code without drawing anything: reading delimited text, cutting at the limits,
 * sorting, choosing a delimiter and estimating widths. The reader is tested with small cases
 * written here and with the files of the csv-spectrum package, which are read from node_modules.
 * Limits come from the constants, so the cases follow when those change.
 */
import { readdirSync, readFileSync } from "node:fs"
import { expect, it } from "vitest"
import { chooseDelimiter } from "./chooseDelimiter.ts"
import { parseDelimited } from "./parseDelimited.ts"
import { MAX_TABLE_COLUMNS, MAX_TABLE_ROWS } from "./ParsedTable.ts"
import type { SortDirection } from "./sortKeys.ts"
import { sortRows } from "./sortRows.ts"
import { CAPITAL_WIDTH, textWidth } from "./textWidth.ts"

// The last case shows that shorter rows are filled with empty cells up to the widest one.
it.each([
  { when: "nothing", text: "", rows: [] },
  { when: "a byte-order mark", text: "\uFEFFa,b", rows: [["a", "b"]] },
  { when: "quotes around all kinds", text: '"a,\r\n""b""",c', rows: [['a,\r\n"b"', "c"]] },
  { when: "more after the quotes", text: '"a"b"c,d', rows: [['ab"c', "d"]] },
  { when: "a quote within a field", text: 'a"b,c"', rows: [['a"b', 'c"']] },
  { when: "a quote that nobody closes", text: 'a,"b\nc,d', rows: [["a", "b\nc,d"]] },
  { when: "each kind of line end", text: "a\rb\r\nc\nd\n", rows: [["a"], ["b"], ["c"], ["d"]] },
  { when: "an empty line", text: "a\n\nb", rows: [["a"], [""], ["b"]] },
  {
    when: "rows of any length",
    text: "a\nb,c\n,",
    rows: [
      ["a", ""],
      ["b", "c"],
      ["", ""]
    ]
  }
])("reads $when", ({ text, rows }) => {
  expect(parseDelimited(text, ",").rows).toEqual(rows)
})

const spectrum = new URL("../../../../node_modules/csv-spectrum/", import.meta.url)
const read = (path: string) => readFileSync(new URL(path, spectrum), "utf8")
/** Its expected value belongs to another file. */
const misplaced = "location_coordinates.csv"

it.each(readdirSync(new URL("csvs", spectrum)).filter((name) => name !== misplaced))(
  "reads %s of the collection",
  (name) => {
    // The first row gives the keys, and each later row becomes a record by position, the shape in
    // which the collection states what it expects.
    const [header = [], ...rows] = parseDelimited(read(`csvs/${name}`), ",").rows
    const records = rows.map((row) => Object.fromEntries(header.map((key, at) => [key, row[at]])))
    expect(records).toEqual(JSON.parse(read(`json/${name.replace("csv", "json")}`)))
  }
)

it.each([
  { when: "fits", rows: MAX_TABLE_ROWS, columns: MAX_TABLE_COLUMNS, cut: [false, false] },
  { when: "is too long", rows: MAX_TABLE_ROWS + 1, columns: 1, cut: [true, false] },
  { when: "is too wide", rows: 2, columns: MAX_TABLE_COLUMNS + 1, cut: [false, true] }
])("tells whether a table $when", ({ rows, columns, cut }) => {
  // Just the first row has the full width. The others have one field, so the length of the second
  // row below shows both the filling and the cut.
  const table = parseDelimited(`${"a,".repeat(columns - 1)}a\n` + "b\n".repeat(rows - 1), ",")
  expect([table.rowsTruncated, table.columnsTruncated]).toEqual(cut)
  expect(table.rows.length).toBe(Math.min(rows, MAX_TABLE_ROWS))
  expect(table.totalRows).toBe(rows)
  expect(table.rows[1]!.length).toBe(Math.min(columns, MAX_TABLE_COLUMNS))
})

it.each<{ direction: SortDirection; cells: string[] }>([
  { direction: "ascending", cells: ["-1", "9", "1,000", "a", "b", "", " "] },
  { direction: "descending", cells: ["b", "a", "1,000", "9", "-1", "", " "] }
])("sorts $direction, with empty cells last", ({ direction, cells }) => {
  // The empty cell and the blank one count as equal, so they keep this order in both directions.
  // "1,000" lands beyond "9" because it is read as a number.
  const rows = ["", "b", "9", "a", " ", "1,000", "-1"].map((cell) => [cell])
  expect(sortRows(rows, { column: 0, direction }, "en").flat()).toEqual(cells)
})

it("knows what parts the fields", () => {
  // The quoted part is taken out before counting: the semicolon then gives three parts, the comma
  // one.
  expect(chooseDelimiter("a.csv", 'Name;"1,2,3,4";Price\n')).toBe(";")
  // Every delimiter gives one part here, and the first in the list wins a tie.
  expect(chooseDelimiter("a.csv", "Name\n")).toBe(",")
  // The ending decides, although commas would give more parts than the tab.
  expect(chooseDelimiter("a.tsv", "a,b,c\td")).toBe("\t")
})

it("estimates how wide a text is", () => {
  expect(textWidth("ABCde")).toBe(5 + 3 * (CAPITAL_WIDTH - 1))
  // Not plain ASCII, so it is measured character by character: 1.25 + 1 + 2 + 2 = 6.25. The emoji
  // counts once, though it takes two places in the string.
  expect(textWidth("Éa漢😀")).toBe(CAPITAL_WIDTH + 1 + 2 + 2)
})
