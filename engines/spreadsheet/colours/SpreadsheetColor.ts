/** A colour of a font, fill or border as a workbook names it. Without any of the first three it is automatic. */
export interface SpreadsheetColor {
  /** Six or eight hexadecimal digits; the first two of eight are its alpha. */
  readonly argb?: string
  /** A place in the theme. */
  readonly theme?: number
  /** A place in the palette of older versions. */
  readonly indexed?: number
  /** From -1, which is black, to 1, which is white. */
  readonly tint?: number
}

/** What the colours of a workbook refer to. All are a number sign and six digits. */
export interface SpreadsheetThemePalette {
  readonly theme: readonly (string | undefined)[]
  /** The workbook's own in place of the usual ones. */
  readonly indexed?: readonly (string | undefined)[]
}
