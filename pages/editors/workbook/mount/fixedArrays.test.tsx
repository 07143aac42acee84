/*
 * Checks array formulas that have a fixed range: they fill that range, can't be edited in part,
 * and move as a whole. The tests share one mounted grid and run in order, so the values that the
 * first one computes are those that the last one moves. Edits that the grid refuses are collected
 * through the listener.
 */
import { InsertRangeMoveDownCommand, MoveRangeCommand } from "@univerjs/preset-sheets-core"
import { afterAll, beforeAll, expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { calculation, mountForTest } from "./fixtures/mountForTest.ts"
import type { MountedSpreadsheet } from "./MountedSpreadsheet.ts"
import "../../../base/design-system/styles.css"

/** As they were entered with Ctrl+Shift+Enter: one in C1, beside a cell that is in use, and one in E1:F3. */
const xml = `<sheetData><row r="1"><c r="A1"><v>1</v></c><c r="C1"><f t="array" ref="C1">A1:A2*2</f><v>2</v></c><c r="E1"><f t="array" ref="E1:F3">A1:A2*3</f><v>3</v></c><c r="F1"><v>3</v></c></row><row r="2"><c r="A2"><v>2</v></c><c r="C2"><v>8</v></c><c r="E2"><v>6</v></c><c r="F2"><v>6</v></c></row></sheetData>`

let mounted: MountedSpreadsheet
let container: HTMLElement
const blocked: string[] = []
beforeAll(async () => {
  // Typing needs the grid on the screen, so the tests wait for its first rendering.
  const { promise, resolve } = Promise.withResolvers<void>()
  ;({ mounted, container } = await mountForTest(writeWorkbook({ sheets: [{ xml }] }), {
    listener: { onRendered: resolve, onBlockedEdit: (trigger) => blocked.push(trigger) }
  }))
  await promise
})
afterAll(() => mounted.dispose())

const cells = (place: string) => mounted.api.getActiveWorkbook()!.getActiveSheet().getRange(place)
/**
 * Gives back a function, because polling has to read the cells anew at each attempt.
 */
const read = (place: string) => () => cells(place).getValues()

it("fills just the cells that a formula was entered for, and follows edits", async () => {
  cells("A1").setValue(5)
  await expect.poll(read("C1:C2"), calculation).toEqual([[10], [8]])
  // With 5 and 2 in column A the formula gives 15 and 6. Its one column is repeated across E and
  // F, the third row has no value to take and shows #N/A, and row 4 lies outside the range. C1
  // likewise takes just the first result, 10, and leaves the 8 below it alone.
  await expect.poll(read("E1:F4"), calculation).toEqual([
    [15, 15],
    [6, 6],
    ["#N/A", "#N/A"],
    [null, null]
  ])
})

it("changes none of them alone", async () => {
  // The grid takes no key in its first second.
  await expect
    .poll(
      async () => {
        // H1 belongs to no array. Once a 7 arrives there, keys do reach the grid, so an unchanged
        // F2 further down means a refusal and not a lost key.
        await userEvent.click(container.querySelector('canvas[id^="univer-sheet"]')!)
        cells("H1").activate()
        await userEvent.keyboard("7{Enter}")
        return cells("H1").getValue()
      },
      { timeout: 25_000 }
    )
    .toBe(7)
  cells("F2").activate()
  await userEvent.keyboard("7{Enter}")
  // Compared as a set, since it doesn't matter how often the refusal is told.
  expect(new Set(blocked)).toEqual(new Set(["formula_part"]))
  expect(cells("F2").getValue()).toBe(6)
})

it("moves them together, again and again", async () => {
  await mounted.api.executeCommand(MoveRangeCommand.id, {
    fromRange: cells("E1:F3").getRange(),
    toRange: cells("E6:F8").getRange()
  })
  await expect.poll(read("E6:F7"), calculation).toEqual([
    [15, 15],
    [6, 6]
  ])
  const range = cells("E5:F5").getRange()
  // The block begins right below the inserted cells, so it slides from row 6 to row 7 and leaves
  // E6:F6 empty.
  await mounted.api.executeCommand(InsertRangeMoveDownCommand.id, { range })
  await expect.poll(read("E6:F8"), calculation).toEqual([
    [null, null],
    [15, 15],
    [6, 6]
  ])
})
