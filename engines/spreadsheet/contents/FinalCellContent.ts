import type { SpreadsheetErrorCode } from "../changes/spreadsheetErrors.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { RunFont } from "./toExcelRunFont.ts"

export type FinalScalar =
  | { readonly kind: "boolean"; readonly value: boolean }
  | { readonly kind: "error"; readonly value: SpreadsheetErrorCode }
  | { readonly kind: "number"; readonly value: number }
  | { readonly kind: "string"; readonly value: string }

export interface FinalFormula {
  readonly kind: "formula"
  /** As the file stores it. */
  readonly formula: string
  readonly result?: FinalScalar
  /** The cells that it fills, from this one on. */
  readonly dynamicArrayRef?: SpreadsheetRange
  /** Whether it fills just those, whatever it comes to. */
  readonly isFixedArray?: boolean
}

export interface FinalRichText {
  readonly kind: "richText"
  readonly runs: readonly FinalTextRun[]
}

export interface FinalTextRun {
  readonly text: string
  readonly font?: RunFont
}

/** What the file says of a cell. Nothing for one without content. */
export type FinalCellContent = FinalScalar | FinalFormula | FinalRichText
