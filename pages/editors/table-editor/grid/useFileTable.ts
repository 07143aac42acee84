/*
 * Builds the table model that decides which rows are shown and in what order. Rows are wrapped
 * with their index in the file before the library sorts or filters them, so a shown row can be
 * traced back to the data. Within a column, one number reader serves both the comparison and the
 * filter, so the two agree on what counts as a number.
 */
import {
  columnFilteringFeature,
  columnVisibilityFeature,
  createFilteredRowModel,
  createSortedRowModel,
  rowSortingFeature,
  tableFeatures,
  useTable,
  type ColumnDef,
  type ReactTable
} from "@tanstack/react-table"
import { useMemo } from "react"
import { createCellReader } from "#engines/numbers/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { createCellComparison } from "../filters/createCellComparison.ts"
import { matchesFilter, type CellFilter } from "../filters/matchesFilter.ts"
import type { TableData } from "../table/TableData.ts"

const features = tableFeatures({
  columnFilteringFeature,
  columnVisibilityFeature,
  rowSortingFeature,
  filteredRowModel: createFilteredRowModel(),
  sortedRowModel: createSortedRowModel()
})

export interface TableItem {
  /** In the file, from 0. */
  readonly index: number
  readonly cells: readonly string[]
}

export type FileTable = ReactTable<typeof features, TableItem>
type FileColumn = ColumnDef<typeof features, TableItem>

/** What keeps the order and the filters of a table. */
export function useFileTable(data: TableData): FileTable {
  const locale = useLocale()
  const columns = useMemo(() => createColumns(data, locale), [data, locale])
  const items = useMemo(() => data.rows.map((cells, index) => ({ index, cells })), [data])
  // The id is the index in the file, so it stays with a row however the table is sorted; the
  // chosen rows are looked up by it.
  return useTable({ features, columns, data: items, getRowId: ({ index }) => String(index) })
}

function createColumns({ columns, rows }: TableData, locale: string): FileColumn[] {
  return columns.map(({ id, name }, place) => {
    // A row shorter than the header gives an empty text here instead of undefined.
    const readNumber = createCellReader(() => rows.map((cells) => cells[place] ?? ""), locale)
    const compare = createCellComparison(readNumber)
    return {
      id,
      header: name,
      // Empty cells come last, whichever way the others are sorted.
      accessorFn: ({ cells }) => cells[place] || undefined,
      sortUndefined: "last",
      sortFn: (first, second) => compare(first.getValue<string>(id), second.getValue<string>(id)),
      filterFn: (row, _column, filter: CellFilter) =>
        matchesFilter(row.getValue<string | undefined>(id) ?? "", filter, readNumber)
    }
  })
}
