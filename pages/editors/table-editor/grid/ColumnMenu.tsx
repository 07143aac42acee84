/*
 * Opens a menu at a point of the window with the commands for one column: sorting, filtering,
 * renaming, inserting and deleting. A click on an item only stores its command, which runs when
 * the closing menu gives up the focus. Sorting and filters go straight to the table's column,
 * while changes to the file go through the editor. The menu is always open while rendered, so its
 * owner has to stop rendering it after onClose.
 */
import { useRef } from "react"
import {
  IconArrowDown,
  IconArrowUp,
  IconBarsFilter,
  IconPencil,
  IconPlus,
  IconTrash,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TableEditor } from "../editing/useTableEditor.ts"
import { TextFilterOperator } from "../filters/FilterOperator.ts"

/** Where it opens, in the window. */
export interface OpenColumnMenu {
  /**
   * Index among the table's leaf columns, from 0. It has to exist, as the column is read without a
   * check.
   */
  readonly column: number
  readonly x: number
  readonly y: number
}

export interface ColumnMenuProps {
  readonly editor: TableEditor
  readonly menu: OpenColumnMenu
  readonly name: string
  readonly onClose: () => void
  /** The menu has gone, and the focus with it. */
  readonly onClosed: () => void
}

/** What can be done with a column. */
export function ColumnMenu({ editor, menu, name, onClose, onClosed }: ColumnMenuProps) {
  const t = useTranslations("TableEditor")
  const { column: index, x, y } = menu
  const columns = editor.table.getAllLeafColumns()
  const column = columns[index]!
  // False without sorting, which leaves out the item that clears it.
  const sorted = column.getIsSorted()
  // An open menu lets nothing else have the focus, so what was chosen waits until it has gone.
  const chosen = useRef<() => void>(null)
  const choose = (command: () => void) => () => {
    chosen.current = command
  }
  return (
    <SivoDropdownMenu open onOpenChange={onClose}>
      <SivoDropdownMenuTrigger asChild>
        <span aria-hidden className="fixed size-0" style={{ left: x, top: y }} />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        aria-label={name}
        onCloseAutoFocus={(event) => {
          // Without this the focus would go back to the trigger, an empty span. onClosed comes
          // before the command, so that a command which moves the focus has the last word:
          // renaming opens a field that focuses itself. After a close without a choice, chosen is
          // still null and nothing runs.
          event.preventDefault()
          onClosed()
          chosen.current?.()
        }}
      >
        <SivoDropdownMenuItem
          icon={IconArrowUp}
          onClick={choose(() => column.toggleSorting(false))}
        >
          {t("sort_asc")}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuItem
          icon={IconArrowDown}
          onClick={choose(() => column.toggleSorting(true))}
        >
          {t("sort_desc")}
        </SivoDropdownMenuItem>
        {sorted && (
          <SivoDropdownMenuItem onClick={choose(() => column.clearSorting())}>
            {t("sort_none")}
          </SivoDropdownMenuItem>
        )}
        <SivoDropdownMenuItem
          icon={IconBarsFilter}
          onClick={choose(() =>
            column.setFilterValue({ operator: TextFilterOperator.CONTAINS, value: "" })
          )}
        >
          {t("filter")}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuSeparator />
        <SivoDropdownMenuItem
          icon={IconPencil}
          onClick={choose(() => editor.edit({ row: 0, column: index }))}
        >
          {t("rename")}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuItem
          icon={IconPlus}
          onClick={choose(() => editor.insertColumn(index + 1))}
        >
          {t("insert_column")}
        </SivoDropdownMenuItem>
        {columns.length > 1 && (
          <SivoDropdownMenuItem
            icon={IconTrash}
            isDestructive
            onClick={choose(() => editor.removeColumn(index))}
          >
            {t("delete_column")}
          </SivoDropdownMenuItem>
        )}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
