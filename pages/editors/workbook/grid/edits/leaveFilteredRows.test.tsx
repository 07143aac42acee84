/*
 * Empties a filtered list across a hidden row and checks that this row keeps its value and that
 * SUBTOTAL leaves it out.
 */
import { expect, it } from "vitest"
import { writeWorkbook } from "../../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { calculation, mountForTest } from "../../mount/fixtures/mountForTest.ts"

it("changes only what a filtered list shows, and adds up no more", async () => {
  const rows = [1, 2, 3, 4, 5, 6].map(
    (row) =>
      `<row r="${row}" ${row === 3 ? 'hidden="1"' : ""}><c r="A${row}"><v>${row}</v></c></row>`
  )
  const total = `<row r="8"><c r="A8"><f>SUBTOTAL(9,A2:A6)</f><v>17</v></c></row>`
  const filter = `<autoFilter ref="A1:A6"><filterColumn colId="0"><filters><filter val="2"/></filters></filterColumn></autoFilter>`
  const { mounted } = await mountForTest(
    writeWorkbook({ sheets: [{ xml: `<sheetData>${rows.join("")}${total}</sheetData>${filter}` }] })
  )
  const sheet = mounted.api.getActiveWorkbook()!.getActiveSheet()
  sheet.getRange("A2:A4").clearContent()
  expect(sheet.getRange("A2:A4").getValues().flat()).toEqual([null, 3, null])
  // Rows 2 and 4 are empty now and row 3 is hidden, which leaves 5 + 6 = 11. With the hidden 3 it
  // would be 14.
  await expect.poll(() => sheet.getRange("A8").getValue(), calculation).toBe(11)
  mounted.dispose()
})
