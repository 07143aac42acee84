/*
 * Converts a whole workbook into one text, or gives up with null as soon as a limit is passed. It
 * unpacks only the parts that matter for cells, checks the row numbers, loads the sheets and joins
 * their lines. In readWorkbookText a null for the whole is what leads to a preview.
 */
import { sheetLines } from "./sheetLines.ts"
import { decodePart, readRowNumbers } from "./sheetParts.ts"
import { loadSheets, readWorkbookFrame, unpackParts } from "./unpackWorkbook.ts"

export interface WorkbookLimits {
  readonly maxCharacters: number
  /** Of what is given to the workbook reader. */
  readonly maxUnzippedBytes: number
}

/** All sheets as text, after a list of them. Null when that is more than the limits. */
export async function serializeWorkbook(
  bytes: Uint8Array,
  { maxCharacters, maxUnzippedBytes }: WorkbookLimits
): Promise<string | null> {
  const frame = readWorkbookFrame(bytes)
  const names = [frame.sharedStrings, frame.styles, ...frame.sheets.map((sheet) => sheet.partName)]
  const parts = unpackParts(bytes, names, maxUnzippedBytes)
  if (parts === null) return null
  // A listed sheet whose part is absent is dropped, which keeps the indexes of sheets and
  // worksheets in step.
  const sheets = frame.sheets.flatMap(({ name, partName }) => {
    const part = parts[partName]
    return part === undefined ? [] : [{ name, part }]
  })
  // Must run before loadSheets: one absurd row number would make the reader fill memory with empty
  // rows.
  for (const { part } of sheets) readRowNumbers(decodePart(part))

  const worksheets = await loadSheets(
    frame,
    parts,
    sheets.map((sheet) => sheet.part)
  )
  // The count runs to the last row, so it includes empty rows that sheetLines skips.
  const list = sheets.map(
    ({ name }, index) => `"${name}" (${worksheets[index]?.rowCount ?? 0} rows)`
  )
  const lines = [`Sheets: ${list.join(", ")}\n`]
  let length = lines[0]!.length
  for (const [index, worksheet] of worksheets.entries()) {
    lines.push(`\nSheet "${sheets[index]?.name}"\n`)
    for (const line of sheetLines(worksheet, maxCharacters)) {
      lines.push(line)
      length += line.length
      // Checked after each line, so an oversized sheet isn't formatted to its end.
      if (length > maxCharacters) return null
    }
  }
  return lines.join("")
}
