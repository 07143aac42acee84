import type {
  BlockNode,
  PhrasingNode,
  TableCell,
  TableRow as TableRowNode
} from "../MarkdownNode.ts"
import { awaitCodeSpan } from "../inline/codeSpans.ts"
import { InlineText } from "../inline/InlineText.ts"
import type { Undecided } from "../inline/undecided.ts"
import type { NodeList } from "../NodeList.ts"
import { setChildren } from "../NodeList.ts"
import { Container } from "./Container.ts"
import type { InlineContents } from "./InlineContents.ts"
import { findCellEnd, withoutFirstPipe } from "./tableRows.ts"

/** One row of a table. Its cells are its children; the last one grows until a pipe or the line's end. */
export class TableRow extends Container {
  readonly #contents: InlineContents
  readonly #columnCount: number
  /** Cells that the row lacks are added. */
  readonly #isFilled: boolean
  /** The last cell as far as it is certain. */
  #cell = ""
  /** What follows: new text, or an open code span that may hold pipes. */
  #rest: string
  /** Tells which text can decide that code span. */
  #awaited: Undecided | null = null
  #inline: InlineText | null = null
  /** How much of the last cell its inline content has read. */
  #readLength = 0
  /** What it has not read. */
  #unread: string
  #hasContent = false
  #shownCell: TableCell | null = null
  #shownChildren: NodeList<PhrasingNode> | null = null

  constructor(
    parent: Container,
    contents: InlineContents,
    { columnCount, isFilled }: { columnCount: number; isFilled: boolean },
    text: string
  ) {
    super(parent)
    this.#contents = contents
    this.#columnCount = columnCount
    this.#isFilled = isFilled
    this.#rest = withoutFirstPipe(text)
    this.#unread = this.#rest
  }

  append(text: string): void {
    this.#rest += text
    this.#unread += text
    if (this.#awaited?.test(text)) this.#awaited = null
  }

  override preview(): BlockNode | null {
    if (!this.#awaited) this.#cut(false)
    const cell = this.#previewCell()
    return cell || this.#hasContent ? super.preview(cell) : null
  }

  override close(): void {
    this.#cut(true)
    if (this.#cell.trim() !== "") this.#closeCell(this.#cell, true)
    this.nodes = this.#fill(this.nodes)
    super.close()
  }

  protected override shownNodes(openCell: BlockNode | null): NodeList<BlockNode> {
    return this.#fill(super.shownNodes(openCell))
  }

  protected build(): TableRowNode {
    return { type: "tableRow", children: [] }
  }

  #fill(cells: NodeList<BlockNode>): NodeList<BlockNode> {
    let filled = cells
    while (this.#isFilled && filled.length < this.#columnCount) filled = filled.push(EMPTY_CELL)
    return filled
  }

  /** Closes the cells that have ended. */
  #cut(isComplete: boolean): void {
    const text = this.#rest
    const missing = new Set<string>()
    let start = 0
    let end = findCellEnd(text, start, isComplete, missing)
    while (text.charAt(end) === "|") {
      this.#closeCell(this.#cell + text.slice(start, end), isComplete)
      this.#cell = ""
      start = end + 1
      this.#unread = text.slice(start)
      end = findCellEnd(text, start, isComplete, missing)
    }
    this.#cell += text.slice(start, end)
    this.#rest = text.slice(end)
    if (text.charAt(end) === "`") this.#awaited = awaitCodeSpan(text, end)
  }

  #closeCell(source: string, isComplete: boolean): void {
    // It may have read on behind a pipe that seemed to stand in code.
    if (this.#readLength > source.length) this.#forgetInline()
    // The cell of a row that goes on is shown at once.
    const inline = this.#inline ?? (isComplete ? null : new InlineText(this.#contents))
    if (this.nodes.length < this.#columnCount) {
      const block: TableCell = { type: "tableCell", children: [] }
      const text = unescapePipes(source.trim())
      const rest = unescapePipes(withoutIndent(source.slice(this.#readLength), this.#readLength))
      const shown = this.#shownCell
      if (inline) this.#contents.addShown(this, block, text, { inline, rest, shown })
      else this.#contents.add(this, block, text)
    }
    if (source.trim() !== "") this.#hasContent = true
    this.#forgetInline()
  }

  #forgetInline(): void {
    this.#inline = null
    this.#readLength = 0
    this.#shownCell = null
  }

  #previewCell(): TableCell | null {
    if (this.nodes.length >= this.#columnCount) return null
    const text = withoutIndent(this.#unread, this.#readLength)
    // A backslash waits for what it escapes.
    const end = text.endsWith("\\") ? text.length - 1 : text.length
    if (end > 0) {
      this.#inline ??= new InlineText(this.#contents)
      this.#inline.append(unescapePipes(text.slice(0, end)))
      this.#unread = text.slice(end)
      this.#readLength = this.#cell.length + this.#rest.length - this.#unread.length
    }
    const children = this.#inline?.preview()
    if (!children || children.length === 0) return null
    if (!this.#shownCell || this.#shownChildren !== children) {
      this.#shownChildren = children
      const cell: TableCell = { type: "tableCell", children: [] }
      this.#shownCell = setChildren(cell, children)
    }
    return this.#shownCell
  }
}

const EMPTY_CELL: TableCell = { type: "tableCell", children: [] }

/** The indent of a cell is no part of its text. */
function withoutIndent(text: string, readLength: number): string {
  return readLength === 0 ? text.trimStart() : text
}

function unescapePipes(text: string): string {
  return text.replaceAll("\\|", "|")
}
