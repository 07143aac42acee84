/*
 * Draws the sticky first row of the grid: a corner above the row numbers, then a cell for each
 * column with its name, sort arrow, filter sign and menu button. No handlers are attached here.
 * The elements carry data-place, data-column and data-menu instead, by which a listener further up
 * can tell what was clicked. The open field, if it belongs to the header, takes the place of a
 * cell's whole content.
 */
import {
  cn,
  IconArrowDown,
  IconArrowUp,
  IconBarsFilter,
  IconChevronDownSm,
  SivoTableHeader
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { activeClasses, cellClasses, type GridCells } from "./GridRow.tsx"
import { ROW_HEIGHT_PX } from "./showPlace.ts"
import type { FileTable } from "./useFileTable.ts"

export interface GridHeaderProps extends GridCells {
  readonly table: FileTable
  /**
   * Shown for the columns, in the same order. Where a column's own name is empty, the text from
   * here appears in a subtler colour.
   */
  readonly names: readonly string[]
}

/** The names of the columns. A click sorts, and the sign behind a name opens its menu. */
export function GridHeader({
  table,
  names,
  columns,
  activeColumn,
  activeId,
  editedColumn,
  field
}: GridHeaderProps) {
  const t = useTranslations("TableEditor")
  // The table says asc, desc or false, and false becomes "none" below.
  const sortings = { asc: "ascending", desc: "descending" } as const
  return (
    <SivoTableHeader className="sticky top-0 z-sticky">
      <tr data-place={0} aria-rowindex={1} style={{ height: ROW_HEIGHT_PX }}>
        <th scope="col" className={cn(cellClasses, "sticky start-0 z-1 bg-muted")}>
          <span className="sr-only">{t("number_column")}</span>
        </th>
        {table.getAllLeafColumns().map((column, index) => {
          const sorted = column.getIsSorted()
          // Chosen even for an unsorted column, but drawn only when sorted is set.
          const Arrow = sorted === "desc" ? IconArrowDown : IconArrowUp
          // With null no index matches and no field is shown. An edited cell lets its content
          // overflow, as the field lies over it and may grow larger than the cell.
          const isEdited = index === editedColumn
          return (
            <th
              key={column.id}
              scope="col"
              id={index === activeColumn ? activeId : undefined}
              data-column={index}
              aria-sort={sorted ? sortings[sorted] : "none"}
              title={isEdited ? undefined : names[index]}
              className={cn(
                cellClasses,
                "cursor-pointer bg-muted pe-0 text-start font-medium hover:bg-state-hover",
                index === activeColumn && activeClasses,
                isEdited && "relative overflow-visible"
              )}
            >
              {isEdited ? (
                field
              ) : (
                <span className="flex items-center gap-1">
                  <bdi className={cn("min-w-0 truncate", !columns[index]!.name && "text-subtle")}>
                    {names[index]}
                  </bdi>
                  {sorted && <Arrow size={12} className="shrink-0" aria-hidden />}
                  {column.getIsFiltered() && (
                    <IconBarsFilter size={12} className="shrink-0" aria-hidden />
                  )}
                  <button
                    type="button"
                    tabIndex={-1}
                    data-menu=""
                    aria-label={t("menu", { name: names[index]! })}
                    className="ms-auto flex h-6 w-5 shrink-0 items-center justify-center rounded-control text-subtle hover:bg-state-hover hover:text-default"
                  >
                    <IconChevronDownSm size={14} aria-hidden />
                  </button>
                </span>
              )}
            </th>
          )
        })}
      </tr>
    </SivoTableHeader>
  )
}
