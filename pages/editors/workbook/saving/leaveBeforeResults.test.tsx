/*
 * Checks that totals depending on an edited number reach the file, even when the person leaves or
 * the app ends before they are calculated. A small workbook lives in variables that stand for the
 * disk, and each opening builds its own autosave and its own grid over them. Changes and
 * calculated results flow from the grid into the autosave, which writes the folder or keeps the
 * edits. The tests read A1 and B1 back from the folder, where B1 is ten times A1.
 */
import { afterEach, expect, it, vi } from "vitest"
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
import type { UnsavedEdits } from "./unsavedEdits.ts"

afterEach(() => vi.unstubAllGlobals())

/** The grid opens with old totals where it lacks a function. */
const cells = `<c r="A1"><v>2</v></c><c r="B1"><f>A1*10</f><v>20</v></c><c r="C1"><f>NOSUCH(1)</f><v>1</v></c>`

/** A workbook on this machine's disk, which somebody opens several times. */
function aWorkbook() {
  let folder = updateSpreadsheetWorkbookBase64({
    folder: { kind: "spreadsheet", entryPoint: "a.xlsx", files: {} },
    workbookBase64: encodeWorkbookBase64(
      writeWorkbook({ sheets: [{ xml: `<sheetData><row r="1">${cells}</row></sheetData>` }] })
    )
  })
  let edits: UnsavedEdits | null = null
  const read = () => decodeWorkbookBase64(getSpreadsheetWorkbookBase64(folder)!)
  const open = async () => {
    // After kill() nothing more reaches the disk, as if the process had ended, though promises of
    // that opening may still run.
    let isAlive = true
    const file = { name: "Stock", canvaId: "book", canvaVersion: 1, folder }
    const autosave = new SpreadsheetAutosave(file, {
      keep(unsaved) {
        // A copy, so that later changes to the autosave's own object don't alter what the disk
        // holds.
        if (isAlive) edits = structuredClone(unsaved)
      },
      async persist(saved) {
        if (isAlive) folder = saved
        return null
      },
      onReport() {}
    })
    autosave.restore(
      Promise.resolve({ workbookBase64: getSpreadsheetWorkbookBase64(folder)!, edits })
    )
    // Edits left over from the last opening are in the folder by now, so the read() below mounts a
    // workbook that has them.
    await autosave.settle()
    const rendered = Promise.withResolvers<void>()
    const { mounted, container } = await mountForTest(read(), {
      listener: {
        onRendered: rendered.resolve,
        onWorkbookChange: (changes) => autosave.record(changes),
        onCalculated: (changes) => autosave.recordResults(changes)
      }
    })
    autosave.attach(mounted)
    await rendered.promise
    const sheet = mounted.api.getActiveWorkbook()!.getActiveSheet()
    const kill = (): void => {
      isAlive = false
      autosave.detach()
      mounted.dispose()
    }
    return { autosave, mounted, container, sheet, kill }
  }
  const readFile = async () => {
    const [{ cellData }] = Object.values((await readPreview(read())).workbookData.sheets) as [
      { cellData: Record<number, Record<number, { v: unknown }>> }
    ]
    return [cellData[0]![0]!.v, cellData[0]![1]!.v]
  }
  return { open, readFile, getEdits: () => edits }
}

it("saves the new total of somebody who edits a number and leaves", async () => {
  const { open, readFile } = aWorkbook()
  const { autosave, mounted, container, sheet } = await open()
  // The worker has started when this one is there.
  sheet.getRange("A1").setValue(3)
  await expect.poll(() => sheet.getRange("B1").getValue(), calculation).toBe(30)
  sheet.getRange("A1").setValue(4)
  container.remove()
  // The grid must outlive the call to leave(), for the total of 4 is still being calculated in it.
  // Disposing of it at once would leave 30 or 20 in B1 instead of 40.
  void autosave.leave().finally(() => mounted.dispose())
  await autosave.settle()
  expect(await readFile()).toEqual([4, 40])
})

/** Never comes to a result. */
class BusyWorker extends Worker {
  override postMessage(): void {}
}

it.each([
  { when: "before the number is saved", isSaved: false },
  { when: "after that", isSaved: true }
])("saves the total next time when the app ends before it is there, $when", async ({ isSaved }) => {
  const { open, readFile, getEdits } = aWorkbook()
  // In place before the first opening, and taken away before the second, which needs a worker that
  // answers.
  vi.stubGlobal("Worker", BusyWorker)
  const first = await open()
  first.sheet.getRange("A1").setValue(4)
  await expect.poll(getEdits).not.toBeNull()
  // With this the 4 is in the folder when the app ends; without it the edit may be there only
  // among the kept ones.
  if (isSaved) await first.autosave.settle()
  first.kill()
  vi.unstubAllGlobals()
  const next = await open()
  // The number has been saved, but its total is still the 20 from the start.
  expect(await readFile()).toEqual([4, 20])
  await expect.poll(() => next.sheet.getRange("B1").getValue(), calculation).toBe(40)
  await next.autosave.settle()
  expect(await readFile()).toEqual([4, 40])
  // Once the total is saved too, nothing is left to restore.
  expect(getEdits()).toBeNull()
  next.kill()
})
