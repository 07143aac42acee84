import {
  formatCellReference,
  type SpreadsheetWorkbookChange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"

/** Nobody reads more. */
const MOST_CELLS = 500

/** What the grid has in cells that were changed, a line each, so that it can be typed again. */
export function listEdits(
  changes: readonly SpreadsheetWorkbookChange[],
  patchSource: WorkbookPatchSource
): string {
  const lines = new Map<string, string>()
  for (const change of changes) {
    if (change.type !== "set-cell-content") continue
    const sheet = patchSource.getWorksheet(change.sheetName)
    for (const [rowOffset, cells] of change.cells.entries()) {
      for (const columnOffset of cells.keys()) {
        if (lines.size === MOST_CELLS) return [...lines.values()].join("\n")
        const row = change.startRow + rowOffset
        const column = change.startColumn + columnOffset
        const { f, v, p } = sheet?.getCellData(row, column) ?? {}
        const text = f || p?.body?.dataStream.trimEnd().replaceAll("\r", " ") || String(v ?? "")
        const place = `${change.sheetName}!${formatCellReference(column, row)}`
        lines.set(place, `${place}\t${text}`)
      }
    }
  }
  return [...lines.values()].join("\n")
}
