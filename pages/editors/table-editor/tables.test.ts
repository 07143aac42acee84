/*
 * Pins down how tables in Markdown and CSV are read, edited, undone, sorted, filtered, selected
 * and copied, mostly by comparing exact texts. The tests of edits share one path: readTableFile
 * gives a `writing` for a file's text, and an editing function takes it together with that same
 * text and returns the new text. Some of them read the result again to see that cells or row
 * counts agree. Edits count rows from the header, which is row 0, so the first row of data is 1.
 */
import { describe, expect, it } from "vitest"
import { createCellReader } from "#engines/numbers/index.ts"
import { readClipboardCells, writeClipboardCells } from "./copying/clipboardCells.ts"
import {
  getTableDataAsCsv,
  getTableDataAsHtml,
  getTableDataAsMarkdown
} from "./copying/tableTexts.ts"
import {
  addRows,
  fillCells,
  insertColumn,
  openCell,
  removeColumn,
  removeRows
} from "./editing/changeTable.ts"
import { noSelection, selectRows } from "./editing/selectRows.ts"
import { cancelStep, changeText, redo, startHistory, undo } from "./editing/textHistory.ts"
import { createCellComparison } from "./filters/createCellComparison.ts"
import { filterOperators, isFilterOperator } from "./filters/FilterOperator.ts"
import { matchesFilter } from "./filters/matchesFilter.ts"
import { parseTableEditorDataState } from "./markdown/parseTableEditorDataState.ts"
import { serializeToMarkdown } from "./markdown/serializeToMarkdown.ts"
import { splitUnescapedTableCells } from "./markdown/splitUnescapedTableCells.ts"
import { readTableFile } from "./table/readTableFile.ts"
import { createTable } from "./table/TableData.ts"

describe("a text of markdown", () => {
  // Both columns bear the same name, so a reader that kept cells by name would lose one of them.
  const table = "| 2024 | 2024 |\n|:--|--:|\n"
  // Rows are fitted to the header's two columns: "| a |" gains an empty cell, and "| b | c | d |"
  // loses its third. A case without an error expects parseError to be undefined. The last case has
  // a good row and still expects none, because text after the table refuses the whole.
  it.each([
    { when: "is blank", text: " \n\n", rows: [] },
    { when: "has a header alone", text: table, rows: [] },
    {
      when: "has short and long rows",
      text: `${table}| a |\r\n| b | c | d |`,
      rows: [
        ["a", ""],
        ["b", "c"]
      ]
    },
    { when: "begins with no table", text: "Costs\n\n| a |", error: "no_header" },
    { when: "has a header and a text", text: "| a |\ntext", error: "no_ruler" },
    { when: "has another number of columns", text: "| a | b |\n|---|", error: "column_count" },
    { when: "goes on", text: `${table}| a | b |\n\nThe end`, error: "other_text" }
  ])("that $when", ({ text, rows = [], error }) => {
    const { data, parseError } = parseTableEditorDataState(text, { isGenerating: false })
    expect([data.rows, parseError]).toEqual([rows, error])
  })

  it("shows rows while it is being written", () => {
    // During writing, the words before the table are passed over and the half row "| a" is filled
    // up to two cells. Once the text is finished, the same words make it fail with no_header.
    const text = `Here it is:\n\n${table}| a`
    expect(parseTableEditorDataState(text, { isGenerating: true })).toMatchObject({
      data: { rows: [["a", ""]] }
    })
    expect(parseTableEditorDataState(text, { isGenerating: false })).toMatchObject({
      parseError: "no_header"
    })
  })

  it("comes back with all its columns, signs and line ends", () => {
    // Holds what a round trip could lose: two columns of one name, a pipe, a line end, a column
    // without alignment, and a backslash followed by an n, which is two characters and no line
    // end.
    const data = createTable(
      ["2024", "Name", "2024"],
      [["a|b", "c\nd", "\\n"]],
      ["right", null, "center"]
    )
    const text = serializeToMarkdown(data)
    expect(text).toBe("| 2024 | Name | 2024 |\n| --: | --- | :-: |\n| a\\|b | c<br>d | \\n |")
    // toEqual passes over undefined properties, so this also demands that there is no parseError.
    expect(parseTableEditorDataState(text, { isGenerating: false })).toEqual({ data })
    expect(serializeToMarkdown({ ...data, rows: [] })).toBe(
      "| 2024 | Name | 2024 |\n| --: | --- | :-: |"
    )
    // The outer pipes leave an empty text at each end, and the spaces stay. Only a backslash
    // before a pipe is taken away; the one before c is kept.
    expect(splitUnescapedTableCells("| a\\|b | \\c |")).toEqual(["", " a|b ", " \\c ", ""])
  })
})

