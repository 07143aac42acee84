/*
 * Shows a workspace's emojis in a table with a search, a filter and a selection, and offers
 * adding, editing and deleting to those who may manage them. The page owns the filter, the search,
 * the selection and the subject of the dialog, and passes what the cells need through
 * EmojisPageContext. Rows arrive page by page from useEmojiList. A deletion goes from a cell or
 * the selection bar to a confirmation, then to the service, and what is gone leaves the selection
 * at the end.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import { useDeferredValue, useMemo, useState } from "react"
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import {
  IconFaceSmile,
  IconPlus,
  IconTrash,
  LoadFailure,
  PageLayout,
  PageSearchInput,
  SivoButton,
  SivoDataTable,
  SivoEmptyStateCard,
  SivoFloatingSelectionBar,
  SivoLoaderCentered,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger,
  useSivoConfirmDialog,
  useSivoDataTable
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useAuthenticatedSession, usePermission } from "../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { EmojisPageContext, type EmojisPageState } from "./EmojisPageContext.ts"
import { emojiFilters, type EmojiFilter } from "./list/emojiList.ts"
import { useEmojiChanges } from "./list/useEmojiChanges.ts"
import { createEmojiColumns } from "./table/emojiColumns.tsx"
import { EmojiDialog } from "./upload/EmojiDialog.tsx"

/** The workspace's own emojis: who administers it adds, changes and deletes them. */
export function CustomEmojisPage() {
  const t = useTranslations("CustomEmojis")
  const { organization } = useAuthenticatedSession().session
  // While there is no answer yet the user counts as not allowed, so the controls for managing stay
  // away until the permission is known.
  const [canManage = false] = usePermission(["workspace", "access_admin"])
  const [filter, setFilter] = useState<EmojiFilter>("all")
  const [search, setSearch] = useState("")
  const { emojis, isSearching, ...list } = useEmojiList(filter, search)
  // Kept by shortcode and apart from the rows, so an emoji stays selected while a search or filter
  // hides it. Deselected ones may remain as false entries.
  const [selection, setSelection] = useState<Readonly<Record<string, boolean>>>({})
  /** What the dialog is about; undefined while it is closed. */
  const [edited, setEdited] = useState<CustomEmojiItem | null>()
  const changes = useEmojiChanges()
  const askToDelete = useAskToDelete(async (shortcodes) => {
    const gone = await changes.remove(shortcodes)
    // Only what is really gone is deselected, so after a failure the rest can be tried again. The
    // update starts from the latest selection, because it may have changed while the service was
    // working.
    setSelection((selection) => ({ ...selection, ...toRecord([...gone], false) }))
  })
  const state: EmojisPageState = {
    ...changes,
    canManage,
    selection,
    // Shortcodes that are not named keep their state, so selecting one row leaves the others
    // alone.
    setSelected: (shortcodes, isSelected) =>
      setSelection({ ...selection, ...toRecord(shortcodes, isSelected) }),
    edit: setEdited,
    askToDelete
  }
  // Having a key is not enough, as a deselected emoji keeps its key with false. Selected emojis
  // that the present search does not show are counted too.
  const selected = Object.keys(selection).filter((shortcode) => selection[shortcode])
  // The columns are built again only when the translations change. Everything else that changes
  // reaches the cells through the context.
  const table = useSivoDataTable({
    tableId: "custom-emojis",
    organizationId: organization.id,
    columns: useMemo(() => createEmojiColumns(t), [t]),
    items: emojis ?? noEmojis,
    // The same key as in the selection, and the one by which a row is known when the list changes.
    getItemId: ({ shortcode }) => shortcode
  })
  return (
    <EmojisPageContext value={state}>
      <PageLayout className="h-full">
        <PageLayout.Header icon={IconFaceSmile}>
          <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
          <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
          {canManage && (
            <PageLayout.Header.MainActions>
              <SivoButton icon={IconPlus} onClick={() => setEdited(null)}>
                {t("add")}
              </SivoButton>
            </PageLayout.Header.MainActions>
          )}
          <PageLayout.Header.Search>
            <PageSearchInput
              aria-label={t("search")}
              placeholder={t("search")}
              value={search}
              onValueChange={setSearch}
              isSearching={isSearching}
              className="min-w-0 flex-1"
            />
            <SivoTabs
              variant="segmented"
              aria-label={t("filter")}
              value={filter}
              onValueChange={(filter) => setFilter(filter as EmojiFilter)}
            >
              <SivoTabsList>
                {emojiFilters.map((filter) => (
                  <SivoTabsTrigger key={filter} value={filter}>
                    {t(`filters.${filter}`)}
                  </SivoTabsTrigger>
                ))}
              </SivoTabsList>
            </SivoTabs>
          </PageLayout.Header.Search>
        </PageLayout.Header>
        <PageLayout.Content>
          {list.isError ? (
            <LoadFailure text={t("load_failed")} onRetry={() => void list.refetch()} />
          ) : !emojis ? (
            <SivoLoaderCentered />
          ) : emojis.length === 0 ? (
            <NoEmojis isSearch={search !== "" || filter !== "all"} />
          ) : (
            <SivoDataTable
              table={table}
              label={t("title")}
              useNewStyling
              hasNextPage={list.hasNextPage}
              isFetchingNextPage={list.isFetchingNextPage}
              onNextPage={() => void list.fetchNextPage()}
            />
          )}
          {canManage && (
            <SivoFloatingSelectionBar
              selectedCount={selected.length}
              onClear={() => setSelection({})}
              actions={[
                {
                  id: "delete",
                  label: t("delete_selected"),
                  leadIcon: IconTrash,
                  isLoading: changes.isDeleting,
                  // Takes the whole selection, including emojis that the current search or filter
                  // hides.
                  onClick: () => askToDelete(selected)
                }
              ]}
            />
          )}
        </PageLayout.Content>
      </PageLayout>
      {edited !== undefined && <EmojiDialog emoji={edited} onClose={() => setEdited(undefined)} />}
    </EmojisPageContext>
  )
}

