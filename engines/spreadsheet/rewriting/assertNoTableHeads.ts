/*
 * Refuses a save that would write content into the head row of a table linked to the sheet. Each
 * linked table's own XML gives its range and whether it has a head, and the first affected cell
 * ends the check with an error.
 */
import {
  readAttribute,
  RELATIONSHIP_TYPES,
  scanElements,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { formatCellReference, parseRangeReference } from "../base/cellReference.ts"
import type { XlsxPackage } from "../package/XlsxPackage.ts"
import type { XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import type { WorksheetIntent } from "./WorksheetIntent.ts"

/** A table names its columns as its head does, and formulas name them, too: a head alone can't change. */
export async function assertNoTableHeads(
  source: XlsxPackage,
  { name, part }: XlsxWorksheet,
  { cells }: WorksheetIntent
): Promise<void> {
  if (cells.size === 0) return
  for (const table of await source.linkedParts(part.name, RELATIONSHIP_TYPES.table)) {
    const xml = await table.text()
    const root = scanElements(xml).find(({ local }) => local === "table")
    const range = root && parseRangeReference(readAttribute(xml, root, "ref")?.value ?? "")
    // A head row count of 0 means that the table's first row is data and may change.
    if (!range || readAttribute(xml, root, "headerRowCount")?.value === "0") continue
    for (const [column, { content }] of cells.get(range.startRow) ?? []) {
      // Null content counts as a change, too; a result or a format alone passes.
      if (content === undefined || column < range.startColumn || column > range.endColumn) continue
      const place = `${name}!${formatCellReference(column, range.startRow)}`
      throw new XlsxRefusalError(
        "unsupported_source",
        `Cannot change ${place}: a table has its name from there.`
      )
    }
  }
}
