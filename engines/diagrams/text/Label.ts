/** A piece of text in one style. An icon stands before its text. */
export interface TextRun {
  readonly text: string
  /** Bits of `TextStyle`. */
  readonly style: number
  readonly icon?: string
}

export type TextLine = readonly TextRun[]

/** A text that has been broken into lines. */
export interface MeasuredLabel {
  readonly lines: readonly TextLine[]
  readonly widths: readonly number[]
  readonly width: number
  readonly height: number
  readonly lineHeight: number
  /** Of the font. */
  readonly size: number
}
