/*
 * Keeps the raw lines of an HTML block and tells after each whether it was the last. The reader
 * checks `isEnded` after `endLine` and then closes the block; for the end "blank" it stays false.
 */
import { type Html, OPEN_NODE_DATA } from "../MarkdownNode.ts"
import type { Container } from "./Container.ts"
import type { HtmlBlockEnd } from "./htmlBlocks.ts"
import type { Leaf } from "./Leaf.ts"

export class HtmlBlock implements Leaf {
  readonly startOffset: number
  readonly unfinishedKind = "html"
  readonly end: HtmlBlockEnd
  /** The line that ends the block was read. */
  isEnded = false
  readonly #parent: Container
  #value = ""
  #line = ""
  #shown: Html | null = null

  constructor(parent: Container, end: HtmlBlockEnd, startOffset: number) {
    this.#parent = parent
    this.end = end
    this.startOffset = startOffset
  }

  startLine(text: string): void {
    // The line break goes before each further line, so the value does not end with one for the
    // last line.
    if (this.#value !== "") this.#value += "\n"
    this.#line = ""
    this.append(text)
  }

  append(text: string): void {
    this.#value += text
    this.#line += text
    this.#shown = null
  }

  endLine(): void {
    // Needs the whole line, as the end may come split over two chunks.
    this.isEnded = this.end !== "blank" && this.end.test(this.#line)
  }

  preview(): Html {
    this.#shown ??= { type: "html", value: this.#value, data: OPEN_NODE_DATA }
    return this.#shown
  }

  close(): void {
    this.#parent.add({ type: "html", value: this.#value })
  }
}
