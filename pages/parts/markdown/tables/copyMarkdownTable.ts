/*
 * Turns a markdown table into clipboard content or into a CSV file to download, with the
 * serializers doing the real work for both ways.
 */
import type { Table } from "#engines/markdown/index.ts"
import { writeClipboardItem } from "../../../base/design-system/index.ts"
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import {
  serializeMarkdownTableToCsv,
  serializeMarkdownTableToHtml,
  serializeMarkdownTableToMarkdown
} from "./serializeMarkdownTable.ts"

/** Puts a table on the clipboard as text, and as HTML for whoever can paste a table. */
export function copyMarkdownTableToClipboard(
  table: Table,
  format: "csv" | "markdown" = "csv"
): Promise<void> {
  const text =
    format === "markdown"
      ? serializeMarkdownTableToMarkdown(table)
      : serializeMarkdownTableToCsv(table)
  // The format chooses just the text. The HTML goes along with either one.
  return writeClipboardItem(
    new ClipboardItem({ "text/plain": text, "text/html": serializeMarkdownTableToHtml(table) })
  )
}

export function useDownloadRichTable({
  markdownTable,
  title
}: {
  readonly markdownTable: Table
  readonly title: string | undefined
}) {
  const handleDownloadTable = () => {
    const csv = serializeMarkdownTableToCsv(markdownTable)
    const blob = new Blob([csv], { type: "text/csv;charset=utf-8" })
    // An empty title falls back as well as a missing one: "" gives table.csv, where ?? would give
    // a bare .csv.
    downloadBlobFile({ blob, filename: `${title || "table"}.csv` })
  }
  return { handleDownloadTable }
}
