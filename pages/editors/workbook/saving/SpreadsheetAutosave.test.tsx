/*
 * Runs autosave against real workbooks and a made-up document, and checks what ends up in the
 * file. The document keeps a folder and the unsaved edits in a plain object that plays the disk;
 * pages opened on it share that object and can be killed, after which their writes are ignored. A
 * typical test opens an autosave, attaches a workbook in the role of the grid, records changes,
 * settles, and reads a column back from the saved folder. An edit is put into the workbook before
 * it is recorded, because most changes here hold no value themselves.
 */
import { expect, it } from "vitest"
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import {
  EditedWorkbook,
  readPreview
} from "../../../../engines/spreadsheet/fixtures/EditedWorkbook.ts"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import {
  decodeWorkbookBase64,
  encodeWorkbookBase64,
  getSpreadsheetWorkbookBase64,
  updateSpreadsheetWorkbookBase64
} from "../../../documents/canvas-records/index.ts"
import { applyAutosaveWorkbookEditTransaction } from "./applyAutosaveWorkbookEditTransaction.ts"
import type { EditBatchReport, PersistRefusal } from "./editBatch.ts"
import { openAutosave, showAutosave, type WorkbookDocument } from "./openAutosave.ts"
import { SpreadsheetExportWorkerError } from "./saveErrors.ts"
import { SpreadsheetAutosave } from "./SpreadsheetAutosave.ts"
import type { UnsavedEdits } from "./unsavedEdits.ts"

const toFolder = (bytes: Uint8Array<ArrayBuffer>): CanvasFolder =>
  updateSpreadsheetWorkbookBase64({
    folder: { kind: "spreadsheet", entryPoint: "a.xlsx", files: {} },
    workbookBase64: encodeWorkbookBase64(bytes)
  })
const toBytes = (folder: CanvasFolder) =>
  decodeWorkbookBase64(getSpreadsheetWorkbookBase64(folder)!)

/** A document on this machine's disk, as a page finds it and leaves it. */
function aDocument(bytes = writeWorkbook()) {
  const disk: { folder: CanvasFolder; edits: UnsavedEdits | null } = {
    folder: toFolder(bytes),
    edits: null
  }
  let answer: PersistRefusal | null = null
  const reports: EditBatchReport[] = []
  /** A page that works with it. Once it is killed, nothing of it arrives. */
  const openPage = () => {
    let isAlive = true
    const document: WorkbookDocument = {
      place: crypto.randomUUID(),
      show: () => () => {},
      readLeft: async () => ({
        workbookBase64: getSpreadsheetWorkbookBase64(disk.folder)!,
        edits: disk.edits
      }),
      keep(edits) {
        // A copy, so that edits changed later in memory don't reach the disk without another call.
        if (isAlive) disk.edits = structuredClone(edits)
      },
      async persist(folder) {
        // The folder is kept even when the answer is a refusal, as the document has the workbook
        // whatever the service says.
        if (isAlive) disk.folder = folder
        return answer
      }
    }
    // Taken once for each page, so a second open on the same page starts from this folder even
    // when the disk has moved on. What came later has to be found through readLeft.
    const { folder } = disk
    const file = { name: "Stock", canvaId: "book", canvaVersion: 1, folder }
    const open = () => openAutosave(file, document, (report) => reports.push(report))
    const kill = (): void => {
      isAlive = false
    }
    return { document, open, kill }
  }
  const refuseWith = (refusal: PersistRefusal): void => {
    answer = refusal
  }
  return { disk, reports, openPage, refuseWith }
}

/**
 * No cell is being written and no formulas are there, so a save has nothing to wait for in the
 * grid.
 */
const idleGrid = {
  readUnfinishedCell: () => null,
  endCellEdit() {},
  formulas: { hasAny: () => false, watch() {}, computeAfter() {}, waitForResults: async () => {} }
}

/** Somebody works in its grid. */
function attach(autosave: SpreadsheetAutosave, patchSource: EditedWorkbook): void {
  autosave.attach({ ...idleGrid, patchSource })
}

/** As somebody types it into the grid. */
function type(
  workbook: EditedWorkbook,
  startRow: number,
  startColumn: number,
  v: number
): SpreadsheetWorkbookChange {
  // The cell is set first, because the change says only where something was edited: its undefined
  // entry leaves the value to be read from the workbook.
  workbook.setCell("Sheet1", startRow, startColumn, { v, t: 2 })
  const place = { sheetName: "Sheet1", startRow, startColumn }
  return { type: "set-cell-content", ...place, cells: [[undefined]] }
}

async function readColumn(folder: CanvasFolder, column: number): Promise<readonly unknown[]> {
  const [sheet] = Object.values((await readPreview(toBytes(folder))).workbookData.sheets)
  // Gives the rows in ascending order and leaves out those that don't exist, so positions aren't
  // row numbers: without row 2, the values 5, 7 and 8 of rows 1, 3 and 4 come back as [5, 7, 8].
  return Object.values(sheet!.cellData!).map((cells) => cells[column]?.v)
}

