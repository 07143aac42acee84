/*
 * Changes one cell in the XML of a workbook's first sheet and zips everything up again, with the
 * other parts taken over as they are. Rows and then the cells of the matching row are numbered by
 * the same walk, `eachInTurn`.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate"
import { escapeXml } from "./escapeXml.ts"

/** Counted from 0. */
export interface WorkbookCell {
  readonly row: number
  readonly column: number
}

const sheetPath = "xl/worksheets/sheet1.xml"
const rowPattern = /<row\b([^>]*)>(.*?)<\/row>/gs
/**
 * Also matches cells without content, `<c .../>`, so that an empty cell can be filled.
 */
const cellPattern = /<c\b([^>]*?)(?:\/>|>(.*?)<\/c>)/gs

/** Writes one cell of the first sheet. Formulas come to something else then, so that none keeps its result. */
export function changeWorkbook(
  workbook: Uint8Array,
  place: WorkbookCell,
  value: string
): Uint8Array {
  const parts = unzipSync(workbook)
  const sheet = strFromU8(parts[sheetPath]!)
  const changed = eachInTurn(sheet, rowPattern, readRow, (row, whole) =>
    row === place.row
      ? eachInTurn(whole, cellPattern, readColumn, (column, cell) =>
          column === place.column ? writeCell(cell, value) : cell
        )
      : whole
  )
  // Drops the result stored behind each formula but keeps the formula, so that an old sum is not
  // shown beside the new value.
  const withoutResults = changed.replaceAll(/(<\/f>)<v>[^<]*<\/v>/g, "$1")
  return zipSync({ ...parts, [sheetPath]: strToU8(withoutResults) })
}

/** Gives each place its number: the one that it names, or the next one. */
function eachInTurn(
  xml: string,
  pattern: RegExp,
  readNumber: (attributes: string) => number | null,
  change: (number: number, whole: string) => string
): string {
  let next = 0
  return xml.replaceAll(pattern, (whole: string, attributes: string) => {
    const number = readNumber(attributes) ?? next
    // Counting goes on from a named place: after a cell named C, number 2, an unnamed one is 3.
    next = number + 1
    return change(number, whole)
  })
}

function readRow(attributes: string): number | null {
  const row = /\br="(\d+)"/.exec(attributes)?.[1]
  return row === undefined ? null : Number(row) - 1
}

function readColumn(attributes: string): number | null {
  const letters = /\br="([A-Z]+)/.exec(attributes)?.[1]
  if (letters === undefined) return null
  // Letters are digits to base 26 that start at 1: "AB" gives 26 * 1 + 2 = 28, less 1 is 27.
  return Array.from(letters).reduce((sum, letter) => 26 * sum + letter.charCodeAt(0) - 64, 0) - 1
}

function writeCell(cell: string, value: string): string {
  const style = /\bs="\d+"/.exec(cell)?.[0] ?? ""
  const names = /\br="[A-Z]+\d+"/.exec(cell)?.[0] ?? ""
  const attributes = `${names} ${style}`.trim()
  // The empty text is ruled out first, because `Number("")` is 0.
  return value !== "" && Number.isFinite(Number(value))
    ? `<c ${attributes}><v>${value}</v></c>`
    : `<c ${attributes} t="inlineStr"><is><t>${escapeXml(value)}</t></is></c>`
}
