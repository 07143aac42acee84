export interface DiagramErrorPlace {
  /** Counts from 1 in the text that was parsed; 0 when the failure has no line. */
  readonly line?: number
  /** Counts from 1; 0 when the failure has no column. */
  readonly column?: number
  /** The source line shown in the message. */
  readonly snippet?: string
  readonly type?: string
}

/** The source cannot be drawn. The message's first line is a sentence; the line it is about follows. */
export class DiagramError extends Error {
  override readonly name = "DiagramError"
  readonly code: string
  readonly type: string | undefined
  readonly line: number
  readonly column: number
  readonly snippet: string

  constructor(message: string, code = "syntax", place: DiagramErrorPlace = {}) {
    super(message)
    this.code = code
    this.type = place.type
    this.line = place.line ?? 0
    this.column = place.column ?? 0
    this.snippet = place.snippet ?? ""
  }
}
