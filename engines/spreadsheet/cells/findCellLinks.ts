import type { XlsxPackage } from "../package/XlsxPackage.ts"

/** An address outside the file. */
export interface SpreadsheetCellLink {
  /** The place among the sheet's annotations, which say which cells lead there. */
  readonly annotation: number
  readonly address: string
}

/** A link as the worksheet has it: by the id of its address. */
export interface WrittenCellLink {
  readonly annotation: number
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
  return written.flatMap(({ annotation, id, location }) => {
    const address = addresses.get(id)
    if (address === undefined) return []
    return { annotation, address: location ? `${address}#${location}` : address }
  })
}
