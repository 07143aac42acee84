import { type Code, OPEN_NODE_DATA } from "../MarkdownNode.ts"
import type { Container } from "./Container.ts"
import { type Fence, parseFenceInfo } from "./fences.ts"
import type { Leaf } from "./Leaf.ts"

/** A code block between fences, or an indented one (without `fence`). */
export class CodeBlock implements Leaf {
  readonly startOffset: number
  readonly fence: Fence | null
  readonly unfinishedKind?: string
  readonly #parent: Container
  readonly #info: { lang: string | null; meta: string | null }
  #value = ""
  /** The line ending after `#value`, and blank lines that only count when more code follows them. */
  #ending = ""
  #shown: Code | null = null

  constructor(parent: Container, fence: Fence | null, startOffset: number) {
    this.#parent = parent
    this.fence = fence
    this.startOffset = startOffset
    this.#info = parseFenceInfo(fence?.info ?? "")
    if (fence) this.unfinishedKind = "code"
  }

  startLine(text: string): void {
    this.append(this.#ending + text)
    this.#ending = ""
  }

  append(text: string): void {
    this.#value += text
    this.#shown = null
  }

  endLine(): void {
    this.#ending = "\n"
    this.#shown = null
  }

  /** Adds a blank line to an indented block. */
  addBlankLine(text: string): void {
    this.#ending += `${text}\n`
    this.#shown = null
  }

  preview(): Code {
    const value = this.#value + this.#ending
    this.#shown ??= { type: "code", ...this.#info, value, data: OPEN_NODE_DATA }
    return this.#shown
  }

  close(): void {
    this.#parent.add({ type: "code", ...this.#info, value: this.#value })
  }
}
