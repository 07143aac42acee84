/*
 * Opens a workbook whose array formula in A1 is blocked by a value in A2, then frees, blocks and
 * frees that cell again. It covers both ways a cell becomes free, by clearing it and by undoing a
 * move, and compares A1 to A3 as displayed after each step.
 */
import { MoveRangeCommand } from "@univerjs/preset-sheets-core"
import { expect, it } from "vitest"
import {
  writeRelationships,
  writeWorkbook
} from "../../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { calculation, mountForTest } from "../../mount/fixtures/mountForTest.ts"

const MAIN = "http://schemas.openxmlformats.org/spreadsheetml/2006/main"
/**
 * Its range is A1 alone, as the file was saved while the formula had no room to spill.
 */
const formula = `<f t="array" ref="A1">_xlfn.SEQUENCE(3)</f>`
const rows = [
  // With a function that the grid lacks, it computes nothing when it opens.
  `<c r="A1" cm="1" t="e">${formula}<v>#SPILL!</v></c><c r="C1"><f>NOSUCH(1)</f><v>1</v></c>`,
  `<c r="A2"><v>7</v></c>`
]
/**
 * The cm="1" on A1 points to the first record of the cell metadata, which marks the formula as a
 * dynamic array. That needs the metadata part and its relationship.
 */
const workbook = writeWorkbook({
  sheets: [
    {
      xml: `<sheetData>${rows.map((row, index) => `<row r="${index + 1}">${row}</row>`).join("")}</sheetData>`
    }
  ],
  parts: {
    "xl/_rels/workbook.xml.rels": writeRelationships([
      ["worksheets/sheet1.xml", "worksheet"],
      ["metadata.xml", "sheetMetadata"]
    ]),
    "xl/metadata.xml": `<metadata xmlns="${MAIN}"><metadataTypes><metadataType name="XLDAPR"/></metadataTypes><futureMetadata name="XLDAPR"><bk><dynamicArrayProperties fDynamic="1"/></bk></futureMetadata><cellMetadata><bk><rc t="1" v="0"/></bk></cellMetadata></metadata>`
  }
})

it("fills the neighbours of a formula once nothing is in its way any more", async () => {
  const { mounted } = await mountForTest(workbook)
  const sheet = mounted.api.getActiveWorkbook()!.getActiveSheet()
  const read = () => ["A1", "A2", "A3"].map((place) => sheet.getRange(place).getDisplayValue())
  expect(read()).toEqual(["#SPILL!", "7", ""])
  sheet.getRange("A2").clearContent()
  await expect.poll(read, calculation).toEqual(["1", "2", "3"])
  // E1 lies outside the filled cells, so writing there disturbs nothing until the move.
  sheet.getRange("E1").setValue(8)
  const [fromRange, toRange] = ["E1", "A2"].map((place) => sheet.getRange(place).getRange())
  await mounted.api.executeCommand(MoveRangeCommand.id, { fromRange, toRange })
  await expect.poll(read, calculation).toEqual(["#SPILL!", "8", ""])
  // Takes the 8 back to E1, so A2 is freed by a move and not by clearing.
  mounted.undo()
  await expect.poll(read, calculation).toEqual(["1", "2", "3"])
  mounted.dispose()
})
