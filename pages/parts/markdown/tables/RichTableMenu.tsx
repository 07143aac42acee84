/*
 * Offers copying, downloading, sorting and the choice of columns for one table. It holds no order
 * of its own: the current sorting and hidden columns come in as props, and a choice goes back
 * through `onSort` or `onHide`, after which the table hands down a new view. Copies and downloads
 * are made from that view, while the lists of columns come from the full data.
 */
import {
  IconCheck,
  IconCopy,
  IconDots,
  IconDownload,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger,
  SivoDropdownMenuTrigger,
  toast,
  useCopied
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { NON_COPYABLE } from "../copying/nonCopyable.ts"
import { copyMarkdownTableToClipboard, useDownloadRichTable } from "./copyMarkdownTable.ts"
import type { RichTableData } from "./richTableData.ts"
import {
  createMarkdownTableFromRichTable,
  type RichTableView,
  type TableSorting
} from "./richTableView.ts"

export interface RichTableMenuProps {
  readonly data: RichTableData
  readonly view: RichTableView
  readonly title: string | undefined
  readonly sorting: TableSorting | null
  /**
   * Null asks for the order of the text.
   */
  readonly onSort: (sorting: TableSorting | null) => void
  /**
   * Numbers of columns in `data`, the same ones that `sorting` uses.
   */
  readonly hiddenColumns: ReadonlySet<number>
  /**
   * Takes the whole new set, not just the column that changed.
   */
  readonly onHide: (hiddenColumns: ReadonlySet<number>) => void
}

export function RichTableMenu(props: RichTableMenuProps) {
  const t = useTranslations("Markdown.table")
  // Kept here and not in the items: they are gone once the menu closes, while the check mark has
  // to show on the button that stays.
  const [isCopied, setCopied] = useCopied()
  return (
    <div className="markdown-table-menu select-none" {...NON_COPYABLE}>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton
            variant="ghost"
            size="xs"
            mode="icon-only"
            icon={isCopied ? IconCheck : IconDots}
            aria-label={t("actions")}
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          <MenuItems {...props} onCopied={setCopied} />
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </div>
  )
}

/** Only drawn while the menu is open: that is when the table is written down. */
function MenuItems({
  data,
  view,
  title,
  onCopied,
  ...orderProps
}: RichTableMenuProps & { readonly onCopied: (isCopied: boolean) => void }) {
  const t = useTranslations("Markdown")
  // Made once for each drawing of the items and shared by both copy formats and the download, so
  // they agree with each other.
  const markdownTable = createMarkdownTableFromRichTable(view, data)
  const { handleDownloadTable } = useDownloadRichTable({ markdownTable, title })
  // Success and failure are both handled here, so no rejection is left over: one shows the check
  // mark, the other a message.
  const copy = (format: "csv" | "markdown") => {
    copyMarkdownTableToClipboard(markdownTable, format).then(
      () => onCopied(true),
      () => toast.error(t("copy_error"))
    )
  }
  return (
    <>
      <SivoDropdownMenuItem icon={IconCopy} onSelect={() => copy("csv")}>
        {t("table.copy_csv")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuItem icon={IconCopy} onSelect={() => copy("markdown")}>
        {t("table.copy_markdown")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuItem icon={IconDownload} onSelect={handleDownloadTable}>
        {t("table.download")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuSeparator />
      <OrderItems data={data} {...orderProps} />
    </>
  )
}

/** An order is chosen in two steps. */
const stayOpen = (event: Event) => event.preventDefault()

/**
 * Lists the columns from the data and not from the view: a hidden one must stay in the list to be
 * brought back, and can still be sorted by.
 */
function OrderItems({
  data,
  sorting,
  onSort,
  hiddenColumns,
  onHide
}: Omit<RichTableMenuProps, "view" | "title">) {
  const t = useTranslations("Markdown.table")
  // The direction outlives a change of column: sorted descending by column 0, choosing column 2
  // gives `{ columnIndex: 2, isDescending: true }`. Going back to the original order forgets it,
  // and the next column starts ascending.
  const isDescending = sorting?.isDescending ?? false
  // The last shown column cannot be switched off: of three columns with two hidden, the remaining
  // one is disabled, while the hidden two can still be turned on.
  const isOneShown = hiddenColumns.size === data.columns.length - 1
  const toggle = (index: number, isShown: boolean) => {
    // A copy, because React compares the state by identity: a change within the same set would not
    // draw the table again, and would also reach the shared empty set it starts with.
    const hidden = new Set(hiddenColumns)
    if (isShown) hidden.delete(index)
    else hidden.add(index)
    onHide(hidden)
  }
  // The radio group works with strings, and the empty one means the original order. Column 0
  // arrives as "0", which is not empty and so counts as a column; testing the number instead would
  // lose it.
  return (
    <>
      <SivoDropdownMenuSub>
        <SivoDropdownMenuSubTrigger>{t("sort")}</SivoDropdownMenuSubTrigger>
        <SivoDropdownMenuSubContent>
          <SivoDropdownMenuRadioGroup
            value={String(sorting?.columnIndex ?? "")}
            onValueChange={(column) =>
              onSort(column ? { columnIndex: Number(column), isDescending } : null)
            }
          >
            <SivoDropdownMenuRadioItem value="" onSelect={stayOpen}>
              {t("original_order")}
            </SivoDropdownMenuRadioItem>
            {data.columns.map(({ index, value }) => (
              <SivoDropdownMenuRadioItem key={index} value={String(index)} onSelect={stayOpen}>
                {value}
              </SivoDropdownMenuRadioItem>
            ))}
          </SivoDropdownMenuRadioGroup>
          <SivoDropdownMenuSeparator />
          <SivoDropdownMenuCheckboxItem
            checked={isDescending}
            disabled={!sorting}
            onSelect={stayOpen}
            onCheckedChange={(isDescending) => sorting && onSort({ ...sorting, isDescending })}
          >
            {t("descending")}
          </SivoDropdownMenuCheckboxItem>
        </SivoDropdownMenuSubContent>
      </SivoDropdownMenuSub>
      <SivoDropdownMenuSub>
        <SivoDropdownMenuSubTrigger>{t("columns")}</SivoDropdownMenuSubTrigger>
        <SivoDropdownMenuSubContent>
          {data.columns.map(({ index, value }) => (
            <SivoDropdownMenuCheckboxItem
              key={index}
              checked={!hiddenColumns.has(index)}
              disabled={isOneShown && !hiddenColumns.has(index)}
              onCheckedChange={(isShown) => toggle(index, isShown)}
            >
              {value}
            </SivoDropdownMenuCheckboxItem>
          ))}
        </SivoDropdownMenuSubContent>
      </SivoDropdownMenuSub>
    </>
  )
}
