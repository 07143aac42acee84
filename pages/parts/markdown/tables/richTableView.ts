/*
 * Works out which columns and rows a rich table shows, and turns that view back into a markdown
 * table. Data and sorting go in, and the view that comes out holds column indexes and the ordered
 * rows. Rows keep their full cells, so a table can be sorted by a column that is hidden; columns
 * are picked when the markdown table is built.
 */
import type { MarkdownNode, Table, TableCell, TableRow } from "#engines/markdown/index.ts"
import { getSortingFn } from "./getSortingFn.ts"
import type { RichTableData, RichTableRow } from "./richTableData.ts"

export interface TableSorting {
  readonly columnIndex: number
  readonly isDescending: boolean
}

/** The table as the user sees it now. */
export interface RichTableView {
  /** Indexes of the columns that are shown. */
  readonly columns: readonly number[]
  readonly rows: readonly RichTableRow[]
}

export function createRichTableView(
  { columns, rows }: RichTableData,
  sorting: TableSorting | null,
  hiddenColumns: ReadonlySet<number>,
  locale: string
): RichTableView {
  const indexes = columns.map(({ index }) => index)
  return {
    columns: indexes.filter((index) => !hiddenColumns.has(index)),
    rows: sorting ? sortRows(rows, sorting, locale) : rows
  }
}

function sortRows(
  rows: readonly RichTableRow[],
  { columnIndex, isDescending }: TableSorting,
  locale: string
): readonly RichTableRow[] {
  const compare = getSortingFn(columnIndex, rows, locale)
  // Swapping the arguments, unlike reversing the result, keeps equal rows in their first order.
  // toSorted leaves the rows of the data untouched.
  return rows.toSorted(isDescending ? (a, b) => compare(b, a) : compare)
}

/** The same as a table of markdown, so that copies hold exactly what the user sees. */
export function createMarkdownTableFromRichTable(view: RichTableView, data: RichTableData): Table {
  const toRow = (cells: readonly { readonly markdownCell: TableCell }[]): TableRow => ({
    type: "tableRow",
    children: view.columns.map((index) => cells[index]?.markdownCell ?? emptyCell)
  })
  return {
    type: "table",
    align: view.columns.map((index) => data.align[index] ?? null),
    children: [toRow(data.columns), ...view.rows.map(({ cells }) => toRow(cells))]
  }
}

const emptyCell: TableCell & MarkdownNode = { type: "tableCell", children: [] }
