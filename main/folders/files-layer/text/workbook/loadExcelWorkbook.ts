import { Workbook } from "@cj-tech-master/excelts"

/** Each takes a few bytes in the file and can name millions of cells, which the reader would make one by one. */
const SKIPPED_ELEMENTS = [
  "autoFilter",
  "cols",
  "conditionalFormatting",
  "dataValidations",
  "definedNames",
  "drawing",
  "extLst",
  "hyperlinks",
  "mergeCells",
  "picture",
  "tableParts"
]

export async function loadExcelWorkbook(buffer: Uint8Array): Promise<Workbook> {
  return new Workbook().xlsx.load(buffer, { ignoreNodes: SKIPPED_ELEMENTS })
}
