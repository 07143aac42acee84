import type { BlockNode, TableCell, Table as TableNode, TableAlignment } from "../MarkdownNode.ts"
import { Container } from "./Container.ts"
import { openData } from "./containers.ts"
import type { InlineContents } from "./InlineContents.ts"
import type { Leaf } from "./Leaf.ts"
import { TableRow } from "./TableRow.ts"

/** Short rows get so many cells in all, then they stay short: a small text could ask for millions. */
const MAX_ADDED_CELLS = 10_000

/** A table. Its finished rows are its children; the last one grows until its line ends. */
export class Table extends Container implements Leaf {
  readonly startOffset: number
  readonly unfinishedKind = "table"
  readonly #contents: InlineContents
  readonly #align: readonly TableAlignment[]
  /** All cells without content are this one: none is drawn anew when the text reaches it. */
  readonly #emptyCell: TableCell = { type: "tableCell", children: [] }
  #row: TableRow | null = null
  #addedCellCount = 0

  constructor(
    parent: Container,
    contents: InlineContents,
    align: readonly TableAlignment[],
    startOffset: number
  ) {
    super(parent)
    this.#contents = contents
    this.#align = align
    this.startOffset = startOffset
  }

  startLine(text: string): void {
    const columnCount = this.#align.length
    const maxAddedCells = MAX_ADDED_CELLS - this.#addedCellCount
    const shape = { emptyCell: this.#emptyCell, columnCount, maxAddedCells }
    this.#row = new TableRow(this, this.#contents, shape, text)
  }

  append(text: string): void {
    this.#row?.append(text)
  }

  endLine(): void {
    this.#row?.close()
    this.#addedCellCount += this.#row?.addedCellCount ?? 0
    this.#row = null
  }

  override preview(): BlockNode | null {
    return super.preview(this.#row?.preview() ?? null)
  }

  protected build(): TableNode {
    return { type: "table", align: this.#align, children: [], ...openData(this.isOpen) }
  }
}
