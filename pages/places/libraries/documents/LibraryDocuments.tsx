/*
 * Lists a library's documents one page at a time, with page, order, search and opened document
 * taken from the route's parameters. These feed the query, and its answer feeds the table, the
 * paging and the selection. Cells reach the shared actions through the context, while the rename
 * dialog, the confirmation and the document sheet are driven from here. The query repeats while
 * documents are being read or more are expected.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useRef, useState, type ReactNode } from "react"
import type { LibraryDocument } from "#shared/service/library.ts"
import {
  IconFile,
  IconTrash,
  LoadFailure,
  PageSearchInput,
  SivoDataTable,
  SivoEmptyStateCard,
  SivoFloatingSelectionBar,
  useSivoConfirmDialog,
  useSivoDataTable
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isReadRefused } from "../../../service/routes/index.ts"
import { LIBRARIES_PATH } from "../libraryPaths.ts"
import { ListPaging } from "../list/ListPaging.tsx"
import { createDocumentColumns } from "./documentColumns.tsx"
import { DocumentsContext, type DocumentsState } from "./DocumentsContext.ts"
import { DocumentSheet } from "./DocumentSheet.tsx"
import { findSortKey, SORTING, toTableSorting } from "./documentSorting.ts"
import { RenameDocumentDialog } from "./RenameDocumentDialog.tsx"
import { useDocumentChanges } from "./useDocumentChanges.ts"
import { useLibraryDocumentParams } from "./useLibraryDocumentParams.ts"

/** How often files are looked at while some are being read. */
const readingIntervalMs = 1500

/**
 * One constant array keeps the table's items identical between renders while there is no data.
 */
const noDocuments: readonly LibraryDocument[] = []

export interface LibraryDocumentsProps {
  readonly libraryId: string
  readonly canEdit: boolean
  /** More files come by themselves. */
  readonly isGrowing: boolean
  /** Stands in an empty library: the ways to fill it. */
  readonly children?: ReactNode
}

