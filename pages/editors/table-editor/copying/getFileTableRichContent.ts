/*
 * Turns the grid's current row model and visible columns into plain text cells for the clipboard,
 * both in the order on screen.
 */
import type { FileTable } from "../grid/useFileTable.ts"
import type { RichTableContent } from "./RichTableContent.ts"

/** What the grid shows: filtered, sorted, and without hidden columns. */
export function getFileTableRichContent(
  table: Pick<FileTable, "getVisibleLeafColumns" | "getRowModel">
): RichTableContent {
  const columns = table.getVisibleLeafColumns()
  return {
    headers: columns.map(({ columnDef }) => String(columnDef.header)),
    rows: table.getRowModel().rows.map((row) =>
      columns.map(({ id }) => {
        // Values other than strings, such as undefined, become empty text.
        const value = row.getValue(id)
        return { text: typeof value === "string" ? value : "" }
      })
    )
  }
}
