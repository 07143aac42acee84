import { type Undecided, AwaitedSequence, UNDECIDED } from "../inline/undecided.ts"
import { type MathBlock as MathNode, OPEN_NODE_DATA } from "../MarkdownNode.ts"
import { isBlank, skipSpacesBefore, trimSpaces } from "../spaces.ts"
import type { Container } from "./Container.ts"
import type { Leaf } from "./Leaf.ts"

/** Display math between lines of "$$" or "\[" and "\]". */
export class MathBlock implements Leaf {
  readonly startOffset: number
  readonly unfinishedKind = "math"
  isEnded = false
  readonly #parent: Container
  readonly #closer: string
  #linesBefore = ""
  #line = ""
  /** Its last characters. */
  #lineEnd = ""
  #shown: MathNode | null = null

  constructor(parent: Container, closer: string, startOffset: number) {
    this.#parent = parent
    this.#closer = closer
    this.startOffset = startOffset
  }

  startLine(text: string): void {
    this.#line = ""
    this.#lineEnd = ""
    this.append(text)
  }

  append(text: string): void {
    this.#line += text
    this.#lineEnd = (this.#lineEnd + text).slice(-3)
  }

  /** The closer may also stand at the end of the last line of the formula. */
  endLine(): void {
    const line = withoutLastSpaces(this.#line)
    this.isEnded = line.endsWith(this.#closer) && !line.endsWith("$$$")
    const text = this.isEnded ? withoutLastSpaces(line.slice(0, -this.#closer.length)) : this.#line
    if (!this.isEnded || text !== "") this.#linesBefore += `${text}\n`
    this.#line = ""
    this.#lineEnd = ""
  }

  preview(): MathNode {
    // What may be the beginning of the closer is held back.
    const hidden = /(?:(?<!\$)\$\$?|\\)$/.exec(this.#lineEnd)?.[0].length ?? 0
    const line = hidden > 0 ? this.#line.slice(0, -hidden) : this.#line
    const value = this.#linesBefore + line
    if (this.#shown?.value !== value) {
      this.#shown = { type: "math", meta: null, value, data: OPEN_NODE_DATA }
    }
    return this.#shown
  }

  close(): void {
    const value = this.#linesBefore.replace(/\n$/, "")
    this.#parent.add({ type: "math", meta: null, value })
  }
}

export interface MathOpener {
  readonly closer: string
  /** What stands after the opener on its line. */
  readonly text: string
}

/** The math block that begins on a line, given without its indent. */
export function parseMathOpener(text: string): MathOpener | null {
  const closer = getMathCloser(text)
  if (closer === null) return null
  const content = trimSpaces(text.slice(2))
  const closerIndex = content.indexOf(closer)
  // A formula with text after it stands in a paragraph.
  if (closerIndex >= 0) {
    const isWholeLine = closerIndex > 0 && closerIndex + 2 === content.length
    return isWholeLine ? { closer, text: content } : null
  }
  // "\[" directly before other text is an escaped bracket.
  return closer === "$$" || /^\\\[(?:[ \t]|$)/.test(text) ? { closer, text: content } : null
}

/** Waits for the end of the line or other text behind the closer: a formula has its line for itself. */
export function awaitMathOpener(text: string): Undecided | null {
  const closer = getMathCloser(text)
  if (closer === null) return text === "$" || text === "\\" ? UNDECIDED : null
  if (text.length === 2) return UNDECIDED
  const closerIndex = text.indexOf(closer, 2)
  if (closerIndex < 0) return new AwaitedSequence(closer, text.slice(2))
  return isBlank(text, closerIndex + 2) ? /[^ \t]/ : null
}

function getMathCloser(text: string): string | null {
  if (text.startsWith("\\[")) return "\\]"
  return text.startsWith("$$") && !text.startsWith("$$$") ? "$$" : null
}

function withoutLastSpaces(text: string): string {
  return text.slice(0, skipSpacesBefore(text, text.length))
}
