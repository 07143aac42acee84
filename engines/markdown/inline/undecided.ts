import { isAsciiPunctuation } from "./characters.ts"

/** A construct whose end the text so far does not tell. */
export interface Undecided {
  /** Takes the text that follows, piece by piece, and tells whether it can decide the construct. */
  test(text: string): boolean
}

export function isUndecided(result: object | null): result is Undecided {
  return result !== null && "test" in result
}

/** Whatever comes next is worth another look. For constructs that stay short. */
export const UNDECIDED: Undecided = { test: () => true }

/** Waits for a character that no backslash stands before. */
export class AwaitedCharacter implements Undecided {
  readonly #pattern: RegExp
  #isEscaped = false

  /** `pattern` matches the character. `text` is what the construct holds so far. */
  constructor(pattern: RegExp, text: string) {
    this.#pattern = pattern
    for (let index = text.length; text.charAt(index - 1) === "\\"; index--) {
      this.#isEscaped = !this.#isEscaped
    }
  }

  test(text: string): boolean {
    if (!this.#isEscaped && !text.includes("\\")) return this.#pattern.test(text)
    for (let index = 0; index < text.length; index++) {
      const isEscaped = this.#isEscaped && isAsciiPunctuation(text.charCodeAt(index))
      this.#isEscaped = !isEscaped && text.charAt(index) === "\\"
      if (!isEscaped && this.#pattern.test(text.charAt(index))) return true
    }
    return false
  }
}

/** Waits for a sequence of characters. */
export class AwaitedSequence implements Undecided {
  readonly #sequence: string
  /** The end of the text so far, which may hold the first characters of the sequence. */
  #end = ""

  constructor(sequence: string, text: string) {
    this.#sequence = sequence
    this.test(text)
  }

  test(text: string): boolean {
    const known = this.#end + text
    this.#end = known.slice(Math.max(0, known.length - this.#sequence.length + 1))
    return known.includes(this.#sequence)
  }
}
