/** How Google Sheets marks a cell that shows a small chart. */
const SPARKLINE_KIND = 8

/** Cells without a text of their own, such as charts and ticked boxes, get that of their value. */
export function readSheetCells(dom: HTMLElement): void {
  for (const cell of dom.querySelectorAll<HTMLElement>("td[data-sheets-value]")) {
    if (cell.textContent.trim()) continue
    const text = getGoogleSpreadsheetStructuredValueText(readCellValue(cell.dataset.sheetsValue))
    if (text !== undefined) cell.textContent = text
  }
}

/** The value stands under the number of its kind: {"1":4,"4":1}. */
function readCellValue(json = ""): unknown {
  try {
    const record = JSON.parse(json) as Record<string, unknown>
    return record[String(record["1"])] ?? record
  } catch {
    return undefined
  }
}

export function getGoogleSpreadsheetStructuredValueText(value: unknown): string | undefined {
  if (typeof value === "string" || typeof value === "number" || typeof value === "boolean") {
    return String(value)
  }
  const { "1": kind, "7": chart } = (value ?? {}) as Record<string, unknown>
  return kind === SPARKLINE_KIND && typeof chart === "object" && chart !== null ? "" : undefined
}
