/*
 * Sets down once what the engine of the data tables can do, and derives the types of tables and
 * columns from that value. `useSivoDataTable` hands the value to the engine, and column
 * definitions are checked against its type, their `meta` included. A filter or sort function used
 * by name, such as "includesString", has to be registered here.
 */
import {
  columnFilteringFeature,
  columnVisibilityFeature,
  createFilteredRowModel,
  createSortedRowModel,
  filterFn_includesString,
  globalFilteringFeature,
  metaHelper,
  rowSortingFeature,
  sortFn_alphanumeric,
  sortFn_datetime,
  tableFeatures,
  type ColumnDef,
  type ReactTable
} from "@tanstack/react-table"
import type { ColumnSizing } from "./columnLayout.ts"

export interface DataTableColumnMeta {
  /** For the column's header cell. */
  readonly thClassName?: string | undefined
  /**
   * Read by `useColumnWidths`. A column without it can be resized, down to 48 pixels.
   */
  readonly sizing?: ColumnSizing | undefined
}

/** What a data table asks of its engine. */
export const dataTableFeatures = tableFeatures({
  columnFilteringFeature,
  columnVisibilityFeature,
  globalFilteringFeature,
  rowSortingFeature,
  filteredRowModel: createFilteredRowModel(),
  sortedRowModel: createSortedRowModel(),
  filterFns: { includesString: filterFn_includesString },
  sortFns: { alphanumeric: sortFn_alphanumeric, datetime: sortFn_datetime },
  columnMeta: metaHelper<DataTableColumnMeta>()
})

export type DataTableFeatures = typeof dataTableFeatures
export type SivoTable<Item extends object> = ReactTable<DataTableFeatures, Item>
// Each column has values of its own type.
export type SivoTableColumn<Item extends object> = ColumnDef<DataTableFeatures, Item, any>
