import { functionalUpdate, useTable, type SortingState, type Updater } from "@tanstack/react-table"
import { useSivoResetState } from "../kit/useSivoResetState.ts"
import {
  loadVisibilityState,
  persistVisibilityState,
  type ColumnVisibility
} from "./columnVisibility.ts"
import { dataTableFeatures, type SivoTable, type SivoTableColumn } from "./dataTableFeatures.ts"

export interface SivoDataTableOptions<Item extends object> {
  /** With the organization, the name under which the choice of columns is kept. */
  readonly tableId: string
  readonly organizationId: string
  /** Keep the list itself, as that of the items: a new one is read anew. */
  readonly columns: readonly SivoTableColumn<Item>[]
  readonly items: readonly Item[]
  readonly getItemId: (item: Item) => string
  readonly initialVisibility?: ColumnVisibility | undefined
  /** Where somebody else sorts the items, such as the service. Keep the value itself. */
  readonly sorting?:
    | { readonly value: SortingState; readonly onChange: (sorting: SortingState) => void }
    | undefined
}

const allShown: ColumnVisibility = {}

/** The engine of a `SivoDataTable`: sorts, filters and hides columns, which it remembers. */
export function useSivoDataTable<Item extends object>({
  tableId,
  organizationId,
  columns,
  items,
  getItemId,
  initialVisibility = allShown,
  sorting
}: SivoDataTableOptions<Item>): SivoTable<Item> {
  const [columnVisibility, setColumnVisibility] = useSivoResetState(
    () => loadVisibilityState(organizationId, tableId, columns, initialVisibility),
    [organizationId, tableId]
  )
  return useTable({
    features: dataTableFeatures,
    columns,
    data: items,
    getRowId: getItemId,
    globalFilterFn: "includesString",
    state: { columnVisibility, ...(sorting && { sorting: sorting.value }) },
    ...(sorting && {
      manualSorting: true,
      // There is always some order.
      enableSortingRemoval: false,
      onSortingChange: (updater: Updater<SortingState>) =>
        sorting.onChange(functionalUpdate(updater, sorting.value))
    }),
    onColumnVisibilityChange: (updater: Updater<ColumnVisibility>) => {
      const next = functionalUpdate(updater, columnVisibility)
      setColumnVisibility(next)
      persistVisibilityState(organizationId, tableId, next, columns)
    }
  })
}