/**
 * One shared array, so the table does not get new items on each render while there is no data.
 */
const noEmojis: readonly CustomEmojiItem[] = []

/**
 * For done and wave with false this gives an entry of false for each, ready to be spread over the
 * selection.
 */
const toRecord = (shortcodes: readonly string[], isSelected: boolean) =>
  Object.fromEntries(shortcodes.map((shortcode) => [shortcode, isSelected]))

/**
 * Reads the list for a filter and a search. Each pair of them has its own cached pages, and the
 * result is one flat array.
 */
function useEmojiList(filter: EmojiFilter, typed: string) {
  // The field shows each key press at once, while the query follows when React has time for it.
  const search = useDeferredValue(typed)
  const { data, isPlaceholderData, ...query } = useInfiniteQuery(
    procedureUtils.customEmoji.list.infiniteQueryOptions(
      { filter, search },
      {
        // A page without a next cursor is the last one, and hasNextPage turns false with it.
        getNextPageParam: ({ nextCursor }) => nextCursor,
        // The old results stay until the new ones are there.
        placeholderData: (before) => before
      }
    ),
    queryClient
  )
  // Stays undefined until a first answer is there, which the page shows as loading; an empty array
  // means that nothing was found. The same data gives the same array again.
  const emojis = useMemo(() => data?.pages.flatMap(({ items }) => items), [data])
  // True while the results of the previous filter or search stand in for those that are still on
  // their way.
  return { ...query, emojis, isSearching: isPlaceholderData }
}

/**
 * Gives a function that only opens the question. Nothing is removed unless the user confirms.
 */
function useAskToDelete(
  remove: (shortcodes: readonly string[]) => Promise<void>
): (shortcodes: readonly string[]) => void {
  const t = useTranslations("CustomEmojis")
  const { confirm } = useSivoConfirmDialog()
  return (shortcodes) => {
    // One shortcode is named in the question, several are only counted: for done and wave the
    // others hold one entry and the count is 2.
    const [shortcode = "", ...others] = shortcodes
    const count = shortcodes.length
    confirm({
      title:
        others.length > 0
          ? t("confirm_delete_many_title", { count })
          : t("confirm_delete_title", { shortcode }),
      description:
        others.length > 0
          ? t("confirm_delete_many_description")
          : t("confirm_delete_description", { shortcode }),
      confirm: {
        label: t("confirm_delete_confirm"),
        isDestructive: true,
        // Deletes the shortcodes that the question was about, even if the selection has changed
        // since it was opened.
        onClick: () => remove(shortcodes)
      }
    })
  }
}

function NoEmojis({ isSearch }: { readonly isSearch: boolean }) {
  const t = useTranslations("CustomEmojis")
  // The pinned filter counts as a search here too, since a workspace may well have emojis of which
  // none is pinned.
  if (isSearch) return <SivoEmptyStateCard title={t("nothing_found")} />
  return (
    <SivoEmptyStateCard
      icon={IconFaceSmile}
      title={t("empty")}
      description={t("empty_description")}
    />
  )
}
