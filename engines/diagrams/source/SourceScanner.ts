import { DiagramError } from "../DiagramError.ts"

/** Reads a text from its start, for grammars that do not go line by line. */
export class SourceScanner {
  readonly text: string
  at = 0

  constructor(text: string) {
    this.text = text
  }

  get isAtEnd(): boolean {
    return this.at >= this.text.length
  }

  /** What a pattern finds right here, which is then read. The pattern is sticky. */
  take(pattern: RegExp): RegExpExecArray | null {
    pattern.lastIndex = this.at
    const found = pattern.exec(this.text)
    if (found) this.at = pattern.lastIndex
    return found
  }

  /** Reads a word that stands right here. */
  skip(word: string): boolean {
    if (!this.text.startsWith(word, this.at)) return false
    this.at += word.length
    return true
  }

  /** Reads up to the next such word, and the word. `undefined` when there is none. */
  takeUntil(word: string): string | undefined {
    const end = this.text.indexOf(word, this.at)
    if (end < 0) return undefined
    const taken = this.text.slice(this.at, end)
    this.at = end + word.length
    return taken
  }

  /** A failure at a place in the text. `sentence` says what is wrong there and ends with a full stop. */
  error(sentence: string, at = this.at): DiagramError {
    const lineStart = this.text.lastIndexOf("\n", at - 1) + 1
    const end = this.text.indexOf("\n", lineStart)
    const snippet = this.text.slice(lineStart, end < 0 ? undefined : end)
    const line = this.text.slice(0, lineStart).split("\n").length
    const place = { line, column: at - lineStart + 1, snippet }
    return new DiagramError(`Line ${line}: ${sentence}\n${snippet}`, "syntax", place)
  }
}
