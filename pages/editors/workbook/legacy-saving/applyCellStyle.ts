/*
 * Merges a partial style into the style that one cell already has. Font and alignment are merged
 * property by property through `withChanges`, while number format, border and fill are each
 * replaced as a whole. Throughout, undefined means untouched and null means taken away.
 */
import type { Alignment, Cell, Font } from "@cj-tech-master/excelts"
import type { SpreadsheetCellStyle } from "#engines/spreadsheet/index.ts"
import { spreadsheetCellBorderToExcelBorder, toExcelColor } from "./excelValues.ts"

/** Absent fields leave a cell as it is, and null takes a property away. */
export function applyCellStyle(cell: Cell, style: SpreadsheetCellStyle): void {
  const { backgroundColor, border, numberFormat } = style
  // A missing color isn't converted but passed on as it is, so null still removes the color and
  // undefined still leaves it.
  const font = withChanges<Font>(cell.font, {
    bold: style.bold,
    italic: style.italic,
    strike: style.strikethrough,
    underline: style.underline,
    name: style.fontFamily,
    size: style.fontSize,
    color: style.fontColor ? toExcelColor(style.fontColor) : (style.fontColor as null | undefined)
  })
  const alignment = withChanges<Alignment>(cell.alignment, {
    horizontal: style.horizontalAlign,
    vertical: style.verticalAlign,
    wrapText: style.wrapText,
    shrinkToFit: style.shrinkToFit
  })
  if (font) cell.font = font
  if (alignment) cell.alignment = alignment
  // A format can't be deleted like a font property, so null puts "General" in its place.
  if (numberFormat !== undefined) cell.numFmt = numberFormat ?? "General"
  if (border !== undefined) cell.border = border ? spreadsheetCellBorderToExcelBorder(border) : {}
  if (backgroundColor !== undefined) {
    cell.fill = backgroundColor
      ? { type: "pattern", pattern: "solid", fgColor: toExcelColor(backgroundColor) }
      : { type: "pattern", pattern: "none" }
  }
}

/** Null when nothing changes. */
function withChanges<Properties extends object>(
  before: Partial<Properties> | undefined,
  changes: { readonly [Name in keyof Properties]?: Properties[Name] | null | undefined }
): Partial<Properties> | null {
  const set = Object.entries(changes).filter(([, value]) => value !== undefined)
  if (set.length === 0) return null
  // Works on a copy, so the object that the cell holds isn't altered. For example, `{ bold: true,
  // size: 20 }` with size null becomes `{ bold: true }`.
  const after: Record<string, unknown> = { ...before }
  for (const [name, value] of set) {
    if (value === null) delete after[name]
    else after[name] = value
  }
  return after as Partial<Properties>
}
