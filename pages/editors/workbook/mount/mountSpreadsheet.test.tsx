/*
 * Runs a small workbook through a real grid in the browser: typing, pasting, undoing, moving and
 * zooming, then saving and reading it again. One grid is mounted for all tests and they build on
 * each other, so their order matters: the 40 that one test puts in A1 is expected by later ones.
 * The listener sorts what it hears into edits, results and rejections, and the tests compare these
 * with the cells that the patch source would save.
 */
import {
  BooleanNumber,
  BorderStyleTypes,
  BorderType,
  type ICellData,
  type IObjectMatrixPrimitiveType
} from "@univerjs/core"
import { InsertRangeMoveDownCommand, SheetPasteShortKeyCommand } from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, describe, expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import {
  createUniverPatchSnapshot,
  executeUniverExportWorkerRequest,
  type SpreadsheetWorkbookChange
} from "#engines/spreadsheet/index.ts"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { readSpreadsheet } from "../reading/readSpreadsheet.ts"
import { calculation, mountForTest } from "./fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "./MountedSpreadsheet.ts"
import "../../../base/design-system/styles.css"

/**
 * P1 is stored as 0.3, though 0.1 + 0.2 gives 0.30000000000000004 in floating point. The
 * conditional format covers C1 and also reads it, so a careless dependency check could take the
 * two for a circle.
 */
const sheetXml = `<sheetData><row r="1"><c r="A1"><v>2</v></c><c r="B1"><v>3</v></c><c r="C1"><f>SUM(A1:B1)</f><v>5</v></c><c r="P1"><f>0.1+0.2</f><v>0.3</v></c></row></sheetData><conditionalFormatting sqref="A1:C2"><cfRule type="expression" priority="1" dxfId="0"><formula>$C$1&gt;99</formula></cfRule></conditionalFormatting>`
const styles = `<fonts count="1"><font><sz val="12"/><color rgb="FF336699"/><name val="Georgia"/></font></fonts><cellXfs count="1"><xf fontId="0"/></cellXfs><dxfs><dxf><fill><patternFill><bgColor rgb="FFFFC7CE"/></patternFill></fill></dxf></dxfs>`

let mounted: MountedSpreadsheet
let container: HTMLElement
/**
 * The listener reads this at each question, so a test can switch it without mounting again.
 */
let isEditable = true
/** Since a test began to look at them. */
const changes: SpreadsheetWorkbookChange[] = []
/**
 * Unlike the list above, this one is never emptied: the export near the end needs each edit since
 * the mount.
 */
const allChanges: SpreadsheetWorkbookChange[] = []
const rejected: string[] = []
/**
 * Results are kept apart from edits, but the export gets both.
 */
const calculated: SpreadsheetWorkbookChange[] = []
let isWriting = false

const bytes = writeWorkbook({ sheets: [{ xml: sheetXml }, { name: "Other" }], styles })

beforeAll(async () => {
  const { promise, resolve } = Promise.withResolvers<void>()
  ;({ mounted, container } = await mountForTest(bytes, {
    listener: {
      isEditable: () => isEditable,
      onRendered: resolve,
      onCellEditChange: (isEditing) => void (isWriting = isEditing),
      onCalculated: (found) => calculated.push(...found),
      onWorkbookChange(found) {
        changes.push(...found)
        allChanges.push(...found)
      },
      onWorkbookChangeRejected: (reason) => rejected.push(reason)
    }
  }))
  await promise
})
afterAll(() => mounted.dispose())

const activeSheet = () => mounted.api.getActiveWorkbook()!.getActiveSheet()
/**
 * Reads from the source that saving reads from, not from the grid's own API, so these checks tell
 * what would reach the file.
 */
const cellAt = (row: number, column: number) =>
  mounted.patchSource.getWorksheet("Sheet1")!.getCellData(row, column)
const selected = () => mounted.api.getActiveWorkbook()!.getActiveRange()!.getA1Notation()
const setZoom = (zoom: number) =>
  mounted.api.syncExecuteCommand("sheet.operation.set-zoom-ratio", {
    unitId: mounted.api.getActiveWorkbook()!.getId(),
    subUnitId: activeSheet().getSheetId(),
    zoomRatio: zoom
  })
