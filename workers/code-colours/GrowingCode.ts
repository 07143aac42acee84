import type { GrammarState, HighlighterCore } from "shiki/core"
import type { ColouredLines, LineColours } from "#shared/helpers/code-colours/index.ts"
import { codeTheme, kindOfColour } from "./codeTheme.ts"

/** A longer line stays plain: some grammars take ever longer. */
const LONGEST_LINE = 2000
/** The first line of a language takes long on a busy machine. Cut short, it would keep wrong colours. */
const LONGEST_TIME_FOR_A_LINE_MS = 5000

/** Code that is being written. Whole lines are read once, only the open one again. */
export class GrowingCode {
  readonly #highlighter: HighlighterCore
  readonly #language: string
  #wholeLines = 0
  #openLine = ""
  /** Where the grammar stood at the end of the last whole line. */
  #state: GrammarState | undefined

  constructor(highlighter: HighlighterCore, language: string) {
    this.#highlighter = highlighter
    this.#language = language
  }

  add(text: string): Omit<ColouredLines, "block"> {
    const firstLine = this.#wholeLines
    const code = this.#openLine + text
    const end = code.lastIndexOf("\n")
    this.#openLine = code.slice(end + 1)
    const lines: LineColours[] = []
    if (end >= 0) {
      const tokens = this.#read(code.slice(0, end))
      this.#state = this.#highlighter.getLastGrammarState(tokens)
      lines.push(...tokens.map(toColours))
      this.#wholeLines += tokens.length
    }
    if (this.#openLine) lines.push(...this.#read(this.#openLine).map(toColours))
    return { firstLine, lines }
  }

  #read(code: string): Tokens[] {
    return this.#highlighter.codeToTokensBase(code, {
      lang: this.#language,
      theme: codeTheme.name,
      tokenizeMaxLineLength: LONGEST_LINE,
      tokenizeTimeLimit: LONGEST_TIME_FOR_A_LINE_MS,
      ...(this.#state && { grammarState: this.#state })
    })
  }
}

type Tokens = ReturnType<HighlighterCore["codeToTokensBase"]>[number]

function toColours(tokens: Tokens): LineColours {
  const colours: number[] = []
  for (const { content, color } of tokens) {
    const kind = kindOfColour(color)
    const last = colours.length - 1
    // A space has no colour of its own: two words with one between them stay one piece.
    if (colours[last] === kind || (last > 0 && content.trim() === "")) {
      colours[last - 1]! += content.length
    } else colours.push(content.length, kind)
  }
  if (colours.at(-1) === 0) colours.length -= 2
  return colours
}
