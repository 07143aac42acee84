/*
 * Draws the controls under a paged list: the page size, the range of rows, and the buttons back
 * and forward. It keeps no state of its own. The caller gives the counts and the handlers, and a
 * handler left out disables its button.
 */
import {
  IconChevronLeftSm,
  IconChevronRightSm,
  SivoButton,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export const LIBRARY_LIST_PAGE_SIZES = [10, 25, 50] as const
export type LibraryListPageSize = (typeof LIBRARY_LIST_PAGE_SIZES)[number]

export interface ListPagingProps {
  /** Rows on the pages before this one. */
  readonly before: number
  readonly rowCount: number
  /** On all pages, where the service tells. */
  readonly total?: number | undefined
  readonly pageSize: LibraryListPageSize
  readonly onPageSize: (pageSize: LibraryListPageSize) => void
  /** Absent at the ends. */
  readonly onPrevious?: (() => void) | undefined
  readonly onNext?: (() => void) | undefined
}

/** Below a list that comes page by page. A short one needs none. */
export function ListPaging({
  before,
  rowCount,
  total,
  pageSize,
  onPageSize,
  onPrevious,
  onNext
}: ListPagingProps) {
  const t = useTranslations("Libraries.paging")
  // Up to 10 rows on a single page look the same at any size. From 11 on the controls stay even
  // without other pages, so that somebody who chose 50 can return to 10.
  if (!onPrevious && !onNext && before + rowCount <= LIBRARY_LIST_PAGE_SIZES[0]) return null
  // Counted from 1: 10 rows before and 4 here give 11 to 14. An empty first page gives 0 to 0 and
  // not 1 to 0.
  const range = { from: rowCount > 0 ? before + 1 : before, to: before + rowCount }
  const button = { variant: "ghost", mode: "icon-only" } as const
  return (
    <nav
      aria-label={t("label")}
      className="mt-3 flex flex-wrap items-center justify-end gap-2 text-ui-sm text-muted"
    >
      <SivoSelect
        value={String(pageSize)}
        onValueChange={(value) => {
          // The select hands back a string. Looking it up among the sizes gives a properly typed
          // number, and a value that is not among them changes nothing.
          const chosen = LIBRARY_LIST_PAGE_SIZES.find((size) => String(size) === value)
          if (chosen) onPageSize(chosen)
        }}
      >
        <SivoSelectTrigger aria-label={t("page_size")} className="me-auto w-16" />
        <SivoSelectContent>
          {LIBRARY_LIST_PAGE_SIZES.map((size) => (
            <SivoSelectItem key={size} value={String(size)}>
              {size}
            </SivoSelectItem>
          ))}
        </SivoSelectContent>
      </SivoSelect>
      <span className="tabular-nums">
        {total === undefined ? t("range", range) : t("range_of", { ...range, total })}
      </span>
      <SivoButton
        {...button}
        icon={IconChevronLeftSm}
        aria-label={t("previous")}
        isDisabled={!onPrevious}
        onClick={onPrevious}
      />
      <SivoButton
        {...button}
        icon={IconChevronRightSm}
        aria-label={t("next")}
        isDisabled={!onNext}
        onClick={onNext}
      />
    </nav>
  )
}
