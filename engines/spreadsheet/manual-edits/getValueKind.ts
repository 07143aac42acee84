/*
 * Reduces the cells of a change to one kind, or to "mixed" as soon as two differ. The change gives
 * only position and shape; the contents come from `readCell`, row by row. The number of reads is
 * limited, so a large edit is judged by its first cells.
 */
import type {
  SpreadsheetCellContent,
  SpreadsheetWorkbookChange
} from "../changes/SpreadsheetWorkbookChange.ts"

export type SpreadsheetCellChange = Extract<
  SpreadsheetWorkbookChange,
  { readonly type: "set-cell-content" | "set-cell-style" }
>

/** Gives what a cell holds now. */
export type ReadSpreadsheetCell = (row: number, column: number) => SpreadsheetCellContent

export type SpreadsheetCellValueKind =
  | "blank"
  | "error"
  | "formula"
  | "string"
  | "number"
  | "boolean"
export type SpreadsheetValueKind = SpreadsheetCellValueKind | "mixed"

/** An edit may cover a whole sheet. */
const MAX_VALUE_KIND_CELLS = 1000

/** Of what the changed cells hold now; nothing without any. */
export function getValueKind(
  { cells, startRow, startColumn }: SpreadsheetCellChange,
  readCell: ReadSpreadsheetCell
): SpreadsheetValueKind | undefined {
  let kind: SpreadsheetCellValueKind | undefined
  let cellsLeft = MAX_VALUE_KIND_CELLS
  for (const [row, { length }] of cells.entries()) {
    for (let column = 0; column < length; column++) {
      // After 1000 reads the kind found so far stands for the rest: a number in cell 1001 after
      // 1000 blanks still gives "blank".
      if (cellsLeft-- === 0) return kind
      const cellKind = getCellValueKind(readCell(startRow + row, startColumn + column))
      if (kind !== undefined && cellKind !== kind) return "mixed"
      kind = cellKind
    }
  }
  return kind
}

export function getCellValueKind(content: SpreadsheetCellContent): SpreadsheetCellValueKind {
  if (content.type === "rich-text") return "string"
  // The remaining types are kinds themselves, so a formula is "formula" whatever its result is.
  if (content.type !== "value") return content.type
  const kind = typeof content.value
  return kind === "boolean" || kind === "number" ? kind : "string"
}
