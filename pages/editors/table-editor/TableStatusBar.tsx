/*
 * Shows the row counts of the table and offers deleting, adding and copying. The counts are taken
 * anew in each render from the loaded file, the filtered row model and the selection. Deleting and
 * adding go through the editor and then call onRowsChanged, while both copy actions build their
 * content from the grid at the click and share one function that reports the outcome as a toast.
 */
import {
  IconCopy,
  IconPlus,
  IconTrash,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuTrigger,
  SivoTypographySpan,
  toast
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { getFileTableRichContent } from "./copying/getFileTableRichContent.ts"
import {
  getTableDataAsCsv,
  getTableDataAsHtml,
  getTableDataAsMarkdown
} from "./copying/tableTexts.ts"
import {
  writeClipboardItemsWithBrowserApi,
  type ClipboardItems
} from "./copying/writeClipboardItemsWithBrowserApi.ts"
import type { TableEditor } from "./editing/useTableEditor.ts"

export interface TableStatusBarProps {
  readonly editor: TableEditor
  /** The keys go on in the grid, also the one that takes the change back. */
  readonly onRowsChanged: () => void
}

/** Below a table: how much of it is shown, and what can be done with its rows. */
export function TableStatusBar({ editor, onRowsChanged }: TableStatusBarProps) {
  const t = useTranslations("TableEditor")
  const { file, table, selection } = editor
  const count = file.data.rows.length
  const shown = table.getRowModel().rows.length
  const shownRows = shown === count ? t("rows", { count }) : t("rows_shown", { shown, count })
  // Counts the keys and ignores their values, so a row that is deselected has to lose its key; an
  // entry set to false would still be counted.
  const selected = Object.keys(selection.selected).length
  // With 1000 rows loaded from a truncated file and no filter the row note is left out, as 1000 is
  // not the real total. A filter that leaves 12 of them brings it back, since shown and count then
  // differ.
  const notes = [
    // How many there are, nobody has counted where only the first ones are shown.
    ...(file.limits.rowsTruncated && shown === count ? [] : [shownRows]),
    ...(selected > 0 ? [t("selected", { count: selected })] : [])
  ]
  // Catches each failure itself, so the menu actions can drop the promise without an unhandled
  // rejection.
  const copy = async (items: ClipboardItems) => {
    try {
      await writeClipboardItemsWithBrowserApi(items)
      toast.success(t("copied"))
    } catch {
      toast.error(t("copy_failed"))
    }
  }
  // The content is built synchronously, so the write starts within the click. Browsers may refuse
  // the clipboard once the user's action has passed.
  const copyTable = () => {
    const content = getFileTableRichContent(table)
    void copy({
      "text/plain": getTableDataAsMarkdown(content),
      "text/html": getTableDataAsHtml(content)
    })
  }
  // Offers plain text alone: with HTML beside it, many programs would paste a table instead of the
  // CSV.
  const copyCsv = () => {
    const content = getFileTableRichContent(table)
    void copy({ "text/plain": getTableDataAsCsv(content, { sanitizeData: false }) })
  }
  return (
    <div className="flex shrink-0 flex-wrap items-center justify-end border-t border-default py-1 ps-3 pe-1">
      <SivoTypographySpan
        size="xs"
        variant="muted"
        role="status"
        className="flex-1 whitespace-nowrap tabular-nums"
      >
        <bdi>{notes.join(" · ")}</bdi>
      </SivoTypographySpan>
      {selected > 0 && (
        <SivoButton
          variant="ghost"
          size="xs"
          icon={IconTrash}
          onClick={() => {
            editor.removeSelectedRows()
            onRowsChanged()
          }}
        >
          {t("delete_rows", { count: selected })}
        </SivoButton>
      )}
      {!file.limits.rowsTruncated && (
        <SivoButton
          variant="ghost"
          size="xs"
          icon={IconPlus}
          onClick={() => {
            // Reached only where the rows are not truncated, so the last loaded row is also the
            // last one of the file.
            editor.addRow()
            onRowsChanged()
          }}
        >
          {t("add_row")}
        </SivoButton>
      )}
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton variant="ghost" size="xs" icon={IconCopy}>
            {t("copy")}
          </SivoButton>
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          <SivoDropdownMenuItem onClick={copyTable}>{t("copy_table")}</SivoDropdownMenuItem>
          <SivoDropdownMenuItem onClick={copyCsv}>{t("copy_csv")}</SivoDropdownMenuItem>
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </div>
  )
}
