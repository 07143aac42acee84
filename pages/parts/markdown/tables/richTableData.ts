import type { ReactNode } from "react"
import type {
  PhrasingNode,
  Table,
  TableAlignment,
  TableCell,
  TableRow
} from "#engines/markdown/index.ts"
import { serializePhrasingContentToText } from "./phrasingText.ts"

export interface RichTableColumn {
  /** Its place in the text. */
  readonly index: number
  /** Plain text. */
  readonly value: string
  readonly header: ReactNode
  readonly markdownCell: TableCell
}

export interface RichTableCell {
  /** Plain text, by which rows are sorted. */
  readonly value: string
  readonly node: ReactNode
  readonly markdownCell: TableCell
}

export interface RichTableRow {
  /** Its place in the text. */
  readonly index: number
  /** May be fewer or more than there are columns. */
  readonly cells: readonly RichTableCell[]
}

export interface RichTableData {
  readonly align: readonly TableAlignment[]
  readonly columns: readonly RichTableColumn[]
  readonly rows: readonly RichTableRow[]
}

export type RenderCellContent = (children: readonly PhrasingNode[], key: string) => ReactNode

/** Rows that were read before, so that a table that grows reads only its new ones. */
export type KnownRows = WeakMap<TableRow, RichTableRow>

/** Nothing when the table has no header row. */
export function createRichTableData(
  markdownTable: Table,
  renderCellContent: RenderCellContent,
  knownRows: KnownRows = new WeakMap()
): RichTableData | undefined {
  const [header, ...body] = markdownTable.children
  if (!header) return undefined
  const columns = header.children.map((cell, index) => ({
    index,
    value: serializePhrasingContentToText(cell),
    header: renderCellContent(cell.children, `header-${index}`),
    markdownCell: cell
  }))
  const rows = body.map((row, index) => {
    const known = knownRows.get(row)
    if (known) return known
    const read = readRow(row, index, renderCellContent)
    knownRows.set(row, read)
    return read
  })
  return { align: markdownTable.align, columns, rows }
}

function readRow(row: TableRow, index: number, render: RenderCellContent): RichTableRow {
  const cells = row.children.map((cell, cellIndex) => ({
    value: serializePhrasingContentToText(cell),
    node: render(cell.children, `row-${index}-cell-${cellIndex}`),
    markdownCell: cell
  }))
  return { index, cells }
}
