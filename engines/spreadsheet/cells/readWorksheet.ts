import type { IStyleData } from "@univerjs/core"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { SHEET_STATES, YES } from "../base/univerValues.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { applyMerge, type StyleResolver } from "../snapshot/applyMerge.ts"
import { countCellWork } from "../snapshot/putCell.ts"
import {
  createWorksheetSnapshot,
  type FinishedWorksheet,
  finishWorksheetSnapshot
} from "../snapshot/WorksheetSnapshot.ts"
import type { WorksheetContext } from "./WorksheetContext.ts"
import { WorksheetReader } from "./WorksheetReader.ts"

export interface ReadWorksheet extends FinishedWorksheet {
  /** Rows without a written height whose texts may need more than the usual one, from 0. */
  readonly rowsToFit: readonly number[]
}

export async function readWorksheet(
  { name, place, state, part }: XlsxWorksheet,
  context: WorksheetContext
): Promise<ReadWorksheet> {
  const { styles, digitWidth, limits, totals } = context
  const snapshot = createWorksheetSnapshot(name, place, {
    hidden: SHEET_STATES[state],
    defaultStyleId: styles.defaultStyleId,
    digitWidthPixels: digitWidth
  })
  const reader = new WorksheetReader(snapshot, part.name, context)
  await scanXlsxPart(part, reader)

  const options = {
    registry: styles,
    resolveStyle: createCellStyleResolver(reader, styles),
    recordMergedCells: context.recordMergedCells,
    countCellWork: () => countCellWork(snapshot, limits, totals)
  }
  for (const merge of withoutOverlaps(reader.merges)) {
    applyMerge(snapshot, merge, options)
    await part.budget.pause()
  }
  const finished = finishWorksheetSnapshot(snapshot, limits)
  const { data } = finished
  data.columnData = reader.columns.toColumnData(data.columnCount, digitWidth, (format) =>
    styles.projectInheritedStyleId(format)
  )
  if (reader.hidesOtherRows) {
    for (let row = 0; row < data.rowCount; row++) data.rowData[row] ??= { hd: YES }
  }
  return { ...finished, rowsToFit: reader.rowsToFit }
}

/** What a cell shows: its own style before that of its row, its column and the sheet. */
function createCellStyleResolver(
  { snapshot, columns }: WorksheetReader,
  styles: WorksheetContext["styles"]
): StyleResolver {
  const styleOf = (id: unknown): IStyleData | undefined => styles.styles[id as string]
  return (row, column, cell) => {
    const columnStyle = styles.projectInheritedStyleId(columns.formatOf(column))
    const style = {
      ...styles.defaultStyle,
      ...styleOf(columnStyle),
      ...styleOf(snapshot.data.rowData[row]?.s),
      ...styleOf(cell?.s)
    }
    return Object.keys(style).length > 0 ? style : undefined
  }
}

/** The grid can't draw two merges over one cell. The upper one stays. */
function withoutOverlaps(merges: readonly SpreadsheetRange[]): readonly SpreadsheetRange[] {
  const lastRows = new Int32Array(EXCEL_LIMITS.columns).fill(-1)
  return merges
    .toSorted((one, other) => one.startRow - other.startRow || one.startColumn - other.startColumn)
    .filter(({ startRow, startColumn, endRow, endColumn }) => {
      if (startRow === endRow && startColumn === endColumn) return false
      for (let column = startColumn; column <= endColumn; column++) {
        if (lastRows[column]! >= startRow) return false
      }
      lastRows.fill(endRow, startColumn, endColumn + 1)
      return true
    })
}
