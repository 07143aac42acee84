/*
 * Checks the two decisions made about a workbook's formulas when it opens: whether the grid may
 * compute them anew, and whether the file has results to lose. Both are tested with bare workbook
 * data, without reading a file.
 */
import { expect, it } from "vitest"
import { lacksResults, shouldRecalculateOnLoad } from "./shouldRecalculateOnLoad.ts"

/**
 * Without arguments this describes a workbook that may be recalculated, so each case states just
 * what differs. The options are spread last to override the defaults. The formulas fill one row, a
 * column each.
 */
const load = ({
  formulas = ["=A1"],
  names = {},
  ...options
}: {
  readonly formulas?: readonly string[]
  readonly names?: unknown
  readonly requested?: boolean
  readonly unimplementedFunctions?: readonly string[]
}) =>
  shouldRecalculateOnLoad({
    requested: true,
    unimplementedFunctions: [],
    workbookData: {
      sheets: {
        one: { cellData: { 3: Object.fromEntries(formulas.map((f, at) => [at, { f }])) } }
      },
      resources: [{ name: "SHEET_DEFINED_NAME_PLUGIN", data: JSON.stringify(names) }]
    },
    ...options
  })

// The 50,001 formulas are one more than the limit. The name that is `null` has to be passed over
// without an error.
it.each([
  { when: "its formulas are plain", options: {}, expected: true },
  { when: "nobody asks for it", options: { requested: false }, expected: false },
  {
    when: "the grid lacks a function",
    options: { unimplementedFunctions: ["PY"] },
    expected: false
  },
  {
    when: "one refers to a table",
    options: { formulas: ["=1", "=SUM(Sales[Total])"] },
    expected: false
  },
  {
    when: "one refers to another file",
    options: { formulas: ['=\'[1]"a\'!A1&"b"'] },
    expected: false
  },
  {
    when: "one asks for what two ranges have in common",
    options: { formulas: ["=SUM(A1:C3 'My data'!B2:D4)"] },
    expected: false
  },
  {
    when: "one asks for several ranges at once",
    options: { formulas: ["=SUM((A1:A2,A4))"] },
    expected: false
  },
  {
    when: "blanks stand between its words",
    options: {
      formulas: [
        "=IF( A1 > 'My data'!B2, \"one two\", SUM(B1, C1) )",
        "=SUM(  A1 )",
        "=(A1+MAX(A1,B1))*2"
      ]
    },
    expected: true
  },
  {
    when: "a bracket stands in a text",
    options: { formulas: ['=TEXT(A1,"[h]:mm")'] },
    expected: true
  },
  {
    when: "a name refers to another file",
    options: { names: { one: { formulaOrRefString: "[1]Sheet1!$A$1" }, two: null } },
    expected: false
  },
  { when: "there are too many", options: { formulas: Array(50_001).fill("=1") }, expected: false }
])("computes a workbook anew ($expected) when $when", ({ options, expected }) => {
  expect(load(options)).toBe(expected)
})

// A result of 0 counts as none, because some programs write it without computing. An empty text is
// a real result, and a workbook without formulas has none to compute.
it.each([
  {
    when: "no formula has one",
    cells: [{ f: "=1" }, { f: "=Sales[Total]", v: 0 }],
    expected: true
  },
  { when: "one has a number", cells: [{ f: "=1" }, { f: "=2", v: 2 }], expected: false },
  { when: "one has come to an empty text", cells: [{ f: '=""', v: "" }], expected: false },
  { when: "there is no formula", cells: [{ v: 0 }], expected: false }
])("knows ($expected) whether results could be lost when $when", ({ cells, expected }) => {
  // `entries` pairs the cells with their positions, which become the columns.
  expect(
    lacksResults({ sheets: { one: { cellData: { 3: Object.fromEntries(cells.entries()) } } } })
  ).toBe(expected)
})
