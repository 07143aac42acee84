import { InlineText } from "../inline/InlineText.ts"
import type { PhrasingNode, TableCell } from "../MarkdownNode.ts"
import { type NodeList, setChildren } from "../NodeList.ts"
import { skipSpaces, trimSpaces } from "../spaces.ts"
import type { Container } from "./Container.ts"
import type { InlineContents } from "./InlineContents.ts"

/** The last cell of a row, while it grows. It takes all text that comes until it is told its end. */
export class OpenCell {
  readonly #contents: InlineContents
  /** The text without its indent. */
  #text = ""
  /** The end of it that the inline content has not read. */
  #unread = ""
  #inline: InlineText | null = null
  #shown: TableCell | null = null
  #shownChildren: NodeList<PhrasingNode> | null = null

  constructor(contents: InlineContents) {
    this.#contents = contents
  }

  append(text: string): void {
    const added = this.#text === "" ? text.slice(skipSpaces(text, 0)) : text
    this.#text += added
    this.#unread += added
  }

  preview(): TableCell | null {
    // A backslash waits for what it escapes.
    const end = this.#unread.length - (this.#unread.endsWith("\\") ? 1 : 0)
    if (end > 0) {
      this.#inline ??= new InlineText(this.#contents)
      this.#inline.append(unescapePipes(this.#unread.slice(0, end)))
      this.#unread = this.#unread.slice(end)
    }
    const children = this.#inline?.preview()
    if (!children || children.length === 0) return null
    if (!this.#shown || this.#shownChildren !== children) {
      this.#shownChildren = children
      const cell: TableCell = { type: "tableCell", children: [] }
      this.#shown = setChildren(cell, children)
    }
    return this.#shown
  }

  /** Without the last `excess` characters, which belong to other cells, the cell is empty. */
  isBlankBefore(excess: number): boolean {
    return this.#endBefore(excess) === 0
  }

  /** Finishes the cell without the last `excess` characters. `isShown`: it has to be read at once. */
  close(parent: Container, excess: number, isShown: boolean): void {
    const end = this.#endBefore(excess)
    const source = this.#text.slice(0, end)
    const readLength = this.#text.length - this.#unread.length
    const cell: TableCell = { type: "tableCell", children: [] }
    const text = unescapePipes(trimSpaces(source))
    // It may have read on behind a pipe that seemed to stand in code.
    const isReadTooFar = readLength > end
    const inline = isReadTooFar ? null : this.#inline
    if (inline || isShown) {
      this.#contents.addShown(parent, cell, text, {
        inline: inline ?? new InlineText(this.#contents),
        rest: unescapePipes(inline ? source.slice(readLength) : source),
        shown: inline && this.#shown
      })
    } else this.#contents.add(parent, cell, text)
  }

  #endBefore(excess: number): number {
    return Math.max(0, this.#text.length - excess)
  }
}

function unescapePipes(text: string): string {
  return text.replaceAll("\\|", "|")
}
