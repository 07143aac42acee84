/*
 * Collects the location range of each pivot table part linked to a worksheet, in the order of the
 * links.
 */
import { RELATIONSHIP_TYPES } from "../../office-files/index.ts"
import { parseRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxPackage } from "../package/XlsxPackage.ts"
import type { XlsxWorksheet } from "../package/XlsxWorkbook.ts"

/** The cells that pivot tables fill, each time other programs compute them. */
export async function readPivotRanges(
  source: XlsxPackage,
  { part }: XlsxWorksheet
): Promise<readonly SpreadsheetRange[]> {
  const ranges: SpreadsheetRange[] = []
  for (const pivotTable of await source.linkedParts(part.name, RELATIONSHIP_TYPES.pivotTable)) {
    await scanXlsxPart(pivotTable, {
      open(scan) {
        // Depth 2 is a direct child of the root element, so an element of the same name further
        // down is passed over.
        if (scan.depth !== 2 || scan.localName !== "location") return
        const range = parseRangeReference(scan.attribute("ref") ?? "")
        // A missing or unreadable reference drops this range without an error, unlike in
        // `readTables`, which refuses the file.
        if (range) ranges.push(range)
      }
    })
  }
  return ranges
}