describe("a change", () => {
  // The blank first line, the padding and the short last row would all show if an edit wrote the
  // whole table anew.
  const aligned = "\n| What  | Weight |\n| ----- | -----: |\n|  Books |  40 kg |\n| Tools |\n"
  const open = "a | b\n--- | ---\nc | d"
  // Has a byte order mark, CRLF line ends, and a semicolon and a comma inside quotes, neither of
  // which may part fields.
  const csv = '\uFEFFName;Price\r\n"Tea; green";"1,5"\r\nMilk;2\r\n'
  // Padding takes up the difference in length: "5 kg" is one character shorter than "40 kg" and
  // gets one more space before it. An open line whose first cell is emptied needs a leading pipe,
  // or "d" would become the first cell. After a final backslash comes a space, so that it doesn't
  // escape the pipe. An emptied last line of CSV needs its own line end to remain a row. The name
  // with two semicolons is quoted, since they would outnumber the one comma in the header.
  it.each([
    {
      when: "of a cell",
      path: "a.md",
      file: aligned,
      row: 1,
      column: 1,
      text: "5 kg",
      gives: aligned.replace(" 40", "  5")
    },
    {
      when: "of a missing cell",
      path: "a.md",
      file: aligned,
      row: 2,
      column: 1,
      text: "a|b",
      gives: aligned.replace("Tools |", "Tools | a\\|b |")
    },
    {
      when: "of a name",
      path: "a.md",
      file: aligned,
      row: 0,
      column: 0,
      text: "Thing",
      gives: aligned.replace("What ", "Thing")
    },
    {
      when: "that empties an open line's first cell",
      path: "a.md",
      file: open,
      row: 1,
      column: 0,
      text: "",
      gives: "a | b\n--- | ---\n|  | d"
    },
    {
      when: "that ends with a backslash",
      path: "a.md",
      file: "|a|b|\n|-|-|\n|c|d|",
      row: 1,
      column: 0,
      text: "c\\",
      gives: "|a|b|\n|-|-|\n|c\\ |d|"
    },
    {
      when: "that empties the last line",
      path: "a.csv",
      file: "Name\nTea",
      row: 1,
      column: 0,
      text: "",
      gives: "Name\n\n"
    },
    {
      when: "of a field",
      path: "a.csv",
      file: csv,
      row: 2,
      column: 1,
      text: "3",
      gives: csv.replace("2", "3")
    },
    {
      when: "of a field in quotes",
      path: "a.csv",
      file: csv,
      row: 1,
      column: 1,
      text: '2"',
      gives: csv.replace("1,5", '2""')
    },
    {
      when: "that needs quotes",
      path: "a.csv",
      file: csv,
      row: 2,
      column: 0,
      text: "Milk\n;",
      gives: csv.replace("Milk", '"Milk\n;"')
    },
    {
      when: "of a name that would part the fields anew",
      path: "a.csv",
      file: "Name,Price\nTea,8\n",
      row: 0,
      column: 0,
      text: "Note; size; colour",
      gives: '"Note; size; colour",Price\nTea,8\n'
    }
  ])("$when touches nothing else", ({ path, file, gives, ...change }) => {
    const { writing } = readTableFile(path, file)
    const changed = openCell(writing, file, change)(change.text)
    expect(changed).toBe(gives)
    const { data } = readTableFile(path, changed)
    // The names go in as row 0, so change.row is an index for the header and the data alike.
    const cells = [data.columns.map(({ name }) => name), ...data.rows]
    expect(cells[change.row]![change.column]).toBe(change.text)
  })

  // A new row takes the form of its file: padding, outer pipes, or a semicolon and CRLF.
  // "Name\nTea" gets two line ends, one to close "Tea" and one to make the empty row.
  it.each([
    {
      path: "a.md",
      file: aligned,
      added: `${aligned}|       |  |\n`,
      without: "\n| What  | Weight |\n| ----- | -----: |\n"
    },
    { path: "a.md", file: open, added: `${open}\n|  |  |`, without: "a | b\n--- | ---" },
    { path: "a.csv", file: csv, added: `${csv};\r\n`, without: "\uFEFFName;Price\r\n" },
    { path: "a.csv", file: "Name\nTea", added: "Name\nTea\n\n", without: "Name" }
  ])("of the rows of $file keeps the header and the others", ({ path, file, added, without }) => {
    const { writing, data } = readTableFile(path, file)
    const changed = addRows(writing, file, data.columns.length, [[]])
    expect(changed).toBe(added)
    expect(readTableFile(path, changed).data.rows.length).toBe(data.rows.length + 1)
    // Adding 1 steps over the header, so all rows of data go and the header stays.
    expect(removeRows(writing, file, new Set(data.rows.map((_, index) => index + 1)))).toBe(without)
  })

  // A short row stays short: "| c |" gets the new cell but none for column b. Without its only
  // cell it becomes "||", which is still a row. The comma in "c," is text and parts nothing.
  it.each([
    {
      path: "a.md",
      file: "| a | b |\n|:--|---|\n| c |",
      wider: "| a |  | b |\n|:--| --- |---|\n| c |  |",
      narrower: "| b |\n|---|\n||"
    },
    { path: "a.csv", file: 'a,b\n"c,",d\n', wider: 'a,,b\n"c,",,d\n', narrower: "b\nd\n" }
  ])("of the columns of $file", ({ path, file, wider, narrower }) => {
    const { writing } = readTableFile(path, file)
    expect(insertColumn(writing, file, 1)).toBe(wider)
    expect(removeColumn(writing, file, 0)).toBe(narrower)
  })
})

