/*
 * Draws one row of the grid: its number in the file, then its cells, one of which may hold the
 * open field. A row whose props are all the same as before is skipped by memo, which helps only if
 * callers pass the same item and columns objects while nothing has changed. The header shares some
 * of the class names at the end.
 */
import { memo, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import type { TableColumn } from "../table/TableData.ts"
import { ROW_HEIGHT_PX } from "./showPlace.ts"
import type { TableItem } from "./useFileTable.ts"

/** A cell shows one line. What is longer, its field shows. */
const LONGEST_CELL = 1000

/** What of a row the keys are on, and where its field is open. */
export interface GridCells {
  readonly columns: readonly TableColumn[]
  /**
   * Null in a row that the keys are not on: then no cell gets activeId.
   */
  readonly activeColumn: number | null
  readonly activeId: string
  readonly editedColumn: number | null
  readonly field: ReactNode
}

export interface GridRowProps extends GridCells {
  /**
   * Its index counts the rows of the file, place those on show. After sorting, the item with index
   * 4 may come first: place 1, aria-rowindex 2, number 5.
   */
  readonly item: TableItem
  /** In the grid, from 1: the header comes before. */
  readonly place: number
  readonly isSelected: boolean
}

export const GridRow = memo(function GridRow({
  item,
  place,
  isSelected,
  columns,
  activeColumn,
  activeId,
  editedColumn,
  field
}: GridRowProps) {
  return (
    <tr
      data-place={place}
      aria-rowindex={place + 1}
      aria-selected={isSelected}
      className="group/row"
      style={{ height: ROW_HEIGHT_PX }}
    >
      <th
        scope="row"
        data-number=""
        className={cn(
          cellClasses,
          "sticky start-0 z-1 cursor-pointer bg-muted text-end font-normal text-subtle",
          isSelected && selectedClasses
        )}
      >
        {item.index + 1}
      </th>
      {columns.map(({ id, alignment }, column) => {
        const isEdited = column === editedColumn
        // Needs a string for each column, even where a row of the file is short: a gap would throw
        // here.
        const text = item.cells[column]!.slice(0, LONGEST_CELL)
        return (
          <td
            key={id}
            id={column === activeColumn ? activeId : undefined}
            data-column={column}
            dir="auto"
            title={isEdited ? undefined : text}
            style={{ textAlign: alignment ?? undefined }}
            className={cn(
              cellClasses,
              isSelected && selectedClasses,
              column === activeColumn && activeClasses,
              isEdited && "relative overflow-visible"
            )}
          >
            {isEdited ? field : text}
          </td>
        )
      })}
    </tr>
  )
})

/**
 * The scroll margins keep a cell that is scrolled into view from ending up under the sticky number
 * column and header.
 */
export const cellClasses =
  "truncate border-e border-b border-default px-2 scroll-ms-16 scroll-mt-7 select-none"
export const activeClasses =
  "outline-2 -outline-offset-2 outline-(--border-strong) group-focus/grid:outline-(--border-focus)"
const selectedClasses = "bg-basic-teal-subtle text-default"
