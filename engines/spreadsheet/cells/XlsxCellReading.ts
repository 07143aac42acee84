import type { CellText } from "../texts/CellText.ts"

/** The cell element that is open. One record serves all cells of a sheet. */
export interface XlsxCellReading {
  /** Counted from 1. */
  row: number
  column: number
  /** A place in the list of the styles part. */
  format: number
  type: string | undefined
  hasValue: boolean
  /** A plain number is read without its text. */
  valueNumber: number | undefined
  valueText: string
  hasFormula: boolean
  formulaText: string
  formulaType: string | undefined
  sharedIndex: number | undefined
  /** Of an array formula, such as B2:B7. */
  reference: string | undefined
  /** From 1; what the metadata part says of the cell. */
  metadataIndex: number | undefined
  /** Where the text goes that comes next. */
  textTarget: "formula" | "value" | "inline" | undefined
  /** The text that stands in the cell itself. */
  inlineString: CellText | undefined
}

export const createCellReading = (): XlsxCellReading => ({
  row: 0,
  column: 0,
  format: 0,
  type: undefined,
  hasValue: false,
  valueNumber: undefined,
  valueText: "",
  hasFormula: false,
  formulaText: "",
  formulaType: undefined,
  sharedIndex: undefined,
  reference: undefined,
  metadataIndex: undefined,
  textTarget: undefined,
  inlineString: undefined
})
