import type { SpreadsheetFont } from "../styles/SpreadsheetFont.ts"

export interface TextRun {
  readonly text: string
  /** Without one it has the font of its cell. */
  readonly font?: SpreadsheetFont
}

export interface RichText {
  readonly runs: readonly TextRun[]
}

/** What a cell says: in one font, or in several. */
export type CellText = string | RichText
