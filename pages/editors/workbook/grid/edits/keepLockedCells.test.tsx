/*
 * Mounts one workbook in a browser and tries edits on its protected first sheet and on the pivot
 * table of its second. The tests share the grid and the two lists that its listener fills, and
 * they run in order: the first waits until the grid takes keys, and later ones find what earlier
 * ones wrote. Those that check `blocked` for a trigger empty it beforehand, so that no earlier
 * refusal counts for them.
 */
import {
  ClearSelectionAllCommand,
  DeleteRangeMoveUpCommand,
  SetBoldCommand,
  SheetPasteShortKeyCommand
} from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import {
  writeRelationships,
  writeWorkbook
} from "../../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { mountForTest } from "../../mount/fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "../../mount/MountedSpreadsheet.ts"
import "../../../../base/design-system/styles.css"

/**
 * Style 1 is the unlocked one. It opens B1, B5 and the cells of column D that have no record of
 * their own. D1 has a record without a style, so it is locked although its column is open. C5 is
 * locked too, but lies merged under B5.
 */
const xml = `<cols><col min="4" max="4" width="9" style="1"/></cols><sheetData><row r="1"><c r="A1"><v>1</v></c><c r="B1" s="1"><v>2</v></c><c r="D1"><v>4</v></c></row><row r="5"><c r="B5" s="1"/><c r="C5"/></row></sheetData><sheetProtection sheet="1"/><mergeCells><mergeCell ref="B5:C5"/></mergeCells>`
const styles = `<cellXfs><xf/><xf applyProtection="1"><protection locked="0"/></xf></cellXfs>`

let mounted: MountedSpreadsheet
let container: HTMLElement
const blocked: string[] = []
const rejected: string[] = []
/**
 * Looks up the active sheet with each call, so the same places mean the second sheet once a test
 * has switched to it.
 */
const cell = (place: string) => mounted.api.getActiveWorkbook()!.getActiveSheet().getRange(place)

beforeAll(async () => {
  const { promise, resolve } = Promise.withResolvers<void>()
  const workbook = writeWorkbook({
    sheets: [{ xml }, { name: "Pivot", xml: "<sheetData/>" }],
    styles,
    parts: {
      "xl/worksheets/_rels/sheet2.xml.rels": writeRelationships([["../pivot.xml", "pivotTable"]]),
      "xl/pivot.xml": '<pivotTableDefinition><location ref="B2:C4"/></pivotTableDefinition>'
    }
  })
  ;({ mounted, container } = await mountForTest(workbook, {
    listener: {
      onRendered: resolve,
      onBlockedEdit: (trigger) => blocked.push(trigger),
      onWorkbookChangeRejected: (reason) => rejected.push(reason)
    }
  }))
  await promise
})
afterAll(() => mounted.dispose())

it("takes what is typed into the open cells of a protected sheet, and into no others", async () => {
  // The grid takes no key in its first second.
  await expect
    .poll(
      async () => {
        // The click brings the focus to the grid but also selects whatever lies under it, so B1 is
        // activated afterwards. Another round types the same 7 and does no harm.
        await userEvent.click(container.querySelector('canvas[id^="univer-sheet"]')!)
        cell("B1").activate()
        await userEvent.keyboard("7{Enter}")
        return cell("B1").getValue()
      },
      { timeout: 25_000 }
    )
    .toBe(7)
  blocked.length = 0
  // D2 is open through its column and B5 through its own style. A1 and D1 are locked by their
  // records, F9 by default.
  for (const place of ["D2", "B5", "A1", "D1", "F9"]) {
    cell(place).activate()
    await userEvent.keyboard("7{Enter}")
  }
  expect(["D2", "B5", "A1", "D1", "F9"].map((place) => cell(place).getValue())).toEqual([
    7,
    7,
    1,
    4,
    null
  ])
  // A set, since one refused entry may be told of several times.
  expect(new Set(blocked)).toEqual(new Set(["locked_cells"]))
  expect(document.querySelector(".sheet-permission-user-dialog")).toBeNull()
})

// The first two places mix open and locked cells: A1 is locked beside B1, and E2 beside D2. One
// locked cell has to stop the whole edit. B1 is open, but in a protected sheet looks don't change
// even there.
it.each([
  ["emptied", "A1:B1", () => userEvent.keyboard("{Delete}")],
  [
    "pasted over",
    "D2:E2",
    () => mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent: "8\t9" })
  ],
  ["made bold", "B1", () => mounted.api.executeCommand(SetBoldCommand.id)]
])("lets no locked cells be %s", async (_, place, edit) => {
  const before = cell(place).getCellDatas()
  blocked.length = 0
  cell(place).activate()
  await edit()
  expect(cell(place).getCellDatas()).toEqual(before)
  expect(blocked).toContain("locked_cells")
})

it("takes into open cells what is pasted, and leaves its look behind", async () => {
  // Read before the paste, for comparison. D2 holds the 7 of the first test by now.
  const { s } = cell("D2").getCellDatas()[0]![0]!
  cell("D2").activate()
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
    htmlContent: "<table><tr><td style='font-weight: bold'>8</td></tr><tr><td>9</td></tr></table>"
  })
  expect(cell("D2:D3").getValues()).toEqual([[8], [9]])
  expect(cell("D2").getCellDatas()[0]![0]!.s).toEqual(s)
})

it("empties open cells that are merged", async () => {
  // B5 holds 7 from the first test. The locked C5 under the merge must not keep it from being
  // emptied.
  cell("B5").activate()
  await userEvent.keyboard("{Delete}")
  expect(cell("B5").getValue()).toBeNull()
})

it("takes nothing into a pivot table, whose next refresh would drop it, but lets people format it", async () => {
  mounted.api.getActiveWorkbook()!.setActiveSheet("sheet-2-pivot")
  blocked.length = 0
  // The pivot table fills B2:C4, so C4 is its last cell and D4 the first one beside it.
  for (const place of ["C4", "D4"]) {
    cell(place).activate()
    await userEvent.keyboard("7{Enter}")
  }
  expect([cell("C4").getValue(), cell("D4").getValue()]).toEqual([null, 7])
  expect(new Set(blocked)).toEqual(new Set(["pivot_table"]))
  cell("C4").activate()
  await mounted.api.executeCommand(SetBoldCommand.id)
  // Clearing all would take content as well as looks, so it is refused, and the bold from the step
  // before has to survive.
  await mounted.api.executeCommand(ClearSelectionAllCommand.id)
  expect(cell("C4").getCellStyleData()?.bl).toBe(1)
  cell("B1:C1").activate()
  // Removing B1:C1 would pull the pivot table up to B1:C3. That is told through `rejected`, not
  // through `blocked`.
  await mounted.api.executeCommand(DeleteRangeMoveUpCommand.id, { range: cell("B1:C1").getRange() })
  expect(rejected).toContain("table-move")
})
