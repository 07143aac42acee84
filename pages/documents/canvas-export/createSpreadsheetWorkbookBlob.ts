import {
  decodeWorkbookBase64BlobBytes,
  getSpreadsheetWorkbookBase64
} from "../canvas-records/index.ts"

/** The workbook of a spreadsheet: the one that is given, or else its folder's. */
export function createSpreadsheetWorkbookBlob({
  folder,
  workbookBase64 = getSpreadsheetWorkbookBase64(folder),
  mimeType
}: {
  readonly folder: unknown
  readonly workbookBase64?: string | undefined
  readonly mimeType: string
}): Blob {
  if (!workbookBase64) throw new Error("Spreadsheet workbook is missing")
  return new Blob([decodeWorkbookBase64BlobBytes(workbookBase64)], { type: mimeType })
}
