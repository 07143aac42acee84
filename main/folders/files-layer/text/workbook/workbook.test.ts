/*
 * Runs convertFolderWorkbook on small workbooks that aWorkbook builds in memory, and checks the
 * text it resolves to or the refusal it rejects with. The cases go from ordinary cells through
 * huge declared ranges, unreadable packages and a cancelled conversion to the preview of a
 * workbook that is too large. The last table calls readRowNumbers alone, on bare strings of row
 * markup.
 */
import { expect, it } from "vitest"
import { aWorkbook } from "../fixtures/aWorkbook.ts"
import { convertFolderWorkbook } from "./convertFolderWorkbook.ts"
import { readRowNumbers } from "./sheetParts.ts"

const path = "/local-mount/plan.xlsx"
const damaged =
  "/local-mount/plan.xlsx couldn't be read as an Excel workbook. It may be damaged or protected by a password. Tell the user"

it("writes a workbook as tables, with what its formulas came to", async () => {
  const workbook = aWorkbook({
    strings: ["Name", "two\nlines"],
    sheets: [
      {
        name: "Costs &amp; more",
        target: "/xl/worksheets/Costs.xml",
        rows: `<row r="1"><c r="A1" t="s"><v>0</v></c><c r="D1"><v>1.5</v></c></row>
          <row r="3"><c r="B3" t="s"><v>1</v></c><c r="C3" s="1"><v>45322.395833333336</v></c></row>
          <row r="4"><c r="A4"><f t="shared" ref="A4:A5" si="0">D1*2</f><v>3</v></c><c r="D4" t="b"><v>1</v></c></row>
          <row r="5"><c r="A5"><f t="shared" si="0"/><v>4</v></c><c r="B5" t="str"><f>D1</f><v>text</v></c></row>`
      },
      { name: "Empty", rows: "" }
    ]
  })
  // The count in brackets is the number of the last row, so it says 5 although row 2 has no line
  // of its own. In the date, the fraction .395833 of a day is 9.5 hours, hence 09:30.
  expect(await convertFolderWorkbook(path, workbook)).toBe(
    `Sheets: "Costs & more" (5 rows), "Empty" (0 rows)

Sheet "Costs & more"
\tA\tB\tC\tD
1\tName\t\t\t1.5
3\t\t"two\\nlines"\t2024-01-31T09:30:00.000Z
4\t3\t\t\ttrue
5\t4\t"text"

Sheet "Empty"
`
  )
})

it("reads past what names millions of cells in a few bytes", async () => {
  // The whole grid: 1,048,576 rows by 16,384 columns, about 17 billion cells. Anything that walked
  // through the range cell by cell would not come to an end here.
  const all = "A1:XFD1048576"
  const workbook = aWorkbook({
    definedNames: `<definedName name="all">S0!$A$1:$XFD$1048576</definedName>`,
    sheets: [
      {
        rows: `<row r="1048576"><c r="XFD1048576"><v>7</v></c></row>`,
        after: `<mergeCells><mergeCell ref="${all}"/></mergeCells><dataValidations><dataValidation type="whole" sqref="${all}"><formula1>1</formula1></dataValidation></dataValidations>`
      }
    ]
  })
  // Only the column that holds a value gets a heading, so the 16,383 empty ones before it leave no
  // trace.
  expect(await convertFolderWorkbook(path, workbook)).toContain("\tXFD\n1048576\t7\n")
})

it.each([
  { when: "it is no package", workbook: new TextEncoder().encode("PK, or not") },
  {
    when: "a row has no place",
    workbook: aWorkbook({ sheets: [{ rows: `<row r="4000000000"/>` }] })
  },
  { when: "it has no sheets", workbook: aWorkbook({ sheets: [] }) }
])("refuses a workbook when $when", async ({ workbook }) => {
  // The inputs fail in different ways, yet the caller gets the same refusal with the same wording
  // for each.
  await expect(convertFolderWorkbook(path, workbook)).rejects.toMatchObject({
    name: "ToolRefusalError",
    message: expect.stringContaining(damaged)
  })
})

it("lets the next one have its turn when nobody waits for a workbook any more", async () => {
  const cancelling = new AbortController()
  const wide = aWorkbook({ sheets: [{ rows: rowsOf(`<c r="XFDN"><v>N</v></c>`, 100_000) }] })
  const read = convertFolderWorkbook(path, wide, cancelling.signal)
  // Nothing is awaited between the start and this line, so the abort comes while the conversion is
  // still pending.
  cancelling.abort()
  await expect(read).rejects.toThrow()
  const next = aWorkbook({ sheets: [{ rows: `<row r="1"><c r="A1"><v>8</v></c></row>` }] })
  // Finishes only if the cancelled conversion no longer holds up the one after it.
  expect(await convertFolderWorkbook(path, next)).toContain("8")
})

it("shows the first rows of a workbook that is too large, and of each of its sheets", async () => {
  const text = "x".repeat(10_000)
  // The long text is stored once but shown by 2000 cells, which would make 20 million characters
  // if written out.
  const workbook = aWorkbook({
    strings: [text],
    sheets: [
      { name: "Long", rows: rowsOf(`<c r="AN" t="s"><v>0</v></c>`) },
      { name: "Short", rows: rowsOf(`<c r="BN"><v>N</v></c>`) }
    ]
  })
  const preview = await convertFolderWorkbook(path, workbook)
  expect(preview).toContain("Work from this preview.")
  expect(preview).toContain(`Sheet "Long", which ends with row 2000\n\tA\n1\t${text}\n2\t`)
  // The long sheet comes first and must not use up the room of the short one.
  expect(preview).toContain(`Sheet "Short", which ends with row 2000\n\tB\n1\t1\n2\t2\n`)
  expect(preview.length).toBeLessThanOrEqual(100_000)
})

// A row without a number follows the one before it, or is 1 at the start. That is why a plain row
// after 1048576 fails as 1048577.
it.each([
  { rows: `<row r="5"/><row spans="1:2"><c r="A6"/></row>`, numbers: [5, 6] },
  { rows: `<row/><rowBreaks count="1"/><x:row r='9'/>`, numbers: [1, 9] },
  { rows: `<row r="0"/>`, problem: "The worksheet has a row numbered 0." },
  { rows: `<row r="A1"/>`, problem: "The worksheet has a row numbered A1." },
  { rows: `<row r="1048576"/><row/>`, problem: "The worksheet has a row numbered 1048577." }
])("finds the rows of $rows", ({ rows, numbers, problem }) => {
  if (numbers) expect(readRowNumbers(rows)).toEqual(numbers)
  else expect(() => readRowNumbers(rows)).toThrow(problem)
})

/** Rows with one cell, where N stands for the row's number. */
function rowsOf(cell: string, count = 2000): string {
  // Each N in the cell is replaced, in its reference as in its value: for row 3, "AN" becomes
  // "A3".
  const numbers = Array.from({ length: count }, (_, at) => String(at + 1))
  return numbers.map((row) => `<row r="${row}">${cell.replaceAll("N", row)}</row>`).join("")
}
