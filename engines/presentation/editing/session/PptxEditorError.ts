/** Something that an editor may be asked and can't do. */
export class PptxEditorError extends Error {
  override readonly name = "PptxEditorError"
  readonly code: string

  constructor(code: string, message: string, options?: ErrorOptions) {
    super(message, options)
    this.code = code
  }
}
