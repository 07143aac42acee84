import { useRef, type ReactNode } from "react"
import { cn } from "../kit/cn.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { SivoTableBody } from "../table/SivoTable.tsx"
import type { SivoTable } from "./dataTableFeatures.ts"
import { getScrollParent } from "./getScrollParent.ts"
import { SivoDataTableHeader, type DataTableVariant } from "./SivoDataTableHeader.tsx"
import {
  DataTableSentinel,
  SivoDataTableRows,
  type SivoDataTableRowOptions
} from "./SivoDataTableRows.tsx"
import { useColumnWidths } from "./useColumnWidths.ts"
import { useEmulatedSticky } from "./useEmulatedSticky.ts"

/** So that the next page is there before the end of the last one. */
const READ_AHEAD = "600px 0px"

export interface SivoDataTableProps<Item extends object> extends SivoDataTableRowOptions<Item> {
  /** From `useSivoDataTable`. */
  readonly table: SivoTable<Item>
  /** Says what the table lists. */
  readonly label: string
  readonly variant?: DataTableVariant | undefined
  readonly enableColumnResizing?: boolean | undefined
  readonly hasNextPage?: boolean | undefined
  readonly isFetchingNextPage?: boolean | undefined
  /** Called when the end comes near. */
  readonly onNextPage?: (() => void) | undefined
  readonly loadingRow?: ReactNode
  readonly loadingRowCount?: number | undefined
  readonly completeRow?: ReactNode
  readonly headerClassName?: string | undefined
  readonly className?: string | undefined
}

/** A list of things with what there is to know of each. Its header stays in sight. */
export function SivoDataTable<Item extends object>({
  table,
  label,
  variant = "default",
  enableColumnResizing = false,
  hasNextPage = false,
  isFetchingNextPage = false,
  onNextPage,
  loadingRow,
  loadingRowCount,
  completeRow,
  headerClassName,
  className,
  ...rowOptions
}: SivoDataTableProps<Item>) {
  const { useNewStyling } = rowOptions
  const wrapper = useRef<HTMLDivElement>(null)
  const header = useRef<HTMLTableSectionElement>(null)
  const [{ tableStyle, columnWidths }, resizeColumn] = useColumnWidths(table, header)
  const isTooWide = useEmulatedSticky(wrapper, header)

  const askForNextPage = useSivoStableCallback(() => {
    if (hasNextPage && !isFetchingNextPage) onNextPage?.()
  })
  const watchSentinel = useSivoStableCallback((row: HTMLTableRowElement) => {
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (entry?.isIntersecting) askForNextPage()
      },
      // The wrapper scrolls sideways only: in it, every row is always in view.
      { root: getScrollParent(row.closest("table")!.parentElement!), rootMargin: READ_AHEAD }
    )
    observer.observe(row)
    return () => observer.disconnect()
  })

  return (
    <div ref={wrapper} className={cn(isTooWide && "overflow-x-auto", className)}>
      <table
        aria-label={label}
        aria-busy={isFetchingNextPage}
        style={tableStyle}
        className="w-full table-fixed text-ui-sm"
      >
        <colgroup>
          {columnWidths.map((width, index) => (
            // oxlint-disable-next-line react/no-array-index-key -- a width is its place
            <col key={index} style={{ width }} />
          ))}
        </colgroup>
        <SivoDataTableHeader
          table={table}
          theadRef={header}
          variant={variant}
          className={headerClassName}
          enableColumnResizing={enableColumnResizing}
          onResizeColumn={resizeColumn}
          useNewStyling={useNewStyling}
          emulatedSticky={isTooWide}
        />
        <SivoTableBody>
          <SivoDataTableRows table={table} {...rowOptions} />
          <DataTableSentinel
            // With new items the end may still be in view, which has to be told once more. After a
            // failure nothing is asked for until the end comes back.
            key={table.options.data.length}
            table={table}
            isFetchingNextPage={isFetchingNextPage}
            hasNextPage={hasNextPage}
            sentinelRef={watchSentinel}
            loadingRow={loadingRow}
            loadingRowCount={loadingRowCount}
            completeRow={completeRow}
            useNewStyling={useNewStyling}
          />
        </SivoTableBody>
      </table>
    </div>
  )
}
