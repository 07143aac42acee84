import type { IRange } from "@univerjs/core"
import { SheetInterceptorService } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import type { Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import { createRowFitter } from "./createRowFitter.ts"

/** That many are measured before an edit ends. */
const MOST_ROWS = 400

/**
 * Each edit may make rows higher or lower. Of long columns, the grid would measure all at once when they are moved, and what
 * is left after ten seconds when they get another look: half a minute in which nobody can work.
 */
export function measureLongRangesLater(api: FUniver, workbook: FWorkbook): Disposable {
  const fitter = createRowFitter(api, workbook)
  const interceptors = getGridService(api, SheetInterceptorService)
  const measure = interceptors.generateMutationsOfAutoHeight.bind(interceptors)
  interceptors.generateMutationsOfAutoHeight = ({ lazyAutoHeightRanges, ...edit }) => {
    const { autoHeightRanges = edit.ranges.map(firstRows) } = edit
    const later = lazyAutoHeightRanges ?? edit.ranges.flatMap(otherRows)
    const rowCount = workbook.getSheetBySheetId(edit.subUnitId)?.getMaxRows() ?? 0
    for (const range of later) fitter.fit(edit.subUnitId, listRows(range, rowCount))
    return measure({ ...edit, autoHeightRanges })
  }
  return fitter
}

const firstRows = (range: IRange): IRange => ({
  ...range,
  endRow: Math.min(range.endRow, range.startRow + MOST_ROWS - 1)
})

const otherRows = (range: IRange): readonly IRange[] =>
  range.endRow < range.startRow + MOST_ROWS
    ? []
    : [{ ...range, startRow: range.startRow + MOST_ROWS }]

function* listRows({ startRow, endRow }: IRange, rowCount: number): Iterable<number> {
  for (let row = startRow; row <= endRow && row < rowCount; row++) yield row
}