// Rows and texts are paired by position, so with rows [2, 1] the first text goes to row 2. A null
// row adds one at the end. A block that is wider than the table widens the header, but rows it
// doesn't touch stay as they are, such as "Tea,8" under three columns.
it.each([
  {
    when: "over cells that are there",
    path: "a.csv",
    block: { rows: [2, 1], column: 1, texts: [["x,y"], [""]] },
    gives: 'Name,Price\nTea,\nMilk,"x,y"\n'
  },
  {
    when: "beyond the last row and column",
    path: "a.csv",
    block: { rows: [2, null], column: 1, texts: [["3", "cold"], ["4"]] },
    gives: "Name,Price,\nTea,8\nMilk,3,cold\n,4,\n"
  },
  {
    when: "beyond the last column of a markdown table",
    path: "a.md",
    block: { rows: [0], column: 1, texts: [["Price", "Note"]] },
    gives: "| Name | Price | Note |\n|--| --- | --- |\n| Tea |"
  }
])("fills $when", ({ path, block, gives }) => {
  const file = path === "a.md" ? "| Name |\n|--|\n| Tea |" : "Name,Price\nTea,8\nMilk,2\n"
  const { writing, data } = readTableFile(path, file)
  expect(fillCells(writing, file, data.columns.length, block)).toBe(gives)
})

it("gives spreadsheets cells, and takes theirs", () => {
  const cells = [
    ["a\tb", "two\nlines", '"quoted"'],
    ['5" pipe', "", " c "]
  ]
  const text = writeClipboardCells(cells)
  // A tab, a line end or a quote at the start puts a cell in quotes, with inner quotes doubled.
  // The quote within 5" pipe needs none.
  expect(text).toBe('"a\tb"\t"two\nlines"\t"""quoted"""\n5" pipe\t\t c ')
  expect(readClipboardCells(text)).toEqual(cells)
  // Text goes on after the closing quote, so the quotes belong to the cell. The last line end adds
  // no empty row.
  expect(readClipboardCells('"So" it says\r\n1\r\n')).toEqual([['"So" it says'], ["1"]])
})

it("undoes step by step, and forgets a step that was cancelled", () => {
  // Changes with the same step object count as one step, by identity: a single undo leads from
  // "abc" to "a". Each new {} begins another step.
  const step = {}
  const typed = changeText(changeText(startHistory("a"), "ab", step), "abc", step)
  const more = changeText(typed, "d", {})
  expect([undo(more).text, undo(undo(more)).text, redo(undo(more)).text]).toEqual(["abc", "a", "d"])
  // A cancelled step leaves nothing to undo or redo. Once a later step lies on top, cancelling
  // returns the very same history.
  expect(cancelStep(typed, step)).toMatchObject({ text: "a", done: [], undone: [] })
  expect(cancelStep(more, step)).toBe(more)
})

