import {
  formatCellReference,
  formatRangeReference,
  getChangedRange,
  type SpreadsheetRange,
  type SpreadsheetWorkbookChange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"

/** A longer text would hold up the page. */
const MOST_CELLS = 20_000

/**
 * What was in cells that were changed, a line each, so that it can be typed again. Where only their looks have changed,
 * the lines say where. `source` is null when nobody knows what was there.
 */
export function listEdits(
  changes: readonly SpreadsheetWorkbookChange[],
  source: WorkbookPatchSource | null
): string {
  const lines = new Map<string, string>()
  for (const change of changes) {
    if (change.type !== "set-cell-content") continue
    const { sheetName } = change
    for (const [rowOffset, cells] of change.cells.entries()) {
      for (const columnOffset of cells.keys()) {
        if (lines.size === MOST_CELLS) return [...lines.values()].join("\n")
        const row = change.startRow + rowOffset
        const column = change.startColumn + columnOffset
        const place = `${sheetName}!${formatCellReference(column, row)}`
        lines.set(place, `${place}\t${readText(source, sheetName, row, column)}`)
      }
    }
  }
  return [...(lines.size > 0 ? lines.values() : new Set(changes.flatMap(listPlaces)))].join("\n")
}

function readText(
  source: WorkbookPatchSource | null,
  sheetName: string,
  row: number,
  column: number
): string {
  try {
    const { f, v, p } = source?.getWorksheet(sheetName)?.getCellData(row, column) ?? {}
    return f || p?.body?.dataStream.trimEnd().replaceAll("\r", " ") || String(v ?? "")
  } catch {
    // That the grid can't be read may be why they are listed.
    return ""
  }
}

const listPlaces = (change: SpreadsheetWorkbookChange): readonly string[] =>
  rangesOf(change).map((range) => `${change.sheetName}!${formatRangeReference(range)}`)

function rangesOf(change: SpreadsheetWorkbookChange): readonly SpreadsheetRange[] {
  if ("ranges" in change) return change.ranges
  return change.type === "set-cell-style" ? [getChangedRange(change)] : []
}