it("takes back the edits that the file can't hold, and saves all others", async () => {
  // A1 and A2 belong to a data table, whose cells can't be edited one by one; column B is free.
  const half = `<row r="1"><c r="A1"><f t="dataTable" ref="A1:A2" r1="C1"/><v>1</v></c></row><row r="2"><c r="A2"><v>2</v></c></row>`
  const source = writeWorkbook({ sheets: [{ xml: `<sheetData>${half}</sheetData>` }] })
  const { disk, openPage } = aDocument(source)
  const autosave = openPage().open()
  const workbook = await EditedWorkbook.open(source)
  attach(autosave, workbook)
  autosave.record([type(workbook, 0, 1, 11), type(workbook, 0, 0, 7), type(workbook, 1, 1, 12)])
  // Not awaited, so that the next edit falls into the running save.
  void autosave.settle()
  // Whoever types on in the meantime loses nothing.
  autosave.record([type(workbook, 2, 1, 13)])
  await expect.poll(() => autosave.getState().shown?.source).toBe("rollback")
  // A second refused edit, after the rollback is shown, must add to the dropped text and not
  // replace it.
  autosave.record([type(workbook, 1, 0, 8)])
  await autosave.settle()
  // What was refused first may not have been copied yet.
  expect(autosave.getState().dropped).toBe("Sheet1!A1\t7\nSheet1!A2\t8")
  expect(await readColumn(disk.folder, 0)).toEqual([1, 2, undefined])
  expect(await readColumn(disk.folder, 1)).toEqual([11, 12, 13])
})

it("takes back of a pasted block only the cells that the file can't hold", async () => {
  const { disk, openPage } = aDocument()
  const autosave = openPage().open()
  const workbook = await EditedWorkbook.open(toBytes(disk.folder))
  attach(autosave, workbook)
  // An xlsx cell holds at most 32,767 characters, so the second value alone is too long.
  const values = [5, "x".repeat(40_000), 7, 8]
  for (const [row, v] of values.entries()) workbook.setCell("Sheet1", row, 0, { v })
  const place = { sheetName: "Sheet1", startRow: 0, startColumn: 0 }
  // One change covers A1:A4, so it has to be taken apart to drop A2 and keep the rest.
  autosave.record([{ type: "set-cell-content", ...place, cells: values.map(() => [undefined]) }])
  await autosave.settle()
  expect(await readColumn(disk.folder, 0)).toEqual([5, 7, 8])
  expect(autosave.getState().dropped).toMatch(/^Sheet1!A2\tx+$/)
})

it("saves what formulas came to with the first edit, and not before", async () => {
  // The formula has no stored result, so the 2 read at the end can come only from the recorded
  // results.
  const row = '<row r="1"><c r="A1"><f>1+1</f></c></row>'
  const { disk, openPage } = aDocument(
    writeWorkbook({ sheets: [{ xml: `<sheetData>${row}</sheetData>` }] })
  )
  const autosave = openPage().open()
  const workbook = await EditedWorkbook.open(toBytes(disk.folder))
  attach(autosave, workbook)
  workbook.setCell("Sheet1", 0, 0, { f: "=1+1", v: 2, t: 2 })
  const place = { sheetName: "Sheet1", startRow: 0, startColumn: 0 }
  autosave.recordResults([{ type: "set-cell-content", ...place, cells: [[undefined]] }])
  // Results alone don't count as unsaved; they wait for the edit below to take them along.
  expect(autosave.hasUnsaved()).toBe(false)
  autosave.record([type(workbook, 1, 0, 8)])
  await autosave.settle()
  expect(await readColumn(disk.folder, 0)).toEqual([2, 8])
})

it("has saved all when it says so, also what was typed during the save", async () => {
  const { disk, openPage } = aDocument()
  const autosave = openPage().open()
  const workbook = await EditedWorkbook.open(toBytes(disk.folder))
  attach(autosave, workbook)
  autosave.record([type(workbook, 0, 0, 7)])
  const isSettled = autosave.settle()
  await Promise.resolve()
  autosave.record([type(workbook, 1, 0, 8)])
  expect(await isSettled).toBe(true)
  expect(await readColumn(disk.folder, 0)).toEqual([7, 8])
})

it("goes on with what was typed last when somebody closes the workbook and comes back", async () => {
  const { disk, openPage } = aDocument()
  const { document, open } = openPage()
  const autosave = open()
  const leave = showAutosave(autosave, document)
  const workbook = await EditedWorkbook.open(toBytes(disk.folder))
  attach(autosave, workbook)
  leave()
  // Typed after leaving: detaching has to put it on the disk at once, as the check follows without
  // a wait.
  autosave.record([type(workbook, 0, 0, 7)])
  autosave.detach()
  expect(disk.edits).toMatchObject({ changes: [{ type: "set-cell-content" }] })
  await Promise.resolve()
  // The same page still hands out its first folder, so the 7 isn't in the file that this one is
  // given.
  const next = open()
  next.open()
  await expect.poll(() => next.getState().shown).not.toBeNull()
  expect(await readColumn(next.getState().shown!.folder, 0)).toEqual([7])
  expect(disk.edits).toBeNull()
})