it("sorts amounts by their value, and all else as texts", () => {
  const cells = [
    "v1.10.0",
    "€ 1.200,50",
    "40 kg",
    "2024-02-01",
    "n/a",
    "-3",
    "2023-11-30",
    "v1.9.0"
  ]
  // The amounts lead as -3, 40 and 1200.50; the comma counts as the decimal sign here even under
  // "en". Version 9 comes before 10, which a comparison by characters would turn around.
  const sorted = [
    "-3",
    "40 kg",
    "€ 1.200,50",
    "2023-11-30",
    "2024-02-01",
    "n/a",
    "v1.9.0",
    "v1.10.0"
  ]
  // toSorted makes a new array, so the reader keeps seeing the cells in their first order.
  expect(cells.toSorted(createCellComparison(createCellReader(() => cells, "en")))).toEqual(sorted)
})

it("filters by text and by number", () => {
  const cells = ["Tea", " ", "1,5", "12"]
  const shown = filterOperators.map((operator) =>
    cells.filter((text) =>
      matchesFilter(
        text,
        { operator, value: "1.5" },
        createCellReader(() => cells, "en")
      )
    )
  )
  // One list for each operator, in the order of filterOperators, so reordering those changes this
  // line. The value "1.5" finds "1,5" because both are read as the number 1.5.
  expect(shown).toEqual([[], cells, [" "], ["Tea", "1,5", "12"], ["1,5"], ["12"], []])
  expect([isFilterOperator("equals"), isFilterOperator("like")]).toEqual([true, false])
})

it("selects rows by clicks, with Shift all between", () => {
  const ids = Array.from({ length: 10 }, (_, index) => `${index}`)
  const click =
    (index: number, shiftKey = false) =>
    (selection: typeof noSelection) =>
      selectRows(selection, ids, index, { shiftKey })
  const clicks = [click(5, true), click(2, true), click(8, true)]
  const selection = clicks.reduce((before, next) => next(before), noSelection)
  // The first click has no anchor, so it selects row 5 alone and sets the anchor there. The next
  // two add 2 to 5 and 5 to 8, and the anchor stays at 5. Object.keys lists such keys in ascending
  // order, whatever the order of clicks.
  expect([Object.keys(selection.selected), selection.anchor]).toEqual([ids.slice(2, 9), 5])
  expect(click(5)(selection).selected["5"]).toBeUndefined()
})

it("copies what a spreadsheet, a page and a text can take", () => {
  const content = {
    headers: ["A|B", "Sum"],
    rows: [
      [{ text: "a < b" }, { text: "=1+1", html: "<b>2</b>" }],
      [{ text: 'x"\ny' }, { text: "-5" }]
    ]
  }
  // The apostrophe makes a spreadsheet show "=1+1" as text instead of calculating it. "-5" is a
  // plain number and gets none.
  expect(getTableDataAsCsv(content, { sanitizeData: true })).toBe(
    '\uFEFFA|B,Sum\na < b,\'=1+1\n"x""\ny",-5'
  )
  expect(getTableDataAsCsv({ ...content, rows: [] }, { sanitizeData: false })).toBe(
    "\uFEFFA|B,Sum\n"
  )
  expect(getTableDataAsMarkdown({ ...content, rows: content.rows.slice(0, 1) })).toBe(
    "| A\\|B | Sum |\n| --- | --- |\n| a < b | =1+1 |"
  )
  expect(getTableDataAsMarkdown({ ...content, rows: [] })).toBe("| A\\|B | Sum |\n| --- | --- |\n")
  // A cell's own html goes in as markup, in place of its text. A cell without it has its text
  // escaped.
  expect(getTableDataAsHtml({ ...content, rows: content.rows.slice(0, 1) })).toBe(
    [
      "<table>",
      "  <thead>",
      "    <tr>",
      "      <th>A|B</th>",
      "      <th>Sum</th>",
      "    </tr>",
      "  </thead>",
      "  <tbody>",
      "    <tr>",
      "      <td>a &lt; b</td>",
      "      <td><b>2</b></td>",
      "    </tr>",
      "  </tbody>",
      "</table>"
    ].join("\n")
  )
})
