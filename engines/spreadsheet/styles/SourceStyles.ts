import type { SpreadsheetBorderStyle } from "../changes/SpreadsheetWorkbookChange.ts"
import type { SpreadsheetColor } from "../colours/SpreadsheetColor.ts"
import type { SpreadsheetFont } from "./SpreadsheetFont.ts"

export interface SourceFill {
  /** Such as "solid" or "gray125"; a gradient has none. */
  readonly pattern?: string
  readonly foreground?: SpreadsheetColor
  readonly background?: SpreadsheetColor
  /** Of a gradient, from its start to its end. */
  readonly stops?: readonly SpreadsheetColor[]
}

export interface SourceBorderSide {
  readonly style: SpreadsheetBorderStyle
  readonly color?: SpreadsheetColor
}

export interface SourceBorder {
  readonly top?: SourceBorderSide
  readonly right?: SourceBorderSide
  readonly bottom?: SourceBorderSide
  readonly left?: SourceBorderSide
  /** Between the rows of a table, and between its columns. */
  readonly horizontal?: SourceBorderSide
  readonly vertical?: SourceBorderSide
  readonly diagonal?: SourceBorderSide
  /** From the top left to the bottom right. */
  readonly diagonalDown?: boolean
  /** From the bottom left to the top right. */
  readonly diagonalUp?: boolean
}

export interface SourceAlignment {
  readonly horizontal?: string
  readonly vertical?: string
  /** 0 to 90 turns the text up, 91 to 180 down by 1 to 90 degrees, and 255 puts its letters below each other. */
  readonly textRotation?: number
  readonly wrapText?: boolean
  readonly indent?: number
  readonly shrinkToFit?: boolean
}

/** How a cell, row or column looks, as places in the lists of the styles part. */
export interface SourceCellFormat {
  readonly numberFormatId: number
  readonly fontId: number
  readonly fillId: number
  readonly borderId: number
  readonly alignment?: SourceAlignment
  /** Whether an apostrophe was typed before the text, so that it stays one. */
  readonly quotePrefix?: boolean
  /** Whether people may write in such cells where the sheet is protected. */
  readonly isUnlocked?: boolean
}

/** What a conditional format changes of a cell. */
export interface SourceDifferentialStyle {
  readonly font?: SpreadsheetFont
  readonly fill?: SourceFill
  readonly border?: SourceBorder
  readonly alignment?: SourceAlignment
  readonly numberFormat?: string
}

/** The styles part of a workbook. */
export interface SourceStyles {
  readonly numberFormats: ReadonlyMap<number, string>
  readonly fonts: readonly SpreadsheetFont[]
  readonly fills: readonly SourceFill[]
  readonly borders: readonly SourceBorder[]
  readonly cellFormats: readonly SourceCellFormat[]
  readonly differentialStyles: readonly SourceDifferentialStyle[]
  /** Of tables: for each of their parts the place of a differential style. */
  readonly tableStyles: ReadonlyMap<string, ReadonlyMap<string, number>>
  /** The workbook's own palette in place of the usual one. */
  readonly indexedColors?: readonly string[]
}
