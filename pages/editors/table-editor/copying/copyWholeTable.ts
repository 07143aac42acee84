/*
 * Parses the file's text anew and puts the result on the clipboard in the chosen format, with the
 * raw text as the way out when parsing gives no complete table.
 */
import { copyTextToClipboard } from "../../../base/design-system/index.ts"
import { readTableFile } from "../table/readTableFile.ts"
import type { RichTableContent } from "./RichTableContent.ts"
import { getTableDataAsCsv, getTableDataAsHtml, getTableDataAsMarkdown } from "./tableTexts.ts"
import {
  writeClipboardItemsWithBrowserApi,
  type ClipboardItems
} from "./writeClipboardItemsWithBrowserApi.ts"

export type TableCopyFormat = "csv" | "markdown" | "formatted"

/** Copies the table of a file with all its rows, whatever a grid shows of them. Tells whether it could. */
export async function copyWholeTable(
  path: string,
  text: string,
  format: TableCopyFormat
): Promise<boolean> {
  const { data, limits } = readTableFile(path, text)
  const isWhole = data.columns.length > 0 && !limits.rowsTruncated && !limits.columnsTruncated
  // The format is ignored here: a truncated parse would silently lose rows or columns, while the
  // text itself has them all.
  if (!isWhole) return copyTextToClipboard(text)
  const content = {
    headers: data.columns.map(({ name }) => name),
    rows: data.rows.map((cells) => cells.map((text) => ({ text })))
  }
  try {
    await writeClipboardItemsWithBrowserApi(toItems(content, format))
    return true
  } catch {
    return false
  }
}

/**
 * Markdown goes out without HTML, so that a paste shows its signs. The other two formats differ
 * only in their plain text.
 */
function toItems(content: RichTableContent, format: TableCopyFormat): ClipboardItems {
  if (format === "markdown") return { "text/plain": getTableDataAsMarkdown(content) }
  return {
    "text/plain":
      format === "csv"
        ? getTableDataAsCsv(content, { sanitizeData: false })
        : getTableDataAsMarkdown(content),
    // Spreadsheets find the columns in it alone.
    "text/html": getTableDataAsHtml(content)
  }
}
