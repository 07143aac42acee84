import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { XlsxPackage } from "../package/XlsxPackage.ts"

/** An address outside the file, and the cells that lead there. */
export interface SpreadsheetCellLink {
  readonly range: SpreadsheetRange
  readonly address: string
}

/** A link as the worksheet has it: by the id of its address. */
export interface WrittenCellLink {
  readonly range: SpreadsheetRange
  readonly id: string
  /** A place behind the address. */
  readonly location: string | undefined
}

export async function findCellLinks(
  source: XlsxPackage,
  partName: string,
  written: readonly WrittenCellLink[]
): Promise<readonly SpreadsheetCellLink[]> {
  if (written.length === 0) return []
  const relationships = await source.relationshipsOf(partName)
  const outside = relationships.filter(({ targetMode }) => targetMode === "External")
  const addresses = new Map(outside.map(({ id, target }) => [id, target]))
  return written.flatMap(({ range, id, location }) => {
    const address = addresses.get(id)
    if (address === undefined) return []
    return { range, address: location ? `${address}#${location}` : address }
  })
}
