export type XlsxRefusalCode = "corrupt_archive" | "entry_count_exceeded" | "unpacked_bytes_exceeded"

/** Why a package is not read. Nothing of it is handed on. */
export class XlsxRefusalError extends Error {
  override readonly name = "XlsxRefusalError"
  readonly code: XlsxRefusalCode

  constructor(code: XlsxRefusalCode, message: string) {
    super(message)
    this.code = code
  }
}

export function isXlsxRefusal(value: unknown): value is XlsxRefusalError {
  return value instanceof XlsxRefusalError
}
