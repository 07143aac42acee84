/** The bytes are no presentation, or too damaged to be read as one. */
export class PptxReadError extends Error {
  override readonly name = "PptxReadError"
}

/** The deck holds more XML than its reader was allowed to take, or far more than its size explains. */
export class PptxXmlLimitError extends Error {
  override readonly name = "PptxXmlLimitError"

  constructor(options?: ErrorOptions) {
    super("The presentation holds too much XML.", options)
  }
}
