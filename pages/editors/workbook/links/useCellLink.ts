/*
 * Finds the link behind a selection and keeps it as state for the component that uses the hook.
 * `followCell` has to be called with each selection change; it looks first at links read from the
 * file, then at the cell's formula. Either address must pass `readLinkAddress`.
 */
import { type RefObject, useCallback, useState } from "react"
import {
  isRangeWithin,
  readFormulaLink,
  type SpreadsheetRange,
  toCellRange
} from "#engines/spreadsheet/index.ts"
import type { SelectionChange } from "../grid/events.ts"
import type { MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"
import type { CellLinks } from "../reading/readSpreadsheet.ts"
import { readLinkAddress } from "./readLinkAddress.ts"

export interface SelectedCellLink {
  readonly cell: SpreadsheetRange
  readonly url: URL
}

/** The link of the cell that is selected, if it has one. */
export function useCellLink(links: CellLinks, gridRef: RefObject<MountedSpreadsheet | null>) {
  const [cellLink, setCellLink] = useState<SelectedCellLink | null>(null)
  const followCell = useCallback(
    ({ ranges, sheetName }: SelectionChange): void => {
      const [cell] = ranges
      const sheet = gridRef.current?.patchSource.getWorksheet(sheetName)
      const annotated = sheet?.getAnnotatedRanges() ?? []
      // A merged cell is selected with all that it covers.
      const first = cell && toCellRange(cell.startRow, cell.startColumn)
      // `annotation` is an index into the sheet's current annotated ranges, so a link is looked
      // for where its ranges are now.
      const written =
        first &&
        links
          .get(sheetName)
          ?.find(({ annotation }) =>
            annotated[annotation]?.some((range) => isRangeWithin(first, range))
          )
      const formula = cell && sheet?.getCellData(cell.startRow, cell.startColumn)?.f
      // A link of the file goes before the formula, even when its address is then refused.
      const url = readLinkAddress(written?.address ?? readFormulaLink(formula ?? ""))
      // Null also clears the link of the cell selected before.
      setCellLink(cell && url ? { cell, url } : null)
    },
    [gridRef, links]
  )
  return { cellLink, followCell }
}
