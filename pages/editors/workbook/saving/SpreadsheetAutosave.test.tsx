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
import { SpreadsheetAutosave, type UnsavedEdits } from "./SpreadsheetAutosave.ts"

const toFolder = (bytes: Uint8Array<ArrayBuffer>): CanvasFolder =>
  updateSpreadsheetWorkbookBase64({
    folder: { kind: "spreadsheet", entryPoint: "a.xlsx", files: {} },
    workbookBase64: encodeWorkbookBase64(bytes)
  })
const toBytes = (folder: CanvasFolder) =>
  decodeWorkbookBase64(getSpreadsheetWorkbookBase64(folder)!)
const version = { canvaId: "book", canvaVersion: 1 }

/** As somebody types it into the grid. */
function type(
  workbook: EditedWorkbook,
  startRow: number,
  startColumn: number,
  v: number
): SpreadsheetWorkbookChange {
  workbook.setCell("Sheet1", startRow, startColumn, { v, t: 2 })
  const place = { sheetName: "Sheet1", startRow, startColumn }
  return { type: "set-cell-content", ...place, cells: [[undefined]] }
}

async function readColumn(folder: CanvasFolder, column: number): Promise<readonly unknown[]> {
  const [sheet] = Object.values((await readPreview(toBytes(folder))).workbookData.sheets)
  return Object.values(sheet!.cellData!).map((cells) => cells[column]?.v)
}

it("takes back the edit that the file can't hold, and saves all others", async () => {
  const half = `<row r="1"><c r="A1"><f t="array" ref="A1:A2">C1:C2*2</f><v>1</v></c></row><row r="2"><c r="A2"><v>2</v></c></row>`
  const source = writeWorkbook({ sheets: [{ xml: `<sheetData>${half}</sheetData>` }] })
  const workbook = await EditedWorkbook.open(source)
  const { promise: dropped, resolve } =
    Promise.withResolvers<readonly SpreadsheetWorkbookChange[]>()
  const autosave = new SpreadsheetAutosave(
    { ...version, folder: toFolder(source) },
    { persist() {}, keep() {}, onReport() {}, onRollback: resolve }
  )
  autosave.attach(workbook)
  const refused = type(workbook, 0, 0, 7)
  autosave.record([type(workbook, 0, 1, 11), refused, type(workbook, 1, 1, 12)])
  void autosave.flush()
  // Whoever types on in the meantime loses nothing.
  autosave.record([type(workbook, 2, 1, 13)])
  expect(await dropped).toEqual([refused])
  expect(await readColumn(autosave.persisted.folder, 0)).toEqual([1, 2, undefined])
  expect(await readColumn(autosave.persisted.folder, 1)).toEqual([11, 12, 13])
})

it("has saved all when it says so, also what was typed during the save", async () => {
  const source = writeWorkbook()
  const workbook = await EditedWorkbook.open(source)
  let isTyping = true
  const autosave = new SpreadsheetAutosave(
    { ...version, folder: toFolder(source) },
    {
      persist() {
        if (isTyping) autosave.record([type(workbook, 1, 0, 8)])
        isTyping = false
      },
      keep() {},
      onReport() {},
      onRollback() {}
    }
  )
  autosave.attach(workbook)
  autosave.record([type(workbook, 0, 0, 7)])
  expect(await autosave.settle()).toBe(true)
  expect(await readColumn(autosave.persisted.folder, 0)).toEqual([7, 8])
})

it("has each edit once, however often its page is killed", async () => {
  const disk: { folder: CanvasFolder; edits: UnsavedEdits | null } = {
    folder: toFolder(writeWorkbook()),
    edits: null
  }
  const begin = async () => {
    let isAlive = true
    const autosave = new SpreadsheetAutosave(
      { ...version, folder: disk.folder },
      {
        persist(folder) {
          if (isAlive) disk.folder = folder
        },
        keep(edits) {
          if (isAlive) disk.edits = structuredClone(edits)
        },
        onReport() {},
        onRollback() {}
      }
    )
    if (disk.edits) await autosave.restore(disk.edits)
    const kill = (): void => {
      isAlive = false
    }
    return { autosave, kill }
  }
  const kills = Array.from({ length: 300 }, (_, place) => place)
  for (const row of kills) {
    const { autosave, kill } = await begin()
    const workbook = await EditedWorkbook.open(toBytes(disk.folder))
    autosave.attach(workbook)
    autosave.record([type(workbook, row, 0, row)])
    // Some die in the middle of a save, some just after it.
    if (row % 3 > 0) void autosave.flush()
    await new Promise((resolve) => setTimeout(resolve, row % 13))
    kill()
  }
  await begin()
  expect(await readColumn(disk.folder, 0)).toEqual(kills)
  expect(disk.edits).toBeNull()
}, 60_000)
