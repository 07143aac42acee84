/*
 * Lists the pages a crawler has handled, with their state and a paged table. The page number and
 * size held here form the query, whose answer feeds the table, the empty card and the paging
 * controls. While the crawler runs, the query repeats on an interval, so new entries appear
 * without any action. The crawler itself comes from the caller, and polling goes on until it is
 * passed in as no longer running.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useMemo, useState } from "react"
import type { CrawlEntry, LibraryCrawler } from "#shared/service/libraryCrawler.ts"
import {
  flexible,
  IconTriangleWarning,
  LoadFailure,
  SivoBadge,
  SivoDataTable,
  SivoEmptyStateCard,
  SivoLoader,
  type SivoTableColumn,
  useSivoDataTable
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { documentLibraryHref } from "../../../parts/knowledge/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ListPaging, type LibraryListPageSize } from "../list/ListPaging.tsx"
import { getCrawlEntryLabel, STATE_BADGE_VARIANT } from "./crawlEntryStates.ts"

const runningIntervalMs = 1000
/**
 * One shared array, so the table gets the same reference on each render while there is no data.
 */
const noEntries: readonly CrawlEntry[] = []

export interface CrawlEntriesProps {
  readonly libraryId: string
  readonly crawler: LibraryCrawler
}

/** What a crawler has come to, page by page, and why it left something out. */
export function CrawlEntries({ libraryId, crawler }: CrawlEntriesProps) {
  const t = useTranslations("Libraries.crawler")
  const { organization } = useAuthenticatedSession().session
  // Counted from zero.
  const [page, setPage] = useState(0)
  const [pageSize, setPageSize] = useState<LibraryListPageSize>(10)
  // The previous answer stays on display while another page or size loads, so the table doesn't
  // fall back to its loading rows on each step.
  const { data, isError, refetch } = useQuery(
    procedureUtils.library.crawlEntries.queryOptions(
      { libraryId, page, pageSize },
      {
        placeholderData: keepPreviousData,
        refetchInterval: crawler.is_running ? runningIntervalMs : false
      }
    ),
    queryClient
  )
  const entries = data?.data ?? noEntries
  const total = data?.total ?? 0
  // The columns are memoized to stay the same object between renders, which polling makes
  // frequent.
  const table = useSivoDataTable({
    tableId: "crawl-entries",
    organizationId: organization.id,
    columns: useMemo(() => createColumns(libraryId, t), [libraryId, t]),
    items: entries,
    getItemId: ({ id }) => id
  })
  // The failure replaces everything only when there is nothing to show. If a repeated fetch of a
  // loaded page fails, its rows stay.
  if (isError && !data) {
    return <LoadFailure text={t("entries.load_failed")} onRetry={() => void refetch()} />
  }
  // The empty card needs an answer with a total of 0; before the first answer the table shows four
  // loading rows instead. For paging, page 2 with size 10 and a total of 25 has 20 entries before
  // it, and there is no next page because 30 is not below 25.
  return (
    <>
      <CrawlerStatus crawler={crawler} />
      {data && total === 0 ? (
        <SivoEmptyStateCard title={t("entries.empty")} />
      ) : (
        <SivoDataTable
          table={table}
          label={t("entries.label")}
          useNewStyling
          isFetchingNextPage={!data}
          loadingRowCount={4}
        />
      )}
      <ListPaging
        before={page * pageSize}
        rowCount={entries.length}
        total={total}
        pageSize={pageSize}
        onPageSize={(size) => {
          // The page is reset along with the size, because the same number would point elsewhere:
          // page 4 starts at entry 40 with size 10, but at 200 with size 50.
          setPageSize(size)
          setPage(0)
        }}
        onPrevious={page > 0 ? () => setPage(page - 1) : undefined}
        onNext={(page + 1) * pageSize < total ? () => setPage(page + 1) : undefined}
      />
    </>
  )
}

function CrawlerStatus({ crawler }: { readonly crawler: LibraryCrawler }) {
  const t = useTranslations("Libraries.crawler")
  const format = useFormatter()
  // The dates matter only while the crawler is idle. The next run is left out when there is none.
  const { website_url: url, is_running, last_run_at: last, next_run_at: next } = crawler
  return (
    <p role="status" className="mb-4 flex min-w-0 items-center gap-2 text-ui-sm text-muted">
      {is_running && <SivoLoader size="xs" aria-hidden />}
      <span className="min-w-0 wrap-anywhere">
        {is_running
          ? t("running", { url })
          : t("last_run", { url, date: format.dateTime(last, { dateStyle: "medium" }) })}
        {!is_running && next && (
          <> {t("next_run", { date: format.dateTime(next, { dateStyle: "medium" }) })}</>
        )}
      </span>
    </p>
  )
}

const createColumns = (
  libraryId: string,
  t: ReturnType<typeof useTranslations<"Libraries.crawler">>
): readonly SivoTableColumn<CrawlEntry>[] => [
  {
    id: "page",
    header: t("entries.page"),
    enableSorting: false,
    meta: { sizing: flexible(3, { minWidth: 160 }) },
    cell: ({ row }) => <PageCell libraryId={libraryId} entry={row.original} />
  },
  {
    id: "state",
    header: t("entries.state"),
    enableSorting: false,
    meta: { sizing: flexible(2, { minWidth: 160 }) },
    cell: ({ row }) => <StateCell entry={row.original} />
  }
]

/**
 * The entry's title links to the document only if the library has one; the address below it is
 * shown in either case, and stands in for a missing title.
 */
interface PageCellProps {
  readonly libraryId: string
  readonly entry: CrawlEntry
}

/** Leads to what the library has of the page. */
const PageCell = ({ libraryId, entry: { url, title, document_id } }: PageCellProps) => (
  <div className="min-w-0">
    {document_id !== null && (
      <AppLink
        dir="auto"
        title={title ?? url}
        href={documentLibraryHref({ libraryId, documentId: document_id })}
        className="block truncate font-medium text-default no-underline hover:underline"
      >
        {title ?? url}
      </AppLink>
    )}
    <span dir="ltr" title={url} className="block truncate text-muted">
      {url}
    </span>
  </div>
)

function StateCell({ entry }: { readonly entry: CrawlEntry }) {
  const t = useTranslations("Libraries.crawler.entries.states")
  // The label both selects the translation and decides the look: "failed" gets a warning icon, and
  // the others get a badge, neutral if no colour is set for them.
  const label = getCrawlEntryLabel(entry.state)
  // A skip reason takes precedence over a failure reason. If both are null, no reason is rendered.
  const reason = entry.skip_reason ?? entry.failure_reason
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1">
      {label === "failed" ? (
        <span className="flex shrink-0 items-center gap-1.5 text-danger">
          <IconTriangleWarning size={16} aria-hidden />
          {t(label)}
        </span>
      ) : (
        <SivoBadge color={STATE_BADGE_VARIANT[label] ?? "neutral"}>{t(label)}</SivoBadge>
      )}
      {reason !== null && (
        <span dir="auto" title={reason} className="max-w-full truncate text-ui-xs text-muted">
          {reason}
        </span>
      )}
    </div>
  )
}
