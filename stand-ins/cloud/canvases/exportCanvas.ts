/*
 * Turns one stored version of a table into a download. CSV leaves as a data URL that carries the
 * text itself, XLSX as the base64 of a workbook filled row by row. Any other pair of type and
 * format ends in BAD_REQUEST.
 */
import { TRPCError } from "@trpc/server"
import type { CanvasExport, ExportedFile } from "#shared/service/export.ts"
import type { CanvasStore } from "./CanvasStore.ts"

/** Writes a table as another kind of file. */
export async function exportCanvas(
  store: CanvasStore,
  { chatId, canvasId, canvasVersion, exportType }: CanvasExport
): Promise<ExportedFile | null> {
  const { type, title, content } = store.find(chatId, canvasId, canvasVersion)
  if (type === "table" && exportType === "csv") {
    return { dataUrl: `data:text/csv;charset=utf-8,${encodeURIComponent(content)}` }
  }
  if (type !== "table" || exportType !== "xlsx") {
    throw new TRPCError({ code: "BAD_REQUEST", message: "There is no such file of it." })
  }
  // The library is large, and few sessions need it.
  const [{ Workbook }, { parseCsv }] = await Promise.all([
    import("@cj-tech-master/excelts"),
    import("@cj-tech-master/excelts/csv")
  ])
  const workbook = new Workbook()
  const sheet = workbook.addWorksheet(toSheetName(title ?? ""))
  for (const cells of parseCsv(content)) sheet.addRow(cells.map(toValue))
  return { data: Buffer.from(await workbook.xlsx.writeBuffer()).toString("base64") }
}

/** Sheets refuse some characters, and more than 31. */
const toSheetName = (title: string): string =>
  title
    .replace(/[*?:\\/[\]]/g, " ")
    .slice(0, 31)
    .trim() || "Table"

/**
 * Only plain decimals become numbers: "-12.5" does, while "007", "+5" and "1e3" stay texts. At
 * most 15 digits may stand before the point, because a double can't hold much longer integers
 * exactly.
 */
const toValue = (text: string): string | number =>
  /^-?(?:0|[1-9]\d{0,14})(?:\.\d+)?$/.test(text) ? Number(text) : text
