/*
 * Checks that the sheet goes on computing when the worker behind its formulas is terminated or
 * can't load its script. The global Worker is replaced with a subclass that records each worker as
 * it is made, so the test can terminate the latest and wait for a successor. Edits go in through
 * the grid, and totals are polled because results come back later.
 */
import { afterEach, expect, it, vi } from "vitest"
import {
  writeRelationships,
  writeWorkbook
} from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { calculation, mountForTest } from "./fixtures/mountForTest.ts"

const workers: Worker[] = []
/**
 * Holds for one construction: the constructor resets it, so the worker made after the failed one
 * loads its real script.
 */
let isScriptMissing = false

class KnownWorker extends Worker {
  constructor(url: string | URL, options?: WorkerOptions) {
    super(isScriptMissing ? "/missing.js" : url, options)
    isScriptMissing = false
    workers.push(this)
  }
}

afterEach(() => {
  vi.unstubAllGlobals()
  workers.length = 0
})

const main = "http://schemas.openxmlformats.org/spreadsheetml/2006/main"
/**
 * C1 adds plain cells, while B3 adds a table's column by name, so a successor has to know the
 * table as well as the cells.
 */
const workbook = writeWorkbook({
  sheets: [
    {
      xml: `<sheetData><row r="1"><c r="A1"><v>2</v></c><c r="B1"><v>3</v></c><c r="C1"><f>SUM(A1:B1)</f><v>5</v></c></row><row r="3"><c r="A3" t="inlineStr"><is><t>Unit</t></is></c><c r="B3"><f>SUM(Sales[Unit])</f><v>7</v></c></row><row r="4"><c r="A4"><v>7</v></c></row></sheetData><tableParts><tablePart r:id="rId1"/></tableParts>`
    }
  ],
  parts: {
    "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([["../tables/table1.xml", "table"]]),
    "xl/tables/table1.xml": `<table xmlns="${main}" displayName="Sales" ref="A3:A4"><tableColumns><tableColumn name="Unit"/></tableColumns></table>`
  }
})

it.each([
  { when: "was ended twice", isMissing: false, ends: 2 },
  { when: "never started", isMissing: true, ends: 0 }
])("computes on when the formulas' worker $when", async ({ isMissing, ends }) => {
  vi.stubGlobal("Worker", KnownWorker)
  isScriptMissing = isMissing
  const onWorkbookChangeRejected = vi.fn()
  const { mounted } = await mountForTest(workbook, { listener: { onWorkbookChangeRejected } })
  const sheet = mounted.api.getActiveWorkbook()!.getActiveSheet()
  const readTotals = () => [sheet.getRange("C1").getValue(), sheet.getRange("B3").getValue()]
  sheet.getRange("A1").setValue(30)
  await expect.poll(readTotals, calculation).toEqual([33, 7])
  for (let end = 1; end <= ends; end++) {
    workers.at(-1)!.terminate()
    // No worker hears of this one: the next gets a workbook that has it.
    sheet.getRange("A1").setValue(100 * end)
    await expect.poll(() => workers.length, calculation).toBe(end + 1)
    sheet.getRange("B1").setValue(end)
    // In the second round A1 is 200 and B1 is 2, which makes 202, or 101 * 2. A successor that had
    // missed the edit of A1 would come to another sum.
    await expect.poll(readTotals, calculation).toEqual([101 * end, 7])
  }
  sheet.getRange("A4").setValue(8)
  // C1 keeps its last sum: 200 + 2 after two ends, 30 + 3 where no worker was terminated. B3 alone
  // follows A4.
  await expect.poll(readTotals, calculation).toEqual([ends > 0 ? 202 : 33, 8])
  expect(onWorkbookChangeRejected).not.toHaveBeenCalled()
  mounted.dispose()
})
