export interface RichTableCell {
  readonly text: string
  /** As markup, where the cell has more than a text. */
  readonly html?: string
}

/** A table on its way to the clipboard. */
export interface RichTableContent {
  readonly headers: readonly string[]
  readonly rows: readonly (readonly RichTableCell[])[]
}
