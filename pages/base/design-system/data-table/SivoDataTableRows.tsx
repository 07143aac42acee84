/*
 * Draws the body of a data table: the rows of the current row model, each with an optional detail
 * row beneath, and the end of the list. The end is either a set of loading rows or a closing row,
 * depending on whether more is to come. The ref for the end travels from `DataTableSentinel`
 * through the loading rows to the first of them, so that its holder can watch that element.
 * Nothing here asks for a page by itself.
 */
import { FlexRender, type Cell, type Row } from "@tanstack/react-table"
import { Fragment, type ComponentProps, type ReactNode, type Ref } from "react"
import { cn } from "../kit/cn.ts"
import { SivoSkeleton } from "../loading/SivoSkeleton.tsx"
import { SivoTableCell, SivoTableRow } from "../table/SivoTable.tsx"
import type { DataTableFeatures, SivoTable } from "./dataTableFeatures.ts"

/** Props of a row's element, `data-` attributes included. */
export type DataTableRowProps = ComponentProps<"tr"> & Readonly<Record<`data-${string}`, unknown>>

export interface SivoDataTableRowOptions<Item extends object> {
  /**
   * Has no effect without `renderExpandedRow`, as both are needed for a detail row.
   */
  readonly isRowExpanded?: ((item: Item) => boolean) | undefined
  /** Nothing where a row has no more to show. */
  readonly renderExpandedRow?: ((item: Item) => ReactNode) | undefined
  /**
   * These go to the main row only. The detail row has class names of its own.
   */
  readonly rowProps?: ((item: Item) => DataTableRowProps) | undefined
  readonly cellClassName?: string | undefined
  /** What is shown is being read anew. */
  readonly isRefetching?: boolean | undefined
  readonly expandedRowClassName?: string | undefined
  readonly expandedRowCellClassName?: string | undefined
  readonly useNewStyling?: boolean | undefined
}

export interface SivoDataTableRowsProps<Item extends object> extends SivoDataTableRowOptions<Item> {
  readonly table: SivoTable<Item>
}

export function SivoDataTableRows<Item extends object>({
  table,
  isRowExpanded,
  renderExpandedRow,
  rowProps,
  cellClassName,
  isRefetching = false,
  expandedRowClassName,
  expandedRowCellClassName,
  useNewStyling = false
}: SivoDataTableRowsProps<Item>) {
  return table.getRowModel().rows.map((row) => {
    const item = row.original
    // Only null and undefined leave the detail row out. Any other result, an empty string
    // included, gets a row.
    const expanded = isRowExpanded?.(item) ? renderExpandedRow?.(item) : null
    // Read here: the row stays the same object when a column is hidden.
    const cells = row.getVisibleCells()
    // The key stands on the fragment because an item may take two rows. The detail cell spans as
    // many columns as are visible: with one of five hidden, `colSpan` is 4.
    return (
      <Fragment key={row.id}>
        <SivoDataTableRow
          {...rowProps?.(item)}
          row={row}
          cells={cells}
          useNewStyling={useNewStyling}
          cellClassName={cn(cellClassName, isRefetching && "animate-pulse")}
        />
        {expanded !== null && expanded !== undefined && (
          <SivoTableRow className={cn("border-b-transparent", expandedRowClassName)}>
            <SivoTableCell
              colSpan={cells.length}
              className={cn(useNewStyling ? "px-3.5" : "px-6 pb-3", expandedRowCellClassName)}
            >
              {expanded}
            </SivoTableCell>
          </SivoTableRow>
        )}
      </Fragment>
    )
  })
}

interface SivoDataTableRowProps<Item extends object> extends ComponentProps<"tr"> {
  readonly row: Row<DataTableFeatures, Item>
  readonly cells: readonly Cell<DataTableFeatures, Item>[]
  readonly useNewStyling: boolean
  readonly cellClassName: string
}

function SivoDataTableRow<Item extends object>({
  row,
  cells,
  useNewStyling,
  cellClassName,
  ...elementProps
}: SivoDataTableRowProps<Item>) {
  // `elementProps` come last, so a caller's `rowProps` can replace `data-row-id`.
  return (
    <SivoTableRow data-row-id={row.id} {...elementProps}>
      {cells.map((cell) => (
        <SivoTableCell key={cell.id} className={cn(useNewStyling && "px-3.5", cellClassName)}>
          <FlexRender cell={cell} />
        </SivoTableCell>
      ))}
    </SivoTableRow>
  )
}

export interface SivoDataTableLoadingRowsProps<Item extends object> {
  readonly table: SivoTable<Item>
  readonly rowCount: number
  /** The cells of a row that loads, where bars are not enough. */
  readonly loadingRow?: ReactNode
  readonly useNewStyling?: boolean | undefined
  readonly firstRowRef?: Ref<HTMLTableRowElement> | undefined
}

export function SivoDataTableLoadingRows<Item extends object>({
  table,
  rowCount,
  loadingRow,
  useNewStyling = false,
  firstRowRef
}: SivoDataTableLoadingRowsProps<Item>) {
  // One bar for each visible column, so that the loading rows line up with the real ones. They are
  // used only without a `loadingRow`, which has to bring its own cells.
  const cells = table.getVisibleLeafColumns().map(({ id }) => (
    <SivoTableCell key={id} className={cn(useNewStyling && "px-3.5")}>
      <SivoSkeleton className="my-0.75 h-3 w-3/5" />
    </SivoTableCell>
  ))
  // Only the first row gets the ref. With a `rowCount` of 0 there is no row, and so nothing for
  // the ref to hold on to.
  return Array.from({ length: rowCount }, (_, index) => (
    // A list of bars says nothing to those who listen; the table itself is busy.
    <SivoTableRow key={index} ref={index === 0 ? firstRowRef : undefined} aria-hidden>
      {loadingRow ?? cells}
    </SivoTableRow>
  ))
}

export interface DataTableSentinelProps<Item extends object> {
  readonly table: SivoTable<Item>
  readonly isFetchingNextPage: boolean
  readonly hasNextPage: boolean
  /** Gets the first row that loads: when it comes into view, it is time for the next page. */
  readonly sentinelRef?: Ref<HTMLTableRowElement> | undefined
  readonly loadingRow?: ReactNode
  /**
   * One row if left out.
   */
  readonly loadingRowCount?: number | undefined
  /** Stands at the end of a list that is complete. */
  readonly completeRow?: ReactNode
  readonly useNewStyling?: boolean | undefined
}

export function DataTableSentinel<Item extends object>({
  table,
  isFetchingNextPage,
  hasNextPage,
  sentinelRef,
  loadingRow,
  loadingRowCount = 1,
  completeRow = null,
  useNewStyling
}: DataTableSentinelProps<Item>) {
  // Fetching comes first, so the loading rows stay while a page is under way even if `hasNextPage`
  // is already false. Pending and fetching draw the same rows, which leaves the watched row in
  // place when a fetch begins.
  const state = isFetchingNextPage ? "fetching" : hasNextPage ? "pending" : "complete"
  // No loading row is drawn any more, so `sentinelRef` has no element from here on. Without a
  // `completeRow` the list simply ends.
  if (state === "complete") return completeRow
  return (
    <SivoDataTableLoadingRows
      table={table}
      rowCount={loadingRowCount}
      loadingRow={loadingRow}
      useNewStyling={useNewStyling}
      firstRowRef={sentinelRef}
    />
  )
}