/** The files of a library: searched, sorted, opened, renamed and deleted. */
export function LibraryDocuments({
  libraryId,
  canEdit,
  isGrowing,
  children
}: LibraryDocumentsProps) {
  const t = useTranslations("Libraries")
  const { organization } = useAuthenticatedSession().session
  const [params, setParams] = useLibraryDocumentParams()
  const { page, page_size: pageSize, sort_by: sortKey, search, document: openId } = params
  const top = useRef<HTMLDivElement>(null)
  // Keeps choices by id across pages, including those set back to false. Only shown documents
  // count as selected further down, so a choice on one page leaves the bar when paging on and is
  // back on return.
  const [chosen, setChosen] = useState<Readonly<Record<string, boolean>>>({})
  // The document whose rename dialog is open, or null for no dialog.
  const [renamed, setRenamed] = useState<LibraryDocument | null>(null)
  const changes = useDocumentChanges(libraryId)
  const askToDelete = useAskToDelete(changes.remove)

  const { column: sortBy, sort_order: sortOrder } = SORTING[sortKey]
  // The search is cut to 200 characters here as well, because a parameter can be longer than what
  // the input accepts. Previous rows stay visible while another page or search loads.
  const { data, error, isPlaceholderData, refetch } = useQuery(
    procedureUtils.library.libraryDocuments.queryOptions(
      { libraryId, page, pageSize, sortBy, sortOrder, search: search.slice(0, 200) },
      {
        placeholderData: keepPreviousData,
        // A growing library is asked for steadily. Otherwise one document in state "reading" in
        // the last answer is enough, and the interval ends once none is left.
        refetchInterval: ({ state }) =>
          isGrowing || state.data?.data.some((document) => document.state === "reading")
            ? readingIntervalMs
            : false
      }
    ),
    queryClient
  )
  const documents = data?.data ?? noDocuments
  const total = data?.total ?? 0
  // Pages count from 0. With 41 documents and 20 a page, 41 / 20 rounds up to 3, so the last page
  // is 2. An empty library gives -1, which is raised to 0.
  const lastPage = Math.max(0, Math.ceil(total / pageSize) - 1)
  // Waits for real data, because placeholder rows bring the total of the previous query and could
  // send the reader to a wrong page. If 41 documents become 40 at 20 a page, page 2 turns into
  // page 1.
  useEffect(() => {
    // What stood on the page is gone, or an address names one that never was.
    if (data && !isPlaceholderData && page > lastPage) void setParams({ page: lastPage })
  }, [data, isPlaceholderData, page, lastPage, setParams])

  // Scrolls back to the search field if it has left the view, as the new rows would otherwise be
  // met from the bottom.
  const goTo = (page: number): void => {
    void setParams({ page })
    top.current?.scrollIntoView({ block: "nearest" })
  }
  const table = useSivoDataTable({
    tableId: "library-documents",
    organizationId: organization.id,
    columns: useMemo(() => createDocumentColumns(t, canEdit), [t, canEdit]),
    items: documents,
    getItemId: ({ id }) => id,
    sorting: {
      value: useMemo(() => toTableSorting(sortKey), [sortKey]),
      onChange(sorting) {
        // A sorting without a matching key changes nothing. A valid one starts again at page 0,
        // since the old position means nothing in a new order.
        const key = findSortKey(sorting)
        if (key) void setParams({ sort_by: key, page: 0 })
      }
    }
  })
  const state: DocumentsState = {
    canEdit,
    // What has been deleted, here or elsewhere, is chosen no more.
    selection: new Set(documents.flatMap(({ id }) => (chosen[id] ? id : []))),
    // Merges into the earlier choices, so ids that aren't given keep their state.
    select: (ids, isSelected) =>
      setChosen({ ...chosen, ...Object.fromEntries(ids.map((id) => [id, isSelected])) }),
    // Adds a history entry, so going back closes the sheet.
    open: (id) => void setParams({ document: id }, { history: "push" }),
    askForName: setRenamed,
    askToDelete
  }
  // A refused read comes before everything else, even if rows from an earlier answer are still
  // there. Other errors take the place of the table only when there are no rows to show.
  const draw = (): ReactNode => {
    if (isReadRefused(error)) {
      return (
        <SivoEmptyStateCard title={t("table.gone")}>
          <AppButtonLink variant="secondary" href={LIBRARIES_PATH}>
            {t("table.leave")}
          </AppButtonLink>
        </SivoEmptyStateCard>
      )
    }
    if (error && !data) {
      return <LoadFailure text={t("table.load_failed")} onRetry={() => void refetch()} />
    }
    // Zero documents mean an empty library only without a search. With one, the ways to fill the
    // library would mislead, so just the lack of matches is told.
    if (data && total === 0) {
      return search === "" ? (
        <SivoEmptyStateCard
          icon={IconFile}
          title={t("table.empty")}
          description={canEdit && t("table.empty_description")}
        >
          {children}
        </SivoEmptyStateCard>
      ) : (
        <SivoEmptyStateCard title={t("table.nothing_found")} />
      )
    }
    // Also drawn before the first answer, when it shows four loading rows.
    return (
      <SivoDataTable
        table={table}
        label={t("table.label")}
        useNewStyling
        isFetchingNextPage={!data}
        loadingRowCount={4}
        rowProps={({ id }) => ({ className: "cursor-pointer", onClick: () => state.open(id) })}
      />
    )
  }
  return (
    <DocumentsContext value={state}>
      <div ref={top} className="scroll-mt-20">
        {(total > 0 || search !== "") && (
          <PageSearchInput
            aria-label={t("table.search")}
            placeholder={t("table.search")}
            maxLength={200}
            value={search}
            onValueChange={(search) => void setParams({ search, page: 0 })}
            isSearching={isPlaceholderData}
            className="mb-4"
          />
        )}
      </div>
      {draw()}
      <ListPaging
        before={page * pageSize}
        rowCount={documents.length}
        total={total}
        pageSize={pageSize}
        onPageSize={(size) => void setParams({ page_size: size, page: 0 })}
        onPrevious={page > 0 ? () => goTo(page - 1) : undefined}
        onNext={page < lastPage ? () => goTo(page + 1) : undefined}
      />
      <SivoFloatingSelectionBar
        selectedCount={state.selection.size}
        onClear={() => setChosen({})}
        actions={[
          {
            id: "delete",
            label: t("document.delete"),
            leadIcon: IconTrash,
            // Takes the derived selection, not the raw choices, so documents on other pages aren't
            // deleted unseen.
            onClick: () => askToDelete([...state.selection])
          }
        ]}
      />
      {renamed && (
        <RenameDocumentDialog
          document={renamed}
          onRename={(name) => changes.rename(renamed.id, name)}
          onClose={() => setRenamed(null)}
        />
      )}
      {openId !== null && (
        <DocumentSheet
          libraryId={libraryId}
          documentId={openId}
          onClose={() => void setParams({ document: null })}
        />
      )}
    </DocumentsContext>
  )
}

/**
 * Puts a confirmation before the removal: the returned function only opens the dialog, and remove
 * runs when its button is pressed.
 */
function useAskToDelete(
  remove: (ids: readonly string[]) => Promise<unknown>
): (ids: readonly string[]) => void {
  const t = useTranslations("Libraries.document")
  const { confirm } = useSivoConfirmDialog()
  return (ids) => {
    // The number goes into both texts, so that one deletion can be worded differently from
    // several.
    const count = ids.length
    confirm({
      title: t("delete_title", { count }),
      description: t("delete_description", { count }),
      confirm: { label: t("delete_confirm"), isDestructive: true, onClick: () => remove(ids) }
    })
  }
}
