/*
 * Translates cell contents, text runs, colors and borders from the editor's form into the objects
 * that the library writes. These are pure functions: they touch no workbook, and callers assign
 * the results to cells. Fields that are absent are left out of the result instead of being set to
 * undefined.
 */
import type { CellErrorValue, CellValue, RichText, Borders, Font } from "@cj-tech-master/excelts"
import {
  type SpreadsheetCellBorder,
  type SpreadsheetCellContent,
  type SpreadsheetRichTextRun,
  toStoredFormula
} from "#engines/spreadsheet/index.ts"

/** What a cell holds, as the library has it. */
export function spreadsheetCellContentToExcelCellValue(content: SpreadsheetCellContent): CellValue {
  switch (content.type) {
    case "blank":
      return null
    case "value":
      return content.value
    case "error":
      return toExcelError(content.code)
    case "rich-text":
      // Without runs there is no text, so the cell becomes empty, as with "blank".
      return content.runs.length === 0
        ? null
        : { richText: content.runs.map(spreadsheetRichTextRunToExcelRichText) }
    case "formula": {
      const { formula, cachedValue } = content
      // The check for null is needed because typeof null is "object" as well.
      const isError = typeof cachedValue === "object" && cachedValue !== null
      // A result of 0, false or an empty text is kept; only null and undefined leave it out.
      return {
        formula: toStoredFormula(formula),
        ...(cachedValue != null && {
          result: isError ? toExcelError(cachedValue.code) : cachedValue
        })
      }
    }
    default:
      return failOn(content)
  }
}

const toExcelError = (code: string): CellErrorValue => ({ error: code as CellErrorValue["error"] })

/**
 * The parameter of type never makes the type check fail when a content type has no case above.
 */
function failOn(content: never): never {
  throw new TypeError(`No cell holds ${JSON.stringify(content)}`)
}

/** With a font only where a run has one of its own. */
export function spreadsheetRichTextRunToExcelRichText({
  text,
  style
}: SpreadsheetRichTextRun): RichText {
  if (!style) return { text }
  const { bold, italic, strike, underline, fontColor, fontFamily, fontSize, verticalAlign } = style
  // Here false counts as a look of its own, so bold: false gives a font, while an empty style
  // gives none.
  const font: Partial<Font> = {
    ...(bold !== undefined && { bold }),
    ...(italic !== undefined && { italic }),
    ...(strike !== undefined && { strike }),
    ...(underline !== undefined && { underline }),
    ...(fontColor && { color: toExcelColor(fontColor) }),
    ...(fontFamily && { name: fontFamily }),
    ...(fontSize && { size: fontSize }),
    ...(verticalAlign && { vertAlign: verticalAlign })
  }
  return Object.keys(font).length === 0 ? { text } : { text, font }
}

/** Of "#" and six digits. */
export const toExcelColor = (color: string) => ({ argb: `FF${color.slice(1).toUpperCase()}` })

const toSide = ({ style, color }: NonNullable<SpreadsheetCellBorder["top"]>) => ({
  style,
  color: toExcelColor(color)
})

/** A cell has one diagonal line, which may go both ways. */
export function spreadsheetCellBorderToExcelBorder({
  top,
  right,
  bottom,
  left,
  diagonalDown,
  diagonalUp
}: SpreadsheetCellBorder): Partial<Borders> {
  // When both directions are set, style and color come from diagonalUp, and both flags are true.
  const diagonal = diagonalUp ?? diagonalDown
  return {
    ...(top && { top: toSide(top) }),
    ...(right && { right: toSide(right) }),
    ...(bottom && { bottom: toSide(bottom) }),
    ...(left && { left: toSide(left) }),
    ...(diagonal && {
      diagonal: {
        ...toSide(diagonal),
        up: diagonalUp !== undefined,
        down: diagonalDown !== undefined
      }
    })
  }
}
