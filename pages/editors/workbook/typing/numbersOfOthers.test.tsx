/*
 * Types and pastes into a spreadsheet mounted in the browser with German numbers, then checks the
 * values, formulas and formats that its cells hold. Most tests share one workbook, mounted before
 * them and disposed of after them, so each one works in cells of its own. The first test also
 * waits until the grid takes keys, and the others then type without waiting. The last two mount a
 * workbook themselves, as they need another date system or region.
 */
import { SetCurrencyCommand, SheetPasteShortKeyCommand } from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import "../../../base/design-system/styles.css"
import { calculation, mountForTest } from "../mount/fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"

let mounted: MountedSpreadsheet
let container: HTMLElement
/**
 * Finds the sheet anew at each call, because `mounted` has no value until `beforeAll` is through.
 */
const cell = (place: string) => mounted.api.getActiveWorkbook()!.getActiveSheet().getRange(place)

// The name "Satz" is what makes "+satz*2" a formula further down, while "-Brot", which names
// nothing, stays a text.
beforeAll(async () => {
  ;({ mounted, container } = await mountForTest(
    writeWorkbook({
      workbookXml: `<definedNames><definedName name="Satz">Sheet1!$D$1</definedName></definedNames>`
    }),
    { numberLocale: "de-DE" }
  ))
})
afterAll(() => mounted.dispose())

it("takes numbers as a German writes them", async () => {
  // It takes no key in its first second.
  await expect
    .poll(
      async () => {
        const canvas = container.querySelector('canvas[id^="univer-sheet"]')!
        // Each try clicks A3 again, since Enter moves the selection on and the next try would
        // otherwise write elsewhere.
        await userEvent.click(canvas, { position: { x: 90, y: 74 } })
        await userEvent.keyboard("1,5{Enter}")
        return cell("A3").getValue()
      },
      { timeout: 25_000 }
    )
    .toBe(1.5)
  // In German a full stop groups thousands, so "1.234,5" is a number, but "1.5" lacks the three
  // digits after it and stays a text.
  const written = ["1.234,5", "3.4.2026", "1.5", "38:30", "4111111111111111", "0x10", "5 €"]
  for (const [row, text] of written.entries()) {
    cell(`B${row + 1}`).activate()
    await userEvent.keyboard(`${text}{Enter}`)
  }
  // Fifteen would be plainly wrong for the last one.
  const taken = written.map((_, row) => cell(`B${row + 1}`).getValue())
  // 38:30 is 38.5 / 24 days, rounded to 15 significant digits. The slice stands for the sixteen
  // digits and "0x10", which must come back as they were typed.
  expect(taken).toEqual([1234.5, 46115, "1.5", 1.60416666666667, ...written.slice(4, 6), 5])
  // The cell holds a plain 5, and the sign of money comes from its number format alone.
  expect(cell("B7").getDisplayValue()).toBe("5 €")
})

it.each([
  [1.5, "General", 1.55],
  [1234.5, "#,##0.00", 1234.55],
  [12.3456789, "General", 12.34567895]
])("lets a German add a digit to %s, written as %s", async (value, pattern, longer) => {
  // The editor has to open with all digits and no grouping: if it showed "1.234,50", the added 5
  // would make 1234.505 and not 1234.55.
  cell("C2").setValue(value).setNumberFormat(pattern).activate()
  await userEvent.keyboard("{F2}5{Enter}")
  expect(cell("C2").getValue()).toBe(longer)
})

it("computes formulas that a German types and pastes, and keeps them in English", async () => {
  cell("D1").setValue(3)
  cell("E1").activate()
  // The typing stops right after a semicolon, with the bracket still open, so that the click can
  // put a reference there.
  await userEvent.keyboard("=WENN(D1>2,5;MAX(1,5;2,5);")
  // After a semicolon, a click names a cell.
  const canvas = container.querySelector('canvas[id^="univer-sheet"]')!
  await userEvent.click(canvas, { position: { x: 90, y: 114 } })
  await userEvent.keyboard("){Enter}")
  // The pattern leaves the row open, as it depends on the height of the rows at the clicked point.
  expect(cell("E1").getFormula()).toMatch(/^=IF\(D1>2\.5,MAX\(1\.5,2\.5\),A\d\)$/)
  // D1 is 3 and so more than 2.5, which makes the result the larger of 1.5 and 2.5. It is polled
  // because the computing ends after the typing.
  await expect.poll(() => cell("E1").getValue()).toBe(2.5)
  cell("E2").activate()
  // A paste doesn't pass through the editor, so its semicolon is still there when the formula is
  // read: 3 + 1.5 = 4.5.
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, { textContent: "=SUMME(D1;1,5)" })
  await expect.poll(() => cell("E2").getValue()).toBe(4.5)
})

