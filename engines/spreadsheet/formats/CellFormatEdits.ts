import type { SpreadsheetBorderStyle } from "../changes/SpreadsheetWorkbookChange.ts"
import type { ExcelRgb } from "../contents/toExcelColor.ts"

/** What a cell's look becomes. An absent member leaves it as the file has it; null takes it away. */
export interface CellFormatEdits {
  readonly font?: FontEdits
  readonly background?: ExcelRgb | null
  readonly border?: BorderEdits
  /** "General" for none. */
  readonly numberFormat?: string
  readonly alignment?: AlignmentEdits
}

export interface FontEdits {
  readonly bold?: boolean
  readonly italic?: boolean
  readonly strike?: boolean
  readonly underline?: string | null
  readonly vertAlign?: "subscript" | "superscript" | null
  readonly color?: ExcelRgb | null
  readonly name?: string
  readonly size?: number
}

export interface BorderSide {
  readonly style: SpreadsheetBorderStyle
  readonly color: ExcelRgb
}

export interface DiagonalBorder extends BorderSide {
  /** From the top left to the bottom right. */
  readonly down: boolean
  /** From the bottom left to the top right. */
  readonly up: boolean
}

export interface BorderEdits {
  readonly left?: BorderSide | null
  readonly right?: BorderSide | null
  readonly top?: BorderSide | null
  readonly bottom?: BorderSide | null
  readonly borderDiagonal?: DiagonalBorder | null
}

export interface AlignmentEdits {
  readonly horizontal?: string | null
  readonly vertical?: string | null
  readonly wrapText?: boolean
  readonly shrinkToFit?: boolean
  /** As files count it. */
  readonly textRotation?: number | null
  readonly indent?: number | null
}
