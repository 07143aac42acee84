import { type RefObject, useCallback, useState } from "react"
import {
  readFormulaLink,
  type SpreadsheetCellLink,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import type { SelectionChange } from "../grid/events.ts"
import type { MountedSpreadsheet } from "../mount/mountSpreadsheet.ts"
import { readLinkAddress } from "./readLinkAddress.ts"

export interface SelectedCellLink {
  readonly cell: SpreadsheetRange
  readonly url: URL
}

/** By the names of their sheets. */
export type CellLinks = ReadonlyMap<string, readonly SpreadsheetCellLink[]>

/** The link of the cell that is selected, if it has one. */
export function useCellLink(links: CellLinks, gridRef: RefObject<MountedSpreadsheet | null>) {
  const [cellLink, setCellLink] = useState<SelectedCellLink | null>(null)
  const followCell = useCallback(
    ({ ranges, sheetName }: SelectionChange): void => {
      const [cell] = ranges
      const written = cell && findLink(links.get(sheetName) ?? [], cell)
      const sheet = gridRef.current?.patchSource.getWorksheet(sheetName)
      const formula = cell && sheet?.getCellData(cell.startRow, cell.startColumn)?.f
      const url = readLinkAddress(written?.address ?? readFormulaLink(formula ?? ""))
      setCellLink(cell && url ? { cell, url } : null)
    },
    [gridRef, links]
  )
  return { cellLink, followCell }
}

/** A merged cell is selected with all that it covers. */
const findLink = (
  links: readonly SpreadsheetCellLink[],
  { startRow, startColumn }: SpreadsheetRange
) =>
  links.find(
    ({ range }) =>
      range.startRow <= startRow &&
      range.endRow >= startRow &&
      range.startColumn <= startColumn &&
      range.endColumn >= startColumn
  )
