/**
 * Two read-only records, one for a font and one for the layout of text; the literal in `kind` lets
 * a type check tell them apart.
 */
export interface PlusFont {
  readonly kind: "plus-font"
  readonly emSize: number
  /** 1 bold, 2 italic, 4 underlined, 8 struck out. */
  readonly flags: number
  readonly family: string
  readonly unit: number
}

export interface PlusStringFormat {
  readonly kind: "plus-string-format"
  readonly flags: number
  /** 0 near, 1 center, 2 far. */
  readonly alignment: number
  readonly lineAlignment: number
  readonly trimming: number
  readonly leadingMargin: number
  readonly trailingMargin: number
}
