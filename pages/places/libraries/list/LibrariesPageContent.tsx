/*
 * Shows the libraries in a searchable table, one page at a time, with the paging controls below.
 * The applied search, the page size and the last page token make up the query, and its answer
 * gives both the rows and the token of the next page. The tokens are stored with the search they
 * belong to, so a new search begins at the first page without an effect that resets them.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useMemo, useState } from "react"
import type { Library } from "#shared/service/library.ts"
import {
  IconBook,
  LoadFailure,
  PageSearchInput,
  SivoDataTable,
  SivoEmptyStateCard,
  useSivoDataTable
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppliedSearch } from "../../../parts/sharing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getLibraryPath } from "../libraryPaths.ts"
import { createLibraryColumns } from "./libraryColumns.tsx"
import { ListPaging, type LibraryListPageSize } from "./ListPaging.tsx"
import { firstTokenPage, goToTokenPage } from "./tokenPages.ts"

/**
 * One shared array, so the table gets the same reference on each render while there is no data.
 */
const noLibraries: readonly Library[] = []

/** The libraries, page by page. */
export function LibrariesPageContent() {
  const t = useTranslations("Libraries")
  const { organization } = useAuthenticatedSession().session
  const { push } = useAppNavigationActions()
  const { search, setSearch, applied } = useAppliedSearch()
  const [pageSize, setPageSize] = useState<LibraryListPageSize>(10)
  const [{ pages, of }, setPages] = useState({ pages: firstTokenPage, of: "" })
  // Another search has other pages.
  const shownPages = of === applied ? pages : firstTokenPage
  const { pageTokens, previousPageSizes } = shownPages
  // The first page has no token and asks with null. The former answer stays on screen as a
  // placeholder until the next one is there, so the table does not go blank between pages.
  const { data, isError, isPlaceholderData, refetch } = useQuery(
    procedureUtils.library.list.queryOptions(
      { pageToken: pageTokens.at(-1) ?? null, pageSize, search: applied },
      { placeholderData: keepPreviousData }
    ),
    queryClient
  )
  const libraries = data?.data ?? noLibraries
  const table = useSivoDataTable({
    tableId: "libraries",
    organizationId: organization.id,
    columns: useMemo(() => createLibraryColumns(t), [t]),
    items: libraries,
    getItemId: ({ id }) => id
  })
  // An empty answer proves that there are no libraries only if nothing is typed, nothing is
  // applied and this is the first page. Otherwise the search input has to stay, or nobody could
  // clear it.
  if (data?.data.length === 0 && search === "" && applied === "" && pageTokens.length === 0) {
    return (
      <SivoEmptyStateCard
        icon={IconBook}
        title={t("overview.empty")}
        description={t("overview.empty_description")}
      />
    )
  }
  // Describes the rows on screen. While they are a placeholder, their token is the one already
  // used to get here, so the way forward is closed until the real answer comes; a second click
  // would append the same token again.
  const shown = { nextPageToken: data?.nextPageToken ?? null, rowCount: libraries.length }
  const goTo = (page: number): void =>
    setPages({ pages: goToTokenPage(shownPages, page, shown), of: applied })
  return (
    <>
      <PageSearchInput
        aria-label={t("overview.search")}
        placeholder={t("overview.search")}
        value={search}
        onValueChange={setSearch}
        isSearching={isPlaceholderData}
        className="mb-4"
      />
      {isError && !data ? (
        <LoadFailure text={t("overview.load_failed")} onRetry={() => void refetch()} />
      ) : data?.data.length === 0 ? (
        <SivoEmptyStateCard title={t("overview.nothing_found")} />
      ) : (
        <SivoDataTable
          table={table}
          label={t("title")}
          useNewStyling
          isFetchingNextPage={!data}
          loadingRowCount={4}
          rowProps={({ id }) => ({
            className: "cursor-pointer",
            onClick: (event) => {
              // The link in the row has led there itself.
              if (!event.defaultPrevented) push(getLibraryPath(id))
            }
          })}
        />
      )}
      <ListPaging
        before={previousPageSizes.reduce((sum, size) => sum + size, 0)}
        rowCount={libraries.length}
        pageSize={pageSize}
        onPageSize={(size) => {
          // The tokens mark where pages of the old size begin, so another size starts over at the
          // first page.
          setPageSize(size)
          setPages({ pages: firstTokenPage, of: applied })
        }}
        onPrevious={pageTokens.length > 0 ? () => goTo(pageTokens.length - 1) : undefined}
        onNext={
          shown.nextPageToken !== null && !isPlaceholderData
            ? () => goTo(pageTokens.length + 1)
            : undefined
        }
      />
    </>
  )
}
