/*
 * Reads the table parts linked to a worksheet into their names, ranges, columns, filter state and
 * look. Each part is scanned once, and the depth of an element decides what it means: the root
 * gives the table itself, its children open a section, and deeper elements add columns or show
 * that a filter is set. The variables that the scan fills are declared anew for each part, so
 * nothing carries over from one table to the next.
 */
import { RELATIONSHIP_TYPES, XlsxRefusalError } from "../../office-files/index.ts"
import { parseRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxPackage } from "../package/XlsxPackage.ts"
import type { XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { decodeText } from "../texts/decodeText.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { XmlScan } from "../xml/XmlScan.ts"

/** A range whose columns have names that formulas use, such as Sales[Total]. */
export interface SpreadsheetTable {
  readonly name: string
  /** With its header and totals. */
  readonly range: SpreadsheetRange
  readonly columns: readonly string[]
  readonly hasHeader: boolean
  readonly hasTotals: boolean
  /** Only some of its rows are shown. */
  readonly isFiltered: boolean
  readonly look?: TableLook
}

/** Which parts of a table's style are drawn. */
export interface TableLook {
  /** Of the workbook, or one that all programs know. */
  readonly styleName: string
  readonly firstColumn: boolean
  readonly lastColumn: boolean
  readonly rowStripes: boolean
  readonly columnStripes: boolean
}

export async function readTables(
  source: XlsxPackage,
  { part }: XlsxWorksheet
): Promise<readonly SpreadsheetTable[]> {
  const tables: SpreadsheetTable[] = []
  for (const tablePart of await source.linkedParts(part.name, RELATIONSHIP_TYPES.table)) {
    const columns: string[] = []
    let table: Omit<SpreadsheetTable, "columns" | "isFiltered" | "look"> | undefined
    let isFiltered = false
    let section = ""
    let look: TableLook | undefined
    await scanXlsxPart(tablePart, {
      open(scan) {
        if (scan.depth === 1) {
          const range = parseRangeReference(scan.attribute("ref") ?? "")
          const name = scan.attribute("displayName") ?? scan.attribute("name")
          // Without a name or a range the table can't be referred to or placed, so the whole
          // reading stops.
          if (!range || !name) {
            const message = `Table part ${tablePart.name} has no name or no range.`
            throw new XlsxRefusalError("malformed_source", message)
          }
          // An absent header count means one header row, so only a written 0 takes it away. Totals
          // work the other way: absent means none.
          table = {
            name,
            range,
            hasHeader: scan.wholeAttribute("headerRowCount") !== 0,
            hasTotals: (scan.wholeAttribute("totalsRowCount") ?? 0) > 0
          }
        } else if (scan.depth === 3 && scan.localName === "tableColumn") {
          // A column without a name is kept as "", so that the others keep their positions.
          columns.push(decodeText(scan.attribute("name") ?? ""))
        } else if (scan.depth === 2) {
          // Remembered for the deeper elements that follow, which don't tell by themselves which
          // child of the root they are in.
          section = scan.localName
          if (section === "tableStyleInfo") look = readLook(scan)
        } else if (scan.depth === 4 && section === "autoFilter") isFiltered = true
      }
    })
    // `look` is spread in so that the key is absent, not undefined, for a table without a style.
    if (table) tables.push({ ...table, columns, isFiltered, ...(look && { look }) })
  }
  return tables
}

function readLook(scan: XmlScan): TableLook | undefined {
  const styleName = scan.attribute("name")
  const isShown = (name: string): boolean => parseXmlBoolean(scan.attribute(name)) ?? false
  // Without a style name the stripe and column flags have nothing to apply to, so the whole look
  // is left out.
  return styleName
    ? {
        styleName,
        firstColumn: isShown("showFirstColumn"),
        lastColumn: isShown("showLastColumn"),
        rowStripes: isShown("showRowStripes"),
        columnStripes: isShown("showColumnStripes")
      }
    : undefined
}
