import { useLayoutEffect, type RefObject } from "react"

/**
 * While a table is being written, its columns keep the widths that its first row asks for: new rows then
 * move none of those above. A complete table takes its widths from all rows, however it came.
 */
export function useSteadyColumns(
  tableRef: RefObject<HTMLTableElement | null>,
  rowCount: number,
  isOpen: boolean
): void {
  const isSteady = isOpen && rowCount > 1
  useLayoutEffect(() => {
    const table = tableRef.current
    const headers = Array.from(table?.tHead?.rows[0]?.cells ?? [])
    if (!table || !isSteady) return undefined
    // Several rows can come at once.
    const laterRows = Array.from(table.tBodies[0]?.rows ?? []).slice(1)
    for (const row of laterRows) row.hidden = true
    const widths = headers.map((header) => header.getBoundingClientRect().width)
    for (const row of laterRows) row.hidden = false
    setWidths(table, headers, widths)
    return () => setWidths(table, headers, null)
  }, [isSteady, tableRef])
}

function setWidths(
  table: HTMLTableElement,
  headers: readonly HTMLElement[],
  widths: readonly number[] | null
): void {
  table.style.tableLayout = widths ? "fixed" : ""
  headers.forEach((header, index) => {
    header.style.inlineSize = widths ? `${widths[index]}px` : ""
  })
}