it("saves with the next page what somebody was still writing when the app ended", async () => {
  const { disk, openPage } = aDocument()
  const { open, kill } = openPage()
  const autosave = open()
  await autosave.settle()
  const patchSource = await EditedWorkbook.open(toBytes(disk.folder))
  const cell = { sheetName: "Sheet1", row: 0, column: 0, data: { v: 7, t: 2 }, style: null }
  // Nothing is recorded here; the 7 exists only as the cell still being written.
  autosave.attach({ ...idleGrid, patchSource, readUnfinishedCell: () => cell })
  autosave.keepSoon()
  await Promise.resolve()
  kill()
  await openPage().open().settle()
  expect(await readColumn(disk.folder, 0)).toEqual([7])
})

it.each<{ refusal: PersistRefusal; outcome: Partial<EditBatchReport> }>([
  {
    refusal: { reason: "superseded" },
    outcome: { dropReason: "backend_workbook_updated", droppedChangeCount: 1 }
  },
  {
    refusal: { reason: "failed", code: "PAYLOAD_TOO_LARGE" },
    outcome: { failureCode: "persistence:PAYLOAD_TOO_LARGE", droppedChangeCount: 0 }
  }
])("reports no save that the service hasn't: $refusal.reason", async ({ refusal, outcome }) => {
  const { disk, reports, openPage, refuseWith } = aDocument()
  refuseWith(refusal)
  const autosave = openPage().open()
  const workbook = await EditedWorkbook.open(toBytes(disk.folder))
  attach(autosave, workbook)
  autosave.record([type(workbook, 0, 0, 7)])
  await autosave.settle()
  // Exactly one report has to come, as the lengths of the arrays must match too.
  await expect.poll(() => reports).toMatchObject([{ appliedChangeCount: 0, ...outcome }])
  // The document has them, and sends them again.
  expect(autosave.getState().dropped).toBe("")
})

it("saves a simple workbook where no worker starts, also what was typed before anybody knew", async () => {
  const { disk, reports, openPage } = aDocument()
  const { document } = openPage()
  const file = { name: "Stock", canvaId: "book", canvaVersion: 1, folder: disk.folder }
  const services = { ...document, onReport: (report: EditBatchReport) => void reports.push(report) }
  // Fails each save that needs a worker and writes the legacy ones in place, which forces the
  // switch during the first save.
  const autosave = new SpreadsheetAutosave(file, services, async (save) => {
    if (save.transaction.exportMode === "legacy") return applyAutosaveWorkbookEditTransaction(save)
    throw new SpreadsheetExportWorkerError("unavailable", "No worker starts.")
  })
  const workbook = await EditedWorkbook.open(toBytes(disk.folder))
  attach(autosave, workbook)
  autosave.record([type(workbook, 0, 0, 7)])
  expect(await autosave.settle()).toBe(true)
  expect(autosave.getEditEvidence()).toBe("values")
  const place = { sheetName: "Sheet1", startRow: 1, startColumn: 0 }
  // After the switch, a change carries its value itself instead of pointing at the workbook.
  const cells = [[{ type: "value" as const, value: 8 }]]
  autosave.record([{ type: "set-cell-content", ...place, cells }])
  expect(await autosave.settle()).toBe(true)
  expect(await readColumn(disk.folder, 0)).toEqual([7, 8])
  // The attempt that found no worker gives no report of its own; the same edit saved the other way
  // does.
  await expect.poll(() => reports).toMatchObject([{ exporter: "legacy" }, { exporter: "legacy" }])
})

it("has each edit once, however often its page is killed", async () => {
  const { disk, openPage } = aDocument()
  const kills = Array.from({ length: 300 }, (_, place) => place)
  for (const row of kills) {
    const { open, kill } = openPage()
    const autosave = open()
    // Takes in what the page before left, so that the workbook opened next has all earlier rows.
    await autosave.settle()
    const workbook = await EditedWorkbook.open(toBytes(disk.folder))
    attach(autosave, workbook)
    // Each page writes its own number into its own row, so a lost edit shows as a gap in the final
    // column.
    autosave.record([type(workbook, row, 0, row)])
    // Some die in the middle of a save, some just after it.
    if (row % 3 > 0) void autosave.settle()
    // Waits are set from 0 to 12 ms. As 3 and 13 share no factor, any 39 pages in a row pair each
    // wait with each remainder that decides whether a save was begun.
    await new Promise((resolve) => setTimeout(resolve, row % 13))
    kill()
  }
  await openPage().open().settle()
  expect(await readColumn(disk.folder, 0)).toEqual(kills)
  expect(disk.edits).toBeNull()
}, 60_000)
