import { afterAll, beforeAll, describe, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import "../../../base/design-system/styles.css"
import { loadUniverLocale } from "../grid/univerLocales.ts"
import { type MountedSpreadsheet, mountSpreadsheet } from "./mountSpreadsheet.ts"
import { readSpreadsheet } from "./readSpreadsheet.ts"

const sheetXml = `<sheetData><row r="1"><c r="A1"><v>2</v></c><c r="B1"><v>3</v></c><c r="C1"><f>SUM(A1:B1)</f><v>5</v></c></row></sheetData>`
const styles = `<fonts count="1"><font><sz val="12"/><color rgb="FF336699"/><name val="Georgia"/></font></fonts><cellXfs count="1"><xf fontId="0"/></cellXfs>`

let mounted: MountedSpreadsheet
let container: HTMLElement
let isEditable = true
const changes: SpreadsheetWorkbookChange[] = []
const rejected: string[] = []
const calculated: SpreadsheetWorkbookChange[] = []

beforeAll(async () => {
  await page.viewport(1000, 700)
  container = document.createElement("div")
  container.style.cssText = "position: relative; width: 980px; height: 680px"
  document.body.append(container)
  const bytes = writeWorkbook({ sheets: [{ xml: sheetXml }, { name: "Other" }], styles })
  const { workbook } = await readSpreadsheet(bytes, "Test")
  const words = await loadUniverLocale("en")
  const { promise, resolve } = Promise.withResolvers<void>()
  mounted = mountSpreadsheet({
    container,
    workbook,
    words,
    isDark: false,
    cornerColor: "white",
    numberLocale: "en-GB",
    listener: {
      isEditable: () => isEditable,
      onRendered: resolve,
      onLayoutChange() {},
      onCellEditChange() {},
      onSelectionChange() {},
      onSelectionMoveRequest: () => false,
      onCalculated: (found) => calculated.push(...found),
      onBlockedEdit() {},
      onWorkbookChange: (found) => changes.push(...found),
      onWorkbookChangeRejected: (reason) => rejected.push(reason)
    }
  })
  await promise
})
afterAll(() => mounted.dispose())

const activeSheet = () => mounted.api.getActiveWorkbook()!.getActiveSheet()
const cellAt = (row: number, column: number) =>
  mounted.patchSource.getWorksheet("Sheet1")!.getCellData(row, column)
const setZoom = (zoom: number) =>
  mounted.api.syncExecuteCommand("sheet.operation.set-zoom-ratio", {
    unitId: mounted.api.getActiveWorkbook()!.getId(),
    subUnitId: activeSheet().getSheetId(),
    zoomRatio: zoom
  })
const typesOf = (found: readonly SpreadsheetWorkbookChange[]) => found.map(({ type }) => type)

describe("a workbook in the grid", () => {
  it("takes what is typed as it is, and no look with it", async () => {
    const canvas = container.querySelector<HTMLElement>('canvas[id^="univer-sheet"]')!
    const type = async (text: string) => {
      activeSheet().getRange("A3").activate()
      await userEvent.click(canvas, { position: { x: 90, y: 74 } })
      await userEvent.keyboard(`${text}{Enter}`)
    }
    // It takes no key in its first second.
    await expect
      .poll(
        async () => {
          await type("Cheese")
          return cellAt(2, 0)?.v
        },
        { timeout: 10_000 }
      )
      .toBe("Cheese")
    expect(cellAt(2, 0)).not.toHaveProperty("p.body")
    expect(mounted.patchSource.getWorksheet("Sheet1")!.getCellStyle(2, 0)).toBeNull()
    await type("TRUE")
    expect(cellAt(2, 0)).toMatchObject({ v: 1, t: 3 })
    await type("one{Alt>}{Enter}{/Alt}two")
    const body = { dataStream: "one\rtwo\r\n", textRuns: [] }
    expect(cellAt(2, 0)).toMatchObject({ p: { body } })
  })

  it("tells edits from results", async () => {
    changes.length = 0
    activeSheet().getRange("A1").setValue(40)
    // The grid fits the row, too.
    expect(typesOf(changes)).toEqual(["set-cell-content", "set-row-height"])
    await expect.poll(() => cellAt(0, 2)?.v, { timeout: 10_000 }).toBe(43)
    expect(changes).toHaveLength(2)
    expect(calculated.at(-1)).toMatchObject({ startRow: 0, startColumn: 2 })
  })

  it("lets nothing happen that the file can't hold", () => {
    changes.length = 0
    const sheet = activeSheet()
    sheet.insertRowAfter(0)
    sheet.deleteColumn(0)
    sheet.setFrozenRows(1)
    expect(cellAt(0, 0)?.v).toBe(40)
    expect(sheet.getFreeze().ySplit).toBe(0)
    expect([...changes, ...rejected]).toEqual([])
  })

  it("knows which merges have gone", () => {
    changes.length = 0
    const range = activeSheet().getRange("E2:F3")
    range.merge()
    range.breakApart()
    const ranges = [{ startRow: 1, startColumn: 4, endRow: 2, endColumn: 5 }]
    expect(changes).toEqual([
      { type: "add-merged-cells", sheetName: "Sheet1", ranges },
      { type: "remove-merged-cells", sheetName: "Sheet1", ranges }
    ])
  })

  it("places what lies over it, whatever the zoom", () => {
    const cell = { startRow: 1, startColumn: 1, endRow: 1, endColumn: 1 }
    const before = mounted.getRangeRectResolver()!(cell)!
    setZoom(2)
    const after = mounted.getRangeRectResolver()!(cell)!
    expect(after.width).toBeCloseTo(2 * before.width, 0)
    setZoom(1)
  })

  it("changes nothing for whoever only reads", () => {
    isEditable = false
    changes.length = 0
    activeSheet().getRange("A1").setValue(7)
    expect(cellAt(0, 0)?.v).toBe(40)
    expect(changes).toEqual([])
    isEditable = true
  })
})
