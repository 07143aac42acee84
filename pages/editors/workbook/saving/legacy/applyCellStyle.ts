/*
 * Merges the style of one change into what a cell already has. For every property, undefined means
 * untouched and null means falling back to what the cell inherits. Font and alignment are merged
 * property by property, while border and fill are replaced as a whole.
 */
import type { Alignment, Cell, Font, Style } from "@cj-tech-master/excelts"
import type { SpreadsheetCellStyle } from "#engines/spreadsheet/index.ts"
import { spreadsheetCellBorderToExcelBorder, toExcelColor } from "./excelValues.ts"

/** Absent fields leave a cell as it is. Null takes a property away, for that of the row, column or workbook. */
export function applyCellStyle(cell: Cell, style: SpreadsheetCellStyle): void {
  const { backgroundColor, border, numberFormat } = style
  const inherited = getInheritedStyle(cell)
  const font = withChanges<Font>(cell.font, inherited.font, {
    bold: style.bold,
    italic: style.italic,
    strike: style.strikethrough,
    underline: style.underline,
    name: style.fontFamily,
    size: style.fontSize,
    color: style.fontColor ? toExcelColor(style.fontColor) : (style.fontColor as null | undefined)
  })
  const alignment = withChanges<Alignment>(cell.alignment, inherited.alignment, {
    horizontal: style.horizontalAlign,
    vertical: style.verticalAlign,
    wrapText: style.wrapText,
    shrinkToFit: style.shrinkToFit
  })
  if (font) cell.font = font
  if (alignment) cell.alignment = alignment
  // Null takes the inherited format, and "General" where there is none.
  if (numberFormat !== undefined) {
    cell.style.numFmt = numberFormat ?? inherited.numFmt ?? "General"
  }
  if (border !== undefined) {
    cell.border = border ? spreadsheetCellBorderToExcelBorder(border) : (inherited.border ?? {})
  }
  if (backgroundColor !== undefined) {
    cell.fill = backgroundColor
      ? { type: "pattern", pattern: "solid", fgColor: toExcelColor(backgroundColor) }
      : (inherited.fill ?? { type: "pattern", pattern: "none" })
  }
}

/** The grid leaves out of a cell's style what comes from elsewhere; the file has all of it in each cell. */
function getInheritedStyle({ worksheet, row, col }: Cell): Partial<Style> {
  // A row with any style of its own hides that of the column entirely, even for properties the row
  // doesn't set.
  const ofRow = worksheet.getRow(row).style
  const style = Object.keys(ofRow).length > 0 ? ofRow : worksheet.getColumn(col).style
  // The spread is shallow: a font of the row or column replaces the workbook's default font as a
  // whole.
  return { font: worksheet.workbook.defaultFont ?? {}, ...style }
}

/** Null when nothing changes. */
function withChanges<Properties extends object>(
  before: Partial<Properties> | undefined,
  inherited: Partial<Properties> | undefined,
  changes: { readonly [Name in keyof Properties]?: Properties[Name] | null | undefined }
): Partial<Properties> | null {
  const set = Object.entries(changes).filter(([, value]) => value !== undefined)
  if (set.length === 0) return null
  const after: Record<string, unknown> = { ...before }
  for (const [name, value] of set) {
    // False is a value and gets written; only null falls back. With a size of 20 before and null
    // now, an inherited 11 gives 11, and without one the size is deleted.
    const next: unknown = value ?? inherited?.[name as keyof Properties]
    if (next === undefined) delete after[name]
    else after[name] = next
  }
  return after as Partial<Properties>
}