it("computes what is typed with a sign before it, and keeps phone numbers and lists", async () => {
  // Each text with the formula expected of it, where an empty one means that the cell has none.
  const typed = {
    "+5+3": "=+5+3",
    "-D1+1,5": "=-D1+1.5",
    "+SUMME(D1;A:A)": "=+SUM(D1,A:A)",
    "+satz*2": "=+satz*2",
    "-5,5": "",
    "+1e5": "",
    "+49 170 123": "",
    "+49-170-1234567": "",
    "- Brot": "",
    "-Brot": "",
    "+/-5": ""
  }
  for (const [row, text] of Object.keys(typed).entries()) {
    cell(`K${row + 1}`).activate()
    await userEvent.keyboard(`${text}{Enter}`)
  }
  const taken = Object.keys(typed).map((_, row) => cell(`K${row + 1}`))
  expect(taken.map((range) => range.getFormula())).toEqual(Object.values(typed))
  // After the four formulas come two plain numbers, and from the seventh text on each cell holds
  // exactly what was typed.
  expect(taken.slice(4).map((range) => range.getValue())).toEqual([
    -5.5,
    100_000,
    ...Object.keys(typed).slice(6)
  ])
})

it("keeps as a text what is no formula, and pasted numbers as a German means them", async () => {
  cell("F1").activate()
  await userEvent.keyboard("=D1+;2{Enter}")
  // The semicolon became a comma during the typing. As the formula isn't whole, the cell gets the
  // text with its semicolon back.
  expect(cell("F1").getValue()).toBe("=D1+;2")
  expect(cell("F1").getFormula()).toBe("")
  cell("F2").activate()
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
    textContent: "=== Titel\t-5,5 %\t1,5 €\tWAHR"
  })
  const pasted = ["F2", "G2", "H2", "I2"].map((place) => cell(place).getValue())
  // The tabs spread the text over four cells. -5,5 % is stored as -0.055, and the German word for
  // true as 1.
  expect(pasted).toEqual(["=== Titel", -0.055, 1.5, 1])
  expect(cell("F2").getFormula()).toBe("")
})

it("pastes texts and numbers as their program says what they are", async () => {
  cell("L12").activate()
  // `String.raw` keeps the backslashes, with which the style sheet escapes signs in its formats.
  // The format "@" marks texts, so 007 keeps its zeros.
  const style = String.raw`<style><!-- td {mso-number-format:General;} .xl65 {color:black; mso-number-format:"\@";} .xl66 {mso-number-format:"0\.00";} .xl67 {mso-number-format:"\#\\ ?\/?";} --></style>`
  // Looks like a number, but the attribute has it as a string, which must win over the look.
  const sheetsCell = `<td data-sheets-value='{"1":2,"2":"1,5"}'>1,5</td>`
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
    htmlContent: `<html><head>${style}</head><body><table><tr><td class=xl65>007</td><td class=xl66>1,50</td>${sheetsCell}<td>7</td><td>4111111111111111</td><td>-<span style='mso-spacerun:yes'>&nbsp; </span>5,50 € </td><td class=xl67> 1/2</td></tr></table></body></html>`
  })
  const pasted = cell("L12:R12").getValues().flat()
  // The spacer between the minus and 5,50 must not hide the sign, and the format for fractions
  // makes 1/2 a half instead of a day.
  expect(pasted).toEqual(["007", 1.5, "1,5", 7, "4111111111111111", -5.5, 0.5])
})