/**
 * Makes one line for each cell with text, such as "0:0 40" for A1. Rich text goes before the plain
 * value, and empty cells are left out, so a cell that has just a style makes no difference between
 * two sheets.
 */
const listTexts = (matrix: IObjectMatrixPrimitiveType<ICellData>) =>
  Object.entries(matrix).flatMap(([row, cells]) =>
    Object.entries<ICellData>(cells).flatMap(([column, { v, p }]) => {
      const text = p?.body?.dataStream ?? v ?? ""
      return text === "" ? [] : [`${row}:${column} ${text}`]
    })
  )
const typesOf = (found: readonly SpreadsheetWorkbookChange[]) => found.map(({ type }) => type)

describe("a workbook in the grid", () => {
  it("has no news of results that the file has with fewer digits", async () => {
    // Without this wait the empty list below would prove nothing, since results might still be on
    // their way.
    await mounted.formulas.waitForResults()
    expect(cellAt(0, 15)?.v).toBe(0.3)
    expect(calculated).toEqual([])
  })

  it("takes what is typed as it is, and no look with it", async () => {
    const canvas = container.querySelector<HTMLElement>('canvas[id^="univer-sheet"]')!
    const type = async (text: string) => {
      activeSheet().getRange("A3").activate()
      // The click gives the canvas the focus, and also selects the cell under it. The position
      // therefore has to lie in A3.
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
        { timeout: 25_000 }
      )
      .toBe("Cheese")
    // Plain text has to stay a plain value: a body would make rich text of it.
    expect(cellAt(2, 0)).not.toHaveProperty("p.body")
    expect(mounted.patchSource.getWorksheet("Sheet1")!.getCellStyle(2, 0)).toBeNull()
    await type("TRUE")
    // A typed TRUE becomes a boolean cell, which the grid stores as the value 1 with the type 3.
    expect(cellAt(2, 0)).toMatchObject({ v: 1, t: 3 })
    // The grid's editor would make a list of it, as documents have them.
    await type("1. Bread")
    expect(cellAt(2, 0)?.v).toBe("1. Bread")
    await type("one{Alt>}{Enter}{/Alt}two")
    // A line break makes two paragraphs, each ended by \r, with \n closing the document. The font
    // comes from the workbook's style and not from runs of the text, hence the empty textRuns.
    const body = { dataStream: "one\rtwo\r\n", textRuns: [] }
    const documentStyle = { textStyle: { ff: "Georgia", fs: 12 } }
    expect(cellAt(2, 0)).toMatchObject({ p: { body, documentStyle } })
  })

  it("takes another theme in the middle of the work", () => {
    const sheet = activeSheet()
    sheet.getRange("A4").setValue("Bread")
    sheet.setHiddenGridlines(true)
    mounted.setTheme({ isDark: true, cornerColor: "black" })
    expect(cellAt(3, 0)?.v).toBe("Bread")
    expect(sheet.hasHiddenGridLines()).toBe(true)
    // One undo for the gridlines and one for the text. If the change of theme had left a step of
    // its own in the history, "Bread" would still be there after the second.
    mounted.undo()
    mounted.undo()
    expect(cellAt(3, 0)?.v ?? null).toBeNull()
    expect(rejected).toEqual([])
    mounted.setTheme({ isDark: false, cornerColor: "white" })
  })

  it.each(["{Enter}", "{Escape}"])(
    "tells how long somebody writes in a cell, until %s",
    async (end) => {
      activeSheet().getRange("A5").activate()
      await userEvent.keyboard("Eggs")
      expect(isWriting).toBe(true)
      await userEvent.keyboard(end)
      expect(isWriting).toBe(false)
    }
  )

  // One sample of each kind that typing tells apart: number, date, grouped number, formula, forced
  // text, boolean and plain text.
  it.each(["23", "3/4/2026", "1,234.5", "=A1+1", "'007", "TRUE", "Cream"])(
    "knows before somebody ends what %s will be",
    async (text) => {
      const row = 11
      activeSheet()
        .getRange(`A${row + 1}`)
        .activate()
      await userEvent.keyboard(text)
      // Has to be read while the editor is open. Once Enter has ended it there is nothing
      // unfinished, which is checked below.
      const unfinished = mounted.readUnfinishedCell()
      await userEvent.keyboard("{Enter}")
      const { v, t, f } = cellAt(row, 0)!
      expect(unfinished).toMatchObject({ sheetName: "Sheet1", row, column: 0 })
      // A formula has no result yet.
      const { data, style } = unfinished!
      // Before the end a formula is known by its text alone, so value and type are null. Anything
      // else must already have the value and type that the cell gets.
      expect({ v: data.v, t: data.t, f: data.f ?? undefined }).toEqual(
        f ? { v: null, t: null, f } : { v, t, f: undefined }
      )
      const { n } = mounted.patchSource.getWorksheet("Sheet1")!.getCellStyle(row, 0) ?? {}
      expect(style?.n).toEqual(n)
      expect(mounted.readUnfinishedCell()).toBeNull()
      // Empties the cell again, so that the format of a date doesn't carry over into the next
      // sample.
      mounted.undo()
    }
  )

  it("leaves no format behind of a date that nobody has ended", async () => {
    activeSheet().getRange("A14").activate()
    await userEvent.keyboard("3/4/2026")
    expect(mounted.readUnfinishedCell()?.style?.n).toBeDefined()
    await userEvent.keyboard("{Escape}")
    // Another edit follows before A14 is checked, so a format that came along with a later command
    // would be noticed, too.
    activeSheet().getRange("B14").setValue(5)
    expect(mounted.patchSource.getWorksheet("Sheet1")!.getCellStyle(13, 0)?.n).toBeUndefined()
    mounted.undo()
  })

  it("has what is being written in its cell before the page ends", async () => {
    changes.length = 0
    activeSheet().getRange("A4").activate()
    await userEvent.keyboard("Milk")
    // The cell is read right after the event with no await between, because a page that is going
    // can't wait for later work.
    dispatchEvent(new Event("pagehide"))
    expect(cellAt(3, 0)?.v).toBe("Milk")
    expect(typesOf(changes)).toContain("set-cell-content")
  })

  // The rule of the sheet reads the sum, and the sum nothing of the rule.
  it("tells edits from results", async () => {
    changes.length = 0
    activeSheet().getRange("A1").setValue(40)
    // The grid fits the row, too.
    expect(typesOf(changes)).toEqual(["set-cell-content", "set-row-height"])
    // 40 + 3. The result must arrive among the calculated changes, while the list of edits stays
    // at two.
    await expect.poll(() => cellAt(0, 2)?.v, calculation).toBe(43)
    expect(changes).toHaveLength(2)
    expect(calculated.at(-1)).toMatchObject({ startRow: 0, startColumn: 2 })
  })

  it("lets nothing happen that the file can't hold", () => {
    changes.length = 0
    const sheet = activeSheet()
    sheet.insertRowAfter(0)
    sheet.deleteColumn(0)
    sheet.setFrozenRows(1)
    mounted.api.getActiveWorkbook()!.insertDefinedName("Tax", "Sheet1!$A$1")
    // Had the column been deleted, the 3 from B1 would be here; had a row moved, something else.
    // The refused commands must also leave no rejection, as they are stopped before they change
    // anything.
    expect(cellAt(0, 0)?.v).toBe(40)
    expect(sheet.getFreeze().ySplit).toBe(0)
    expect(mounted.api.getActiveWorkbook()!.getDefinedNames()).toEqual([])
    expect([...changes, ...rejected]).toEqual([])
  })

  it("goes far by one key, and writes no blank over what is selected", async () => {
    activeSheet().getRange("C1").activate()
    // P is the last column in use because of the formula in P1. The row is asked for, since
    // earlier tests have filled cells further down.
    const last = `P${activeSheet().getLastRow() + 1}`
    // The order counts, as each entry starts where the one before ended. How far Page Down goes
    // depends on the height of the grid, so any row from 20 to 99 will do.
    const ways = {
      "{Home}": "A1",
      "{Control>}{End}{/Control}": last,
      "{Home}{PageDown}": expect.stringMatching(/^A[2-9]\d$/),
      "{Control>}{Home}{/Control}": "A1",
      "{Control>} {/Control}": `A1:A${activeSheet().getMaxRows()}`
    }
    for (const [keys, place] of Object.entries(ways)) {
      await userEvent.keyboard(keys)
      expect(selected()).toEqual(place)
    }
    // Ctrl+Space must select the column without typing a blank, which would have replaced the 40.
    expect(cellAt(0, 0)?.v).toBe(40)
    expect(isWriting).toBe(false)
    const column = activeSheet().getSheet().getColumnManager().getColumnOrCreate(0)
    // Set on the column itself and not by a command, so no edit is told and no undo step is made.
    // It is reset before the check, so that a failure doesn't leave column A hidden for later
    // tests.
    column.hd = BooleanNumber.TRUE
    await userEvent.keyboard("{Home}")
    column.hd = BooleanNumber.FALSE
    expect(selected()).toBe("B1")
  })

  it("moves the last cells in use down, and gives the new ones no look", async () => {
    const cell = activeSheet().getRange("A4")
    cell.setValue("مكتب السلام")
    // Right-to-left text is aligned by a theme style that the grid adds. That is no style of the
    // cell, so the cell inserted in its place must have none either.
    expect(activeSheet().getSheet().getCell(3, 0)).toMatchObject({ themeStyle: { ht: 3 } })
    await mounted.api.executeCommand(InsertRangeMoveDownCommand.id, { range: cell.getRange() })
    expect([cellAt(3, 0)?.v ?? null, cellAt(4, 0)?.v]).toEqual([null, "مكتب السلام"])
    expect(mounted.patchSource.getWorksheet("Sheet1")!.getCellStyle(3, 0)).toBeNull()
    mounted.undo()
    expect(cellAt(3, 0)?.v).toBe("مكتب السلام")
    expect(rejected).toEqual([])
  })

  it("takes numbers of other programs with all their digits and their formats", async () => {
    // The first two cells have their full value in an attribute, with a decimal comma, while their
    // text is rounded or has a unit. So 1.234,57 must arrive as 1234.567, and the pattern #.##0,00
    // as #,##0.00. The third has just its text, whose zeros survive only if it stays text.
    const cells = [
      '<td sdval="1234,567" sdnum="1031;0;#.##0,00"><b><font color="#FF0000">1.234,57</font></b></td>',
      '<td sdval="1900" sdnum="1031;0;#.##0&quot; kg&quot;">1.900 kg</td>',
      "<td>007</td>"
    ]
    activeSheet().getRange("H8").activate()
    await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
      htmlContent: `<table><tr>${cells.join("")}</tr></table>`
    })
    const pasted = [7, 8, 9].map((column) => {
      const style = mounted.patchSource.getWorksheet("Sheet1")!.getCellStyle(7, column)
      return [cellAt(7, column)?.v, style?.n?.pattern]
    })
    expect(pasted).toEqual([
      [1234.567, "#,##0.00"],
      [1900, '#,##0" kg"'],
      ["007", "@"]
    ])
    // The number taken from the attribute must not cost the cell its bold type and red colour,
    // which may be written as hex or as rgb.
    expect(activeSheet().getRange("H8").getCellStyleData()).toMatchObject({
      bl: 1,
      cl: { rgb: expect.stringMatching(/ff0000|255/i) }
    })
  })

  it("reads pasted dates as the person writes them", async () => {
    activeSheet().getRange("H10").activate()
    await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent: "3/4/2026\t−5" })
    // 46115 is 3 April 2026: 1 January is 46023, and 92 days follow. So the day is read first, not
    // the month. The typographic minus before the 5 counts as a sign.
    expect([cellAt(9, 7)?.v, cellAt(9, 8)?.v]).toEqual([46115, -5])
    // A single cell is pasted as well, since the text above has a tab and so fills two.
    activeSheet().getRange("H11").activate()
    await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent: "3/4/2026" })
    expect(cellAt(10, 7)?.v).toBe(46115)
  })

  it("tells of all cells that a paste had filled when it is undone, also below the sheet's old end", async () => {
    // Five rows more than the sheet has, so the paste from E1 must lengthen it. Its two columns
    // are E and F.
    const rowCount = activeSheet().getMaxRows() + 5
    activeSheet().getRange("E1").activate()
    await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
      textContent: Array.from({ length: rowCount }, () => "1\t2").join("\n")
    })
    expect(cellAt(rowCount - 1, 5)?.v).toBe(2)
    changes.length = 0
    mounted.undo()
    expect(cellAt(rowCount - 1, 5)?.v ?? null).toBeNull()
    // The undo shortens the sheet again, yet the change must cover each pasted row, including
    // those that no longer exist.
    const emptied = changes.find(({ type }) => type === "set-cell-content")
    expect(emptied).toMatchObject({ startRow: 0, startColumn: 4, cells: { length: rowCount } })
    // The selection may still reach below the sheet's end here, and asking for the position has to
    // work all the same.
    expect(mounted.getPosition().sheetName).toBe("Sheet1")
  })

  it("has pasted cells in colours that any program knows", async () => {
    activeSheet().getRange("H12").activate()
    await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
      htmlContent: '<table><tr><td style="border:1px solid windowtext">Soap</td></tr></table>'
    })
    const style = mounted.patchSource.getWorksheet("Sheet1")!.getCellStyle(11, 7)
    // The CSS name windowtext means a colour of the system, which other programs may not know. It
    // has to be stored as a fixed one.
    expect(style?.bd?.t?.cl?.rgb).toBe("rgba(0, 0, 0, 1)")
  })

  it("lets people take back the border of a whole column", () => {
    const sheet = activeSheet()
    // Column M from the first row to the last. M5 is looked at as a sample, and one undo must
    // clear it.
    const column = sheet.getRange(0, 12, sheet.getMaxRows(), 1)
    column.setBorder(BorderType.ALL, BorderStyleTypes.THIN, "#ff0000")
    expect(sheet.getRange("M5").getCellStyleData()?.bd?.b).toBeTruthy()
    mounted.undo()
    expect(sheet.getRange("M5").getCellStyleData()?.bd?.b ?? null).toBeNull()
  })

  it("knows which merges have gone", () => {
    changes.length = 0
    const range = activeSheet().getRange("E2:F3")
    range.merge()
    range.breakApart()
    // E2:F3 counted from zero, with the end row and column included.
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
    // The resolver is asked for again after the zoom. Widths are compared to within half a pixel,
    // which leaves room for rounding.
    const after = mounted.getRangeRectResolver()!(cell)!
    expect(after.width).toBeCloseTo(2 * before.width, 0)
    setZoom(1)
  })

  it("finds all of that in the file again", async () => {
    // Applies the edits and results gathered so far to the bytes the file had at first, then opens
    // the outcome like any other workbook. Since it compares the whole sheet, an edit that a test
    // above made without telling of it would show up here.
    const answer = await executeUniverExportWorkerRequest({
      workbookBytes: bytes,
      patchSnapshot: createUniverPatchSnapshot(mounted.patchSource, [...allChanges, ...calculated])
    })
    // Throws the whole answer, so that a failed run shows the reason given by the export.
    if (answer.status !== "completed") throw new Error(JSON.stringify(answer))
    const { workbook } = await readSpreadsheet(new Uint8Array(answer.data), "Saved")
    const [saved] = Object.values(workbook.data.sheets)
    const shown = activeSheet().getSheet().getSnapshot().cellData
    expect(listTexts(saved!.cellData!)).toEqual(listTexts(shown))
  })

  it("changes nothing for whoever only reads", () => {
    isEditable = false
    // A1 still has 40 from an earlier test, so the refused 7 can be told from a written one.
    changes.length = 0
    activeSheet().getRange("A1").setValue(7)
    expect(cellAt(0, 0)?.v).toBe(40)
    expect(changes).toEqual([])
    isEditable = true
  })
})
