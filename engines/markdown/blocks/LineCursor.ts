/**
 * Walks over the markers at the start of a line. Indentation counts in columns, with a tab stop every
 * 4 of them, and a marker may take only a part of a tab.
 */
export class LineCursor {
  readonly text: string
  /** The line has ended: nothing more of it can come. */
  readonly isComplete: boolean
  /** Index of the next character that is neither space nor tab. */
  next = 0
  /** Columns before it. */
  indent = 0
  #index = 0
  #column = 0
  /** Columns of a tab that are left after a marker took the others. */
  #spare = 0

  constructor(text: string, isComplete: boolean) {
    this.text = text
    this.isComplete = isComplete
    this.#measure()
  }

  get isBlank(): boolean {
    return this.next === this.text.length
  }

  get nextCode(): number {
    return this.text.charCodeAt(this.next)
  }

  /** The text after the indent. */
  get content(): string {
    return this.text.slice(this.next)
  }

  /** The text with the indent that is left, tabs that a marker has cut turned into spaces. */
  get rest(): string {
    return " ".repeat(this.#spare) + this.text.slice(this.#index)
  }

  /** Takes the indent and `length` characters after it. */
  takeMarker(length: number): void {
    this.#column += this.indent - this.#spare + length
    this.#spare = 0
    this.#index = this.next + length
    this.#measure()
  }

  /** Takes up to `columns` columns of the indent. */
  takeIndent(columns: number): void {
    let left = columns
    while (left > 0) {
      if (this.#spare > 0) {
        const taken = Math.min(left, this.#spare)
        this.#spare -= taken
        left -= taken
        continue
      }
      const width = widthAt(this.text.charCodeAt(this.#index), this.#column)
      if (width === 0) break
      this.#index++
      this.#column += width
      this.#spare = Math.max(0, width - left)
      left -= width
    }
    this.#measure()
  }

  #measure(): void {
    let index = this.#index
    let column = this.#column
    for (;;) {
      const width = widthAt(this.text.charCodeAt(index), column)
      if (width === 0) break
      column += width
      index++
    }
    this.next = index
    this.indent = this.#spare + column - this.#column
  }
}

function widthAt(code: number, column: number): number {
  if (code === 32) return 1
  return code === 9 ? 4 - (column % 4) : 0
}
