import type { Cell, Worksheet } from "@cj-tech-master/excelts"

/** What the changes of one save know of the workbook. */
export interface SpreadsheetWorkbookChangeApplyContext {
  /** By sheet, the last cell of each merged range by its first one. */
  readonly mergedRangeEndCache: Map<Worksheet, ReadonlyMap<string, string>>
}

export const createSpreadsheetWorkbookChangeApplyContext =
  (): SpreadsheetWorkbookChangeApplyContext => ({ mergedRangeEndCache: new Map() })

/** All cells that are drawn as this one: a merged one has its borders on each of them. */
export function* getStyleTargetCells(
  cell: Cell,
  { mergedRangeEndCache }: SpreadsheetWorkbookChangeApplyContext
): Generator<Cell> {
  const { worksheet } = cell
  if (!cell.isMerged) {
    yield cell
    return
  }
  const ends = mergedRangeEndCache.get(worksheet) ?? readMergedRangeEnds(worksheet)
  mergedRangeEndCache.set(worksheet, ends)
  const end = ends.get(cell.address)
  if (end === undefined) {
    yield cell
    return
  }
  const last = worksheet.getCell(end)
  for (let row = cell.row; row <= last.row; row++) {
    for (let column = cell.col; column <= last.col; column++) {
      yield worksheet.getCell(row, column)
    }
  }
}

const readMergedRangeEnds = ({ model }: Worksheet): ReadonlyMap<string, string> =>
  new Map(
    (model.mergeCells ?? []).flatMap((range) => {
      const [start, end] = range.split(":")
      return start && end ? [[start, end] as const] : []
    })
  )
