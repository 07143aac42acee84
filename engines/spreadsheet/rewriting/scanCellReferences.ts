import { formatCellReference } from "../base/cellReference.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"

export interface CellReferences {
  /** One more than the highest format that a cell, row or column names. */
  readonly formatCount: number
  /** What cells name as their `cm`, each with the first cell. */
  readonly metadataCells: ReadonlyMap<number, string>
}

/** Looks through all sheets, which takes a while. */
export async function scanCellReferences({
  worksheets,
  namespaceUri
}: XlsxWorkbook): Promise<CellReferences> {
  let highest = -1
  const metadataCells = new Map<number, string>()
  for (const { name, part } of worksheets) {
    let row = 0
    let column = 0
    await scanXlsxPart(part, {
      open(scan) {
        if (scan.namespaceUri !== namespaceUri) return
        const { depth, localName } = scan
        if (depth === 4 && localName === "c") {
          const format = scan.wholeAttribute("s")
          if (format !== undefined && format > highest) highest = format
          column++
          const metadata = scan.wholeAttribute("cm")
          if (metadata === undefined || metadataCells.has(metadata)) return
          const place = scan.attribute("r") ?? formatCellReference(column - 1, row - 1)
          metadataCells.set(metadata, `${name}!${place}`)
        } else if (depth === 3 && (localName === "row" || localName === "col")) {
          const format = scan.wholeAttribute(localName === "row" ? "s" : "style")
          if (format !== undefined && format > highest) highest = format
          row = scan.wholeAttribute("r") ?? row + 1
          column = 0
        }
      }
    })
  }
  return { formatCount: highest + 1, metadataCells }
}
