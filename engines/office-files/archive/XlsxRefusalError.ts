/**
 * What is wrong with a package, or with a change that it can't hold: first what readers find, then what writers
 * refuse.
 */
export type XlsxRefusalCode =
  | "corrupt_archive"
  | "malformed_source"
  | "xml_bytes_exceeded"
  | "row_count_exceeded"
  | "column_count_exceeded"
  | "sheet_cell_count_exceeded"
  | "total_cell_count_exceeded"
  | "unsupported_source"
  | "unstorable_content"
  | "dangling_metadata"
  | "shared_formula_part"
  | "array_formula_part"
  | "table_head"
  | "table_merge"
  | "cached_dynamic_array"
  | "font_name_too_long"
  | "formula_length_exceeded"
  | "text_length_exceeded"
  | "both_cell_diagonals"

/** Why a package is not read or not changed. Nothing of it is handed on. The message names part, cell or limit. */
export class XlsxRefusalError extends Error {
  override readonly name = "XlsxRefusalError"
  readonly code: XlsxRefusalCode

  constructor(code: XlsxRefusalCode, message: string, options?: ErrorOptions) {
    super(message, options)
    this.code = code
  }
}

export function isXlsxRefusal(value: unknown): value is XlsxRefusalError {
  return value instanceof XlsxRefusalError
}
