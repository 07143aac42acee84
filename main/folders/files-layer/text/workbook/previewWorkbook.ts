/*
 * Builds a bounded preview of a workbook that is too large to convert whole. It unpacks the shared
 * parts, cuts each sheet's XML after a complete row, closes the open tags and loads only these
 * beginnings. The text then starts with the advice and the sheet names, and the sheets divide the
 * remaining characters among them. Null means that the shared parts or all sheets were too much.
 */
import { toBuffer } from "../toBuffer.ts"
import type { WorkbookLimits } from "./serializeWorkbook.ts"
import { sheetLines } from "./sheetLines.ts"
import { decodePart, readRowNumbers } from "./sheetParts.ts"
import { loadSheets, readWorkbookFrame, unpackParts } from "./unpackWorkbook.ts"

const MAX_PREVIEWED_SHEETS = 50
/** Of all sheets together, of which only the beginning is read: about as much as fills a preview. */
const MAX_READ_BYTES = 2_000_000
/** Of one sheet as it is unpacked. */
const MAX_SHEET_BYTES = 500_000_000

interface SheetBeginning {
  readonly name: string
  readonly part: Uint8Array
  /** Null when it has no number. */
  readonly lastRow: number | null
}

/** The first rows of each sheet. Null when not even they can be had. */
export async function previewWorkbook(
  bytes: Uint8Array,
  { maxCharacters, maxUnzippedBytes, advice }: WorkbookLimits & { readonly advice: string }
): Promise<string | null> {
  const frame = readWorkbookFrame(bytes)
  // Cells refer to shared strings and styles by index, so these parts can't be cut like the
  // sheets.
  const shared = unpackParts(bytes, [frame.sharedStrings, frame.styles], maxUnzippedBytes)
  if (shared === null) return null
  const candidates = frame.sheets.slice(0, MAX_PREVIEWED_SHEETS)
  // Four sheets get 500,000 bytes each, whatever their real sizes.
  const maxBytes = MAX_READ_BYTES / candidates.length
  // A sheet that can't be unpacked or has no complete row within its bytes drops out here. From
  // then on indexes refer to this shorter list, not to frame.sheets.
  const sheets = candidates.flatMap(({ name, partName }) => {
    const part = unpackParts(bytes, [partName], MAX_SHEET_BYTES)?.[partName]
    const beginning = part && cutAfterRow(part, maxBytes)
    return beginning ? [{ name, ...beginning }] : []
  })
  if (sheets.length === 0) return null

  const worksheets = await loadSheets(
    frame,
    shared,
    sheets.map((sheet) => sheet.part)
  )
  // Names every sheet, also those that were left out, in at most a quarter of the characters.
  const names = frame.sheets.map(({ name }) => `"${name}"`).join(", ")
  let text = `This workbook is too large to be shown whole, so here are the first rows of its sheets. ${advice}\n`
  text += `Sheets: ${shorten(names, maxCharacters / 4)}\n`
  for (const [index, worksheet] of worksheets.entries()) {
    // What one sheet leaves, the next ones have.
    const share = (maxCharacters - text.length) / (worksheets.length - index)
    text += shorten(`\n${describeSheet(sheets[index]!)}\n`, share)
    // With 90,000 characters left, the first of three sheets gets 30,000. If it uses 3,000, the
    // next gets 87,000 / 2 = 43,500.
    const end = text.length + share
    for (const line of sheetLines(worksheet, share)) {
      if (text.length + line.length > end) {
        text += shorten(line, end - text.length)
        break
      }
      text += line
    }
  }
  // Headings come on top of the shares, so the sum can exceed the limit until this cut.
  return shorten(text, maxCharacters)
}

function describeSheet({ name, lastRow }: SheetBeginning): string {
  return lastRow === null ? `Sheet "${name}"` : `Sheet "${name}", which ends with row ${lastRow}`
}

/** Null when not even one row is that short. */
function cutAfterRow(part: Uint8Array, maxBytes: number): Omit<SheetBeginning, "name"> | null {
  if (part.length <= maxBytes) {
    return { part, lastRow: readRowNumbers(decodePart(part)).at(-1) ?? 0 }
  }
  const xml = decodePart(part.subarray(0, maxBytes))
  // A root tag "<x:worksheet" gives "x:", which the closing tags below must repeat.
  const prefix = /<([\w.-]+:)?worksheet[\s>]/.exec(xml)?.[1] ?? ""
  const rowEnd = `</${prefix}row>`
  const end = xml.lastIndexOf(rowEnd)
  if (end === -1) return null
  const beginning = xml.slice(0, end + rowEnd.length)
  // Called only because it throws for impossible row numbers, before the reader makes room for
  // them.
  readRowNumbers(beginning)
  return {
    part: new TextEncoder().encode(`${beginning}</${prefix}sheetData></${prefix}worksheet>`),
    lastRow: findLastRowNumber(part, `<${prefix}row `)
  }
}

function findLastRowNumber(part: Uint8Array, tagStart: string): number | null {
  const bytes = toBuffer(part)
  const start = bytes.lastIndexOf(tagStart)
  const tag = bytes.toString("utf8", start, bytes.indexOf(">", start) + 1)
  // Without this test readRowNumbers would count a tag that has no number as row 1.
  return / r=/.test(tag) ? (readRowNumbers(tag)[0] ?? null) : null
}

/**
 * The ending counts: at a limit of 10, eight characters stay, then the ellipsis and the line
 * break.
 */
function shorten(text: string, maxLength: number): string {
  return text.length <= maxLength ? text : `${text.slice(0, Math.max(0, maxLength - 2))}…\n`
}
