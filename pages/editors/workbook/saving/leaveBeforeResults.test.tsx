import { expect, it } from "vitest"
import { readPreview } from "../../../../engines/spreadsheet/fixtures/EditedWorkbook.ts"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import {
  decodeWorkbookBase64,
  encodeWorkbookBase64,
  getSpreadsheetWorkbookBase64,
  updateSpreadsheetWorkbookBase64
} from "../../../documents/canvas-records/index.ts"
import { calculation, mountForTest } from "../mount/fixtures/mountForTest.ts"
import { SpreadsheetAutosave } from "./SpreadsheetAutosave.ts"

it("saves the new total of somebody who edits a number and leaves", async () => {
  const row = `<row r="1"><c r="A1"><v>2</v></c><c r="B1"><f>A1*10</f><v>20</v></c></row>`
  const bytes = writeWorkbook({ sheets: [{ xml: `<sheetData>${row}</sheetData>` }] })
  let folder = updateSpreadsheetWorkbookBase64({
    folder: { kind: "spreadsheet", entryPoint: "a.xlsx", files: {} },
    workbookBase64: encodeWorkbookBase64(bytes)
  })
  const file = { name: "Stock", canvaId: "book", canvaVersion: 1, folder }
  const autosave = new SpreadsheetAutosave(file, {
    keep() {},
    async persist(saved) {
      folder = saved
      return null
    },
    onReport() {}
  })
  const rendered = Promise.withResolvers<void>()
  const { mounted, container } = await mountForTest(bytes, {
    listener: {
      onRendered: rendered.resolve,
      onWorkbookChange: (changes) => autosave.record(changes),
      onCalculated: (changes) => autosave.recordResults(changes)
    }
  })
  autosave.attach(mounted)
  await rendered.promise
  const sheet = mounted.api.getActiveWorkbook()!.getActiveSheet()
  // The worker has started when this one is there.
  sheet.getRange("A1").setValue(3)
  await expect.poll(() => sheet.getRange("B1").getValue(), calculation).toBe(30)
  sheet.getRange("A1").setValue(4)
  container.remove()
  void autosave.leave().finally(() => mounted.dispose())
  await autosave.settle()
  const saved = decodeWorkbookBase64(getSpreadsheetWorkbookBase64(folder)!)
  const [{ cellData }] = Object.values((await readPreview(saved)).workbookData.sheets) as [
    { cellData: Record<number, Record<number, { v: unknown }>> }
  ]
  expect([cellData[0]![0]!.v, cellData[0]![1]!.v]).toEqual([4, 40])
})
