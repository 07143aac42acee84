/*
 * Inserts, removes and moves cells in one mounted workbook, and checks looks and merges
 * afterwards, in the last test also in the file written from the edits. The tests share the grid,
 * and each undoes its own commands so that the next finds the cells where they were.
 */
import {
  DeleteRangeMoveUpCommand,
  InsertRangeMoveDownCommand,
  MoveRangeCommand
} from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, expect, it } from "vitest"
import {
  createUniverPatchSnapshot,
  formatRangeReference,
  rewriteUniverEdits,
  type SpreadsheetWorkbookChange
} from "#engines/spreadsheet/index.ts"
import { writeWorkbook } from "../../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { calculation, mountForTest } from "../../mount/fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "../../mount/MountedSpreadsheet.ts"
import "../../../../base/design-system/styles.css"

/** Column D has percentages on yellow, and a rule colours A1:A3. */
const workbook = writeWorkbook({
  sheets: [
    {
      xml: `<cols><col min="4" max="4" width="9" style="1"/></cols><sheetData><row r="1"><c r="A1"><v>7</v></c><c r="B1"><v>5</v></c><c r="D1" s="1"><v>0.5</v></c></row><row r="2"><c r="F2"><v>1</v></c></row><row r="3"><c r="F3"><v>2</v></c></row></sheetData><mergeCells count="2"><mergeCell ref="F2:G2"/><mergeCell ref="F3:G3"/></mergeCells><conditionalFormatting sqref="A1:A3"><cfRule type="cellIs" priority="1" operator="greaterThan" dxfId="0"><formula>2</formula></cfRule></conditionalFormatting>`
    }
  ],
  styles: `<fonts><font><sz val="11"/><name val="Calibri"/></font></fonts><fills><fill/><fill><patternFill patternType="solid"><fgColor rgb="FFFFFF00"/></patternFill></fill></fills><cellXfs><xf/><xf numFmtId="9" fillId="1"/></cellXfs><dxfs><dxf><fill><patternFill><bgColor rgb="FFFFC7CE"/></patternFill></fill></dxf></dxfs>`
})

let mounted: MountedSpreadsheet
/**
 * Gathers changes across all tests, so the snapshot in the last one is made from everything
 * reported since mounting.
 */
const changes: SpreadsheetWorkbookChange[] = []
beforeAll(async () => {
  ;({ mounted } = await mountForTest(workbook, {
    listener: { onWorkbookChange: (found) => changes.push(...found) }
  }))
})
afterAll(() => mounted.dispose())

const sheet = () => mounted.api.getActiveWorkbook()!.getActiveSheet()
const rangeOf = (place: string) => sheet().getRange(place).getRange()
const move = (from: string, to: string) =>
  mounted.api.executeCommand(MoveRangeCommand.id, {
    fromRange: rangeOf(from),
    toRange: rangeOf(to)
  })

/**
 * Sorted, because an undo may add a merge back at another position.
 */
const listMerges = () => sheet().getSheet().getMergeData().map(formatRangeReference).toSorted()

it("gives new cells no colour that a rule shows", async () => {
  const shown = () => sheet().getSheet().getCell(0, 0)?.s
  // The colour of the rule appears only after a while. Without this wait, the insertion might find
  // no colour to copy, and the test would prove nothing.
  await expect.poll(shown, calculation).toMatchObject({ bg: { rgb: "#FFC7CE" } })
  await mounted.api.executeCommand(InsertRangeMoveDownCommand.id, { range: rangeOf("A1") })
  expect(sheet().getRange("A2").getValue()).toBe(7)
  // `getCell` also gives what a rule shows, `getCellRaw` only what the cell itself holds. The new
  // A1 must hold no look, while the 7 has moved to A2.
  expect(sheet().getSheet().getCellRaw(0, 0)?.s ?? null).toBeNull()
  mounted.undo()
})

it("merges no others where merged cells are removed, and parts none with an undo", async () => {
  // Moved up by its one row, the merge F3:G3 would land on F2:G2. It has to vanish instead, and
  // the undo must bring it back without taking F2:G2 apart.
  await mounted.api.executeCommand(DeleteRangeMoveUpCommand.id, { range: rangeOf("F3:G3") })
  expect(listMerges()).toEqual(["F2:G2"])
  mounted.undo()
  expect(listMerges()).toEqual(["F2:G2", "F3:G3"])
})

it("lets moved cells look as they did, in the file, too", async () => {
  const look = () => ["E1", "D2"].map((place) => sheet().getRange(place).getDisplayValue())
  // D1 takes its percentage and yellow into a plain column. B1 goes the other way, into the
  // percentage column, where its 5 would otherwise read 500%.
  await move("D1", "E1")
  await move("B1", "D2")
  expect(look()).toEqual(["50%", "5"])
  const saved = await rewriteUniverEdits(
    workbook,
    createUniverPatchSnapshot(mounted.patchSource, changes)
  )
  // Mounts the saved file afresh, so the colours come from what was written and not from the state
  // of the first grid.
  const again = await mountForTest(saved)
  const cells = again.mounted.api.getActiveWorkbook()!.getActiveSheet()
  const colours = ["E1", "D2"].map((place) => cells.getRange(place).getBackground())
  again.mounted.dispose()
  // D2 stays without a fill although its column is yellow, so the file has to say so for the cell
  // itself.
  expect(colours).toEqual(["#FFFF00", "transparent"])
  // One undo for each of the two moves.
  mounted.undo()
  mounted.undo()
  expect(sheet().getRange("D1").getDisplayValue()).toBe("50%")
})
