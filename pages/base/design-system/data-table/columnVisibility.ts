/** What the functions here read of a column's definition. */
export interface ColumnDefinition {
  readonly id?: string | undefined
  readonly accessorKey?: unknown
  readonly enableHiding?: boolean | undefined
}

/** By the id of a column, whether it is shown. */
export type ColumnVisibility = Readonly<Record<string, boolean>>

export function getColumnId({ id, accessorKey }: ColumnDefinition): string {
  // So does the table engine name them.
  return id ?? (typeof accessorKey === "string" ? accessorKey.replaceAll(".", "_") : "")
}

export function canColumnBeHidden({ enableHiding }: ColumnDefinition): boolean {
  return enableHiding !== false
}

const keyOf = (owner: string, tableId: string): string => `${owner}-${tableId}-column-visibility`

export function persistVisibilityState(
  organizationId: string,
  tableId: string,
  columnVisibility: ColumnVisibility,
  columns: readonly ColumnDefinition[]
): void {
  const ids = new Set(columns.map(getColumnId))
  const kept = Object.entries(columnVisibility).filter(([id]) => ids.has(id))
  try {
    localStorage.setItem(keyOf(organizationId, tableId), JSON.stringify(Object.fromEntries(kept)))
  } catch {
    // The columns are as chosen until the page goes.
  }
}

export function loadVisibilityState(
  cacheKey: string,
  tableId: string,
  columns: readonly ColumnDefinition[],
  initialVisibility: ColumnVisibility
): ColumnVisibility {
  try {
    const text = localStorage.getItem(keyOf(cacheKey, tableId))
    const saved: unknown = text ? JSON.parse(text) : null
    return saved === null ? initialVisibility : sanitizeVisibilityState(saved, columns)
  } catch {
    return initialVisibility
  }
}

/** One entry for each column. Those that have come since are shown. */
export function sanitizeVisibilityState(
  savedState: unknown,
  columns: readonly ColumnDefinition[]
): ColumnVisibility {
  const saved = new Map(Object.entries(savedState as object))
  return Object.fromEntries(
    columns.map((column) => {
      const id = getColumnId(column)
      return [id, !canColumnBeHidden(column) || saved.get(id) !== false]
    })
  )
}