it("pastes days in the person's order, and each line of a list into a cell of its own", async () => {
  cell("R1").activate()
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
    textContent: "4.4.2026\nBrot\nMilch",
    htmlContent: "<p>4.4.2026</p><ul><li>Brot</li><li>Milch</li></ul>"
  })
  // The paragraph and the two items of the list fill three rows, one below the other.
  expect(cell("R1:R3").getValues().flat()).toEqual([46116, "Brot", "Milch"])
  // 4 April is the same day in either order, so it's the format that shows the German one.
  expect(cell("R1").getNumberFormat()).toBe("d.m.yyyy")
  cell("R4").activate()
  await mounted.api.executeCommand(SheetPasteShortKeyCommand.id, {
    textContent: "12,5",
    htmlContent: "<b>12,5</b>"
  })
  expect(cell("R4").getValue()).toBe(12.5)
})

it("makes room for what somebody types or computes, and takes it back", async () => {
  // Columns count from zero here, so 18 is S.
  const getWidth = () => mounted.api.getActiveWorkbook()!.getActiveSheet().getColumnWidth(18)
  const width = getWidth()
  cell("S1").activate()
  await userEvent.keyboard("31. Dezember 2026{Enter}")
  const wider = getWidth()
  expect(wider).toBeGreaterThan(width)
  // The weekday makes this longer than S1, so the column has to grow a second time, now for a
  // computed value.
  cell("S2").setNumberFormat("dddd, d. mmmm yyyy").activate()
  await userEvent.keyboard("=S1{Enter}")
  await expect.poll(getWidth, calculation).toBeGreaterThan(wider)
  // One step each for the formula, the format and the date. The width must go back along with
  // them, without a step of its own.
  mounted.undo()
  mounted.undo()
  mounted.undo()
  expect(getWidth()).toBe(width)
})

it("takes numbers in Arabic digits, and leaves them in texts", async () => {
  // The third has two decimal signs and is no number, so it stays in its own digits, like the room
  // in the fourth.
  const written = ["٨٩٠", "٣٫٥", "٧٫٣٫٢٠٢٦", "غرفة ١٢"]
  for (const [row, text] of written.entries()) {
    cell(`J${row + 1}`).activate()
    await userEvent.keyboard(`${text}{Enter}`)
  }
  const taken = written.map((_, row) => cell(`J${row + 1}`).getValue())
  expect(taken).toEqual([890, 3.5, "٧٫٣٫٢٠٢٦", "غرفة ١٢"])
})

it("pastes dates into a workbook whose days begin in 1904", async () => {
  const workbook = writeWorkbook({ workbookXml: '<workbookPr date1904="1"/>' })
  const { mounted: other } = await mountForTest(workbook, { numberLocale: "de-DE" })
  const sheet = other.api.getActiveWorkbook()!.getActiveSheet()
  sheet.getRange("A1").activate()
  const htmlContent =
    '<table><tr><td sdval="46115" sdnum="1033;0;MM/DD/YYYY">04/03/2026</td><td sdval="0.5" sdnum="1033;0;HH:MM">12:00</td></tr></table>'
  // It takes a moment until it can paste.
  await expect
    .poll(
      async () => {
        // The copied day counts from 1900. A count from 1904 is 1462 days lower, so 46115 becomes
        // 44653, while 0.5 is only a time and stays.
        await other.api.executeCommand(SheetPasteShortKeyCommand.id, { htmlContent })
        return sheet.getRange("A1:B1").getValues()
      },
      { timeout: 10_000 }
    )
    .toEqual([[44653, 0.5]])
  other.dispose()
})

it("offers the money of the person's region, whatever the language", async () => {
  const { mounted: other } = await mountForTest(writeWorkbook(), { numberLocale: "en-IE" })
  const price = other.api.getActiveWorkbook()!.getActiveSheet().getRange("A1")
  price.setValue(5).activate()
  // Without parameters, the command has only the region to go by: Ireland writes English and pays
  // in euros.
  await other.api.executeCommand(SetCurrencyCommand.id)
  expect(price.getDisplayValue().trim()).toBe("€5.00")
  other.dispose()
})
