import { awaitCodeSpan } from "../inline/codeSpans.ts"
import { MissingClosers } from "../inline/MissingClosers.ts"
import type { Undecided } from "../inline/undecided.ts"
import type { BlockNode, TableCell, TableRow as TableRowNode } from "../MarkdownNode.ts"
import type { NodeList } from "../NodeList.ts"
import { Container } from "./Container.ts"
import type { InlineContents } from "./InlineContents.ts"
import { OpenCell } from "./OpenCell.ts"
import { findCellEnd, withoutFirstPipe } from "./tableRows.ts"

/** One row of a table. Its cells are its children; the last one grows until a pipe or the line's end. */
export class TableRow extends Container {
  readonly #contents: InlineContents
  readonly #emptyCell: TableCell
  readonly #columnCount: number
  /** A row that lacks no more cells than these gets them. */
  readonly #maxAddedCells: number
  #cell: OpenCell
  /** The end of the text that may still hold the cell's end, such as an open code span. */
  #unsearched = ""
  /** Tells which text can decide that code span. */
  #awaited: Undecided | null = null
  #hasText = false
  /** Cells that the row lacked. */
  addedCellCount = 0

  constructor(
    parent: Container,
    contents: InlineContents,
    {
      emptyCell,
      columnCount,
      maxAddedCells
    }: { emptyCell: TableCell; columnCount: number; maxAddedCells: number },
    text: string
  ) {
    super(parent)
    this.#emptyCell = emptyCell
    this.#contents = contents
    this.#columnCount = columnCount
    this.#maxAddedCells = maxAddedCells
    this.#cell = new OpenCell(contents)
    this.append(withoutFirstPipe(text))
  }

  append(text: string): void {
    this.#unsearched += text
    this.#cell.append(text)
    if (this.#awaited?.test(text)) this.#awaited = null
  }

  override preview(): BlockNode | null {
    if (!this.#awaited) this.#cut(false)
    const cell = this.nodes.length < this.#columnCount ? this.#cell.preview() : null
    return cell || this.#hasText ? super.preview(cell) : null
  }

  override close(): void {
    this.#cut(true)
    if (!this.#cell.isBlankBefore(0)) this.#closeCell(0, false)
    const { length } = this.nodes
    this.nodes = this.#fill(this.nodes)
    this.addedCellCount = this.nodes.length - length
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
    if (this.#columnCount - cells.length > this.#maxAddedCells) return cells
    while (filled.length < this.#columnCount) filled = filled.push(this.#emptyCell)
    return filled
  }

  /** Closes the cells that have ended. */
  #cut(isComplete: boolean): void {
    const text = this.#unsearched
    const missing = new MissingClosers()
    let end = findCellEnd(text, 0, isComplete, missing)
    while (text.charAt(end) === "|") {
      this.#closeCell(text.length - end, !isComplete)
      this.#cell = new OpenCell(this.#contents)
      this.#cell.append(text.slice(end + 1))
      end = findCellEnd(text, end + 1, isComplete, missing)
    }
    this.#unsearched = text.slice(end)
    if (text.charAt(end) === "`") this.#awaited = awaitCodeSpan(text, end)
  }

  #closeCell(excess: number, isShown: boolean): void {
    const isBlank = this.#cell.isBlankBefore(excess)
    this.#hasText ||= !isBlank
    if (this.nodes.length >= this.#columnCount) return
    if (isBlank) this.add(this.#emptyCell)
    else this.#cell.close(this, excess, isShown)
  }
}
