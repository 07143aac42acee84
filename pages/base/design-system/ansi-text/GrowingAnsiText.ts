import { findStyleAfter, plainStyle, writeStyle, type AnsiStyle } from "./AnsiStyle.ts"
import { keepStyleSequences, trimTrailingPartialEscape } from "./escapeSequences.ts"

/** Some lines of a text, and the style in which they begin. */
export interface AnsiPage {
  readonly style: AnsiStyle
  /** With its style sequences, and without any other. */
  readonly source: string
}

const CHARACTERS_ON_A_PAGE = 5000

/**
 * The output of a command while it comes. Only what is new is read, and cut into pages: one that is full stays
 * as it is. What its colours are is found out when somebody looks at it.
 */
export class GrowingAnsiText {
  /** Without half a sequence at its end. */
  #read = ""
  #fullPages: AnsiPage[] = []
  #pageStyle = plainStyle
  /** The finished lines of the last page. */
  #page = ""
  #line = ""
  /** That of the beginning of the line, once it was asked for. */
  #lineStyle: AnsiStyle | null = null
  /** After a carriage return: the next text replaces the line. */
  #isOverwritePending = false
  #pages: readonly AnsiPage[] = []

  /** All of the output as it is now. */
  read(text: string): readonly AnsiPage[] {
    if (!text.startsWith(this.#read)) this.#reset()
    const added = trimTrailingPartialEscape(text.slice(this.#read.length))
    if (added === "") return this.#pages
    this.#read = text.slice(0, this.#read.length + added.length)
    const source = keepStyleSequences(added)
    if (this.#isOverwritePending || source.includes("\r")) this.#collapseCarriageReturns(source)
    else this.#addText(source)
    const lastPage = { style: this.#pageStyle, source: this.#page + this.#line }
    this.#pages = lastPage.source ? [...this.#fullPages, lastPage] : [...this.#fullPages]
    return this.#pages
  }

  #reset(): void {
    this.#read = ""
    this.#fullPages = []
    this.#pageStyle = plainStyle
    this.#page = ""
    this.#line = ""
    this.#lineStyle = null
    this.#isOverwritePending = false
    this.#pages = []
  }

  #collapseCarriageReturns(source: string): void {
    for (const piece of source.split(/([\r\n])/)) {
      if (piece === "\r") this.#isOverwritePending = true
      else if (piece === "\n") {
        this.#isOverwritePending = false
        this.#addText(piece)
      } else if (this.#isOverwritePending && hasText(piece)) {
        this.#isOverwritePending = false
        this.#overwriteLine(piece)
      } else this.#line += piece
    }
  }

  /** The text goes, but its colours go on. */
  #overwriteLine(source: string): void {
    this.#lineStyle ??= findStyleAfter(this.#pageStyle, this.#page)
    this.#lineStyle = findStyleAfter(this.#lineStyle, this.#line)
    this.#line = writeStyle(this.#lineStyle) + source
  }

  #addText(source: string): void {
    const lineStart = source.lastIndexOf("\n") + 1
    if (lineStart === 0) {
      this.#line += source
      return
    }
    let finished = this.#line + source.slice(0, lineStart)
    this.#line = source.slice(lineStart)
    this.#lineStyle = null
    while (this.#page.length + finished.length >= CHARACTERS_ON_A_PAGE) {
      const room = Math.max(0, CHARACTERS_ON_A_PAGE - this.#page.length - 1)
      const end = finished.indexOf("\n", room) + 1
      const page = { style: this.#pageStyle, source: this.#page + finished.slice(0, end) }
      this.#fullPages.push(page)
      this.#pageStyle = findStyleAfter(page.style, page.source)
      this.#page = ""
      finished = finished.slice(end)
    }
    this.#page += finished
  }
}

// oxlint-disable-next-line no-control-regex -- style sequences begin with the escape character
const hasText = (source: string): boolean => !/^(?:\u001B\[[\d;]*m)*$/.test(source)
