/*
 * Types into a mounted grid with German number settings, and checks the formats, formulas and
 * values that come of it. All tests share one workbook, mounted once, and leave their cells
 * behind, so each works mostly in a column of its own. The first one also waits until the grid
 * takes keys, which the later ones rely on.
 */
import { SetCurrencyCommand } from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import "../../../base/design-system/styles.css"
import { calculation, mountForTest } from "../mount/fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"

/**
 * A1 has a number format and B1 a date format. C1 has none, although its formula shows A1, which
 * lets the tests tell an inherited format from one that was there.
 */
const xml = `<sheetData><row r="1"><c r="A1" s="1"><v>1234.5</v></c><c r="B1" s="2"><v>46115</v></c><c r="C1"><f>INDEX(A1:A2,1)</f><v>1234.5</v></c></row></sheetData>`
const styles = `<cellXfs><xf/><xf numFmtId="4"/><xf numFmtId="14"/></cellXfs>`

let mounted: MountedSpreadsheet
let container: HTMLElement
const cell = (place: string) => mounted.api.getActiveWorkbook()!.getActiveSheet().getRange(place)
const formatOf = (place: string) => {
  const { startRow, startColumn } = cell(place).getRange()
  const sheet = mounted.patchSource.getWorksheet("Sheet1")!
  return sheet.getCellStyle(startRow, startColumn)?.n?.pattern
}

beforeAll(async () => {
  // Mounting ends before the grid is drawn, so the tests wait for `onRendered` as well.
  const { promise, resolve } = Promise.withResolvers<void>()
  const workbook = writeWorkbook({ sheets: [{ xml }], styles })
  ;({ mounted, container } = await mountForTest(workbook, {
    numberLocale: "de-DE",
    listener: { onRendered: resolve }
  }))
  await promise
})
afterAll(() => mounted.dispose())

async function type(place: string, text: string): Promise<void> {
  cell(place).activate()
  await userEvent.keyboard(`${text}{Enter}`)
}

it("gives a typed formula the format of what it shows, to undo with it", async () => {
  // The grid takes no key in its first second.
  await expect
    .poll(
      async () => {
        // Click and typing are repeated together, since keys that come too early are lost. However
        // often D1 is typed, the four undos further down don't reach it.
        await userEvent.click(container.querySelector('canvas[id^="univer-sheet"]')!)
        await type("D1", "=A1")
        return cell("D1").getValue()
      },
      { timeout: 25_000 }
    )
    .toBe(1234.5)
  await type("D2", "=B1+30")
  await type("D3", "=HEUTE()")
  await type("D4", "=A1*2")
  await type("D5", "=C1")
  await type("D6", "=SUMME(A1:A2)")
  // A reference, a date plus days and a sum take the format of their cells. A product takes none,
  // and neither does D5, as C1 has none to give.
  const formats = ["D1", "D2", "D3", "D4", "D5", "D6"].map(formatOf)
  expect(formats).toEqual([
    formatOf("A1"),
    formatOf("B1"),
    "d.m.yyyy",
    undefined,
    undefined,
    formatOf("A1")
  ])
  // These take back D6, D5, D4 and D3, one step each. Were a format a step of its own, D3 would
  // still be filled.
  mounted.undo()
  mounted.undo()
  mounted.undo()
  mounted.undo()
  expect(cell("D3").getCellData()).toBeNull()
})

it("ends a formula with Enter, whatever functions were listed for its beginning", async () => {
  cell("H1").activate()
  await userEvent.keyboard("=A")
  const list = '[data-u-comp="sheets-formula-editor"]'
  await expect.poll(() => document.querySelector(list)).not.toBeNull()
  // The list is open by now, and Enter follows the "1" at once, before the list may have noticed
  // it.
  await userEvent.keyboard("1{Enter}")
  expect(cell("H1").getFormula()).toBe("=A1")
})

it("leaves cells of the file as they look when they are computed anew", async () => {
  // C1 is computed from A1, whose format must not pass to it. A1 holds 7 from here on.
  cell("A1").setValue(7)
  await expect.poll(() => cell("C1").getValue(), calculation).toBe(7)
  expect(formatOf("C1")).toBeUndefined()
})

it("reads formats in formulas as their author wrote them", async () => {
  await type("E1", '=TEXT(B1;"TT.MM.JJJJ")')
  await type("E2", '=TEXT(1234,5;"#.##0,00 €")')
  await expect
    .poll(() => [cell("E1").getValue(), cell("E2").getValue()], calculation)
    .toEqual(["03.04.2026", "1.234,50 €"])
})

it("writes money and sums as a German does", async () => {
  cell("F1:F2")
    .setValues([[1234.5], [1]])
    .activate()
  // The command works on the selection, which is why F1:F2 was activated.
  await mounted.api.executeCommand(SetCurrencyCommand.id)
  expect(cell("F1").getDisplayValue()).toBe("1.234,50 €")
  const foot = '[data-u-comp="status-bar-statistic-picker"]'
  await expect
    .poll(() => container.querySelector(foot)?.textContent, { timeout: 10_000 })
    .toContain("1.235,50 €")
})

it("says what is true in German, and keeps it true", async () => {
  await type("G1", "wahr")
  // The cell shows the German word but holds 1.
  expect([cell("G1").getDisplayValue(), cell("G1").getRawValue()]).toEqual(["WAHR", 1])
})
