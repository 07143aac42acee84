import { RELATIONSHIP_TYPES, XlsxRefusalError } from "../../office-files/index.ts"
import { parseRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxPackage } from "../package/XlsxPackage.ts"
import type { XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { decodeText } from "../texts/decodeText.ts"

/** A range whose columns have names that formulas use, such as Sales[Total]. */
export interface SpreadsheetTable {
  readonly name: string
  /** With its header and totals. */
  readonly range: SpreadsheetRange
  readonly columns: readonly string[]
  readonly hasHeader: boolean
  readonly hasTotals: boolean
}

export async function readTables(
  source: XlsxPackage,
  { part }: XlsxWorksheet
): Promise<readonly SpreadsheetTable[]> {
  const tables: SpreadsheetTable[] = []
  for (const tablePart of await source.linkedParts(part.name, RELATIONSHIP_TYPES.table)) {
    const columns: string[] = []
    let table: Omit<SpreadsheetTable, "columns"> | undefined
    await scanXlsxPart(tablePart, {
      open(scan) {
        if (scan.depth === 1) {
          const range = parseRangeReference(scan.attribute("ref") ?? "")
          const name = scan.attribute("displayName") ?? scan.attribute("name")
          if (!range || !name) {
            const message = `Table part ${tablePart.name} has no name or no range.`
            throw new XlsxRefusalError("malformed_source", message)
          }
          table = {
            name,
            range,
            hasHeader: scan.wholeAttribute("headerRowCount") !== 0,
            hasTotals: (scan.wholeAttribute("totalsRowCount") ?? 0) > 0
          }
        } else if (scan.depth === 3 && scan.localName === "tableColumn") {
          columns.push(decodeText(scan.attribute("name") ?? ""))
        }
      }
    })
    if (table) tables.push({ ...table, columns })
  }
  return tables
}
