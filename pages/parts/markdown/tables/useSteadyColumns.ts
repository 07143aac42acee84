import { useLayoutEffect, useRef, type RefObject } from "react"

/**
 * While a table is being written, its columns keep the widths that they had after the first row: new rows
 * then move none of those above. A table that came whole takes its widths from all rows.
 */
export function useSteadyColumns(
  tableRef: RefObject<HTMLTableElement | null>,
  rowCount: number,
  isOpen: boolean
): void {
  const widths = useRef<readonly number[]>([])
  useLayoutEffect(() => {
    const table = tableRef.current
    if (!table || !isOpen || rowCount > 2) return
    const cells = Array.from(table.tHead?.rows[0]?.cells ?? [])
    if (rowCount === 1) widths.current = cells.map((cell) => cell.getBoundingClientRect().width)
    const isSteady = rowCount === 2 && widths.current.length > 0
    table.style.tableLayout = isSteady ? "fixed" : ""
    cells.forEach((cell, index) => {
      cell.style.inlineSize = isSteady ? `${widths.current[index]}px` : ""
    })
  })
}
