import { extractPlainText, parseMarkdown } from "#engines/markdown/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ExportItem } from "./exportTypes.ts"

/** A table for other programs: as CSV, or as a workbook with one sheet. */
export async function createTableBlob(
  { title, content }: Pick<CanvasRecord, "title" | "content">,
  { kind, mimeType: type }: ExportItem
): Promise<Blob> {
  const { formatCsv, parseCsv } = await import("@cj-tech-master/excelts/csv")
  const markdownRows = readMarkdownTable(content)
  if (kind === "csv") return new Blob([markdownRows ? formatCsv(markdownRows) : content], { type })
  const { Workbook } = await import("@cj-tech-master/excelts")
  const workbook = new Workbook()
  const sheet = workbook.addWorksheet(toSheetName(title ?? ""))
  const rows = markdownRows ?? parseCsv(content, { delimiter: "", skipEmptyLines: true })
  for (const cells of rows) sheet.addRow(cells.map(toValue))
  return new Blob([new Uint8Array(await workbook.xlsx.writeBuffer())], { type })
}

/** Assistants write tables as markdown, too. */
function readMarkdownTable(text: string): string[][] | null {
  if (!text.trimStart().startsWith("|")) return null
  const table = parseMarkdown(text).children.find(({ type }) => type === "table")
  if (table?.type !== "table") return null
  return table.children.map((row) => row.children.map((cell) => extractPlainText(cell.children)))
}

/** Sheets refuse some signs, and more than 31. */
const toSheetName = (title: string): string =>
  title
    .replace(/[*?:\\/[\]]/g, " ")
    .slice(0, 31)
    .trim() || "Table"

/** Numbers can be added up there. What begins with 0 is a name, as of a place or a phone. */
const toValue = (text: string): string | number =>
  /^-?(?:0|[1-9]\d{0,14})(?:\.\d+)?$/.test(text) ? Number(text) : text
