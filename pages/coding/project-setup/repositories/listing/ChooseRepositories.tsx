/*
 * Lets somebody search a provider's repositories, tick some and go on with them. The target
 * becomes the source of two reads: one for the rested search term, which fills the list, and one
 * without a term, which gives the number in the search field. The ticked drafts belong to the
 * parent: the list and the row of ticked ones share one `toggle`, which works out a new array and
 * hands it up. So the choice outlasts a new search, although the list itself is mounted anew.
 */
import { useMemo, useRef, useState } from "react"
import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import {
  LoadFailure,
  PageSearchInput,
  SivoButton,
  toast
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { logFailure } from "../../../../base/telemetry/index.ts"
import { ProjectDialogBody, ProjectDialogFooter } from "../../../pieces/index.ts"
import { BackButtons, type BackButtonsProps } from "../BackButtons.tsx"
import { ConfigureGithubRepositoriesAction } from "../connection/ConfigureGithub.tsx"
import type { RepositoryTarget } from "../picker/repositoryPicker.ts"
import { RepositoryListSkeleton } from "../skeletons.tsx"
import { getListingRemedy } from "./getListingRemedy.ts"
import { ListingRemedyAlert } from "./ListingRemedyAlert.tsx"
import { RepositoryList } from "./RepositoryList.tsx"
import {
  toRepositorySource,
  useGitProviderRepositories,
  useGitProviderRepositoryCount
} from "./repositoryReads.ts"
import {
  getRepoDraftFullName,
  toggleRepository,
  type RepositorySelection
} from "./repositorySelection.ts"
import { SelectedRepositories } from "./SelectedRepositories.tsx"
import { useDebouncedSearchTerm } from "./useDebouncedSearchTerm.ts"

export interface ChooseRepositoriesProps {
  readonly target: RepositoryTarget
  readonly selected: readonly RepositoryDraft[]
  readonly onSelectedChange: (selected: readonly RepositoryDraft[]) => void
  /**
   * Asked at every render with the provider and the ticked drafts. The button to go on is disabled
   * while this returns false, also for an empty selection if the parent refuses one.
   */
  readonly canAccept: (selection: RepositorySelection) => boolean
  readonly onAccept: (selection: RepositorySelection) => void
  /**
   * Awaited before the browser opens for a new sign-in, so a rejection keeps the user here.
   */
  readonly onLeaveApp: (provider: GitProvider) => Promise<void>
  readonly back: BackButtonsProps
}

export function ChooseRepositories({
  target,
  selected,
  onSelectedChange,
  canAccept,
  onAccept,
  onLeaveApp,
  back
}: ChooseRepositoriesProps) {
  const t = useTranslations("Code.repositories")
  const source = toRepositorySource(target)
  const { provider } = source
  const { searchTerm, setSearchTerm, debouncedSearchTerm, isDebouncing } = useDebouncedSearchTerm()
  const { query: list, listing } = useGitProviderRepositories(source, debouncedSearchTerm)
  // `isError` is also true when only a later page failed, and the rows already read are then still
  // shown. Retrying therefore asks for that page alone if `isFetchNextPageError` is set, and reads
  // the list again otherwise. Until then `readMore` is withheld, or each scroll near the end would
  // repeat the failing read.
  const { isError, isPlaceholderData, hasNextPage, isFetchingNextPage } = list
  // Without a search term this has the same input as the list's read, so both share one cache
  // entry.
  const count = useGitProviderRepositoryCount(source)
  // What another search finds begins at the top, but not before it is there.
  const [shownTerm, setShownTerm] = useState(debouncedSearchTerm)
  // Set while rendering, so React starts over before anything is painted; the condition is then
  // false, which ends it. The term is the key of the list. From "shop" to "api" the rows of "shop"
  // keep their scroll position until those of "api" arrive, and only then is the list mounted
  // anew.
  if (!isPlaceholderData && shownTerm !== debouncedSearchTerm) setShownTerm(debouncedSearchTerm)
  const remedy = getListingRemedy(listing)
  const selectedNames = useMemo(() => new Set(selected.map(getRepoDraftFullName)), [selected])
  const box = useRef<HTMLDivElement>(null)

  const toggle = (fullName: string): void => {
    // `toggleRepository` throws for a clone address that doesn't fit its provider. As it runs
    // before `onSelectedChange` is called, the selection then stays as it was.
    try {
      onSelectedChange(toggleRepository(selected, fullName, listing.repositories))
    } catch (error) {
      logFailure("A repository can't be selected", { error, fullName })
      toast.error(t("unusable", { name: fullName }))
    }
  }
  const selection = { provider, repositories: selected }
  // "Nothing found" may be said only of the term in the field. `isDebouncing` covers the time
  // until the term rests, `isPlaceholderData` the read after that, when `isPending` is already
  // false because older rows stand in. A failed first read has no rows either, hence `isError`.
  const hasAnswer = !listing.isPending && !isError && !isDebouncing && !isPlaceholderData
  const isEmpty = hasAnswer && listing.repositories.length === 0
  return (
    <>
      <ProjectDialogBody>
        <div ref={box} className="contents">
          <PageSearchInput
            className="shrink-0"
            aria-label={t("search")}
            placeholder={count === null ? t("search") : t("search_count", { count })}
            value={searchTerm}
            onValueChange={setSearchTerm}
            isSearching={isPlaceholderData}
            onKeyDown={(event) => {
              // Leads from the field into the list. The option is found in the DOM and may have a
              // tabIndex of -1, which `focus()` accepts; the list then makes it the row that the
              // tab key reaches. Without rows the focus stays in the field.
              if (event.key !== "ArrowDown") return
              event.preventDefault()
              box.current?.querySelector<HTMLElement>("[role=option]")?.focus()
            }}
          />
          <ListingRemedyAlert remedy={remedy} provider={provider} onLeaveApp={onLeaveApp} />
          {isError && (
            <LoadFailure
              text={t("list_failed")}
              isRetrying={list.isFetching}
              onRetry={() =>
                void (list.isFetchNextPageError ? list.fetchNextPage() : list.refetch())
              }
              className="shrink-0"
            />
          )}
          {listing.isPending && <RepositoryListSkeleton />}
          {isEmpty && remedy.kind === "none" && (
            <div className="m-auto flex flex-col items-center gap-3 text-center text-balance text-muted">
              <p>{t(debouncedSearchTerm.trim() ? "not_found" : "none")}</p>
              {provider === "github" && <ConfigureGithubRepositoriesAction />}
            </div>
          )}
          {listing.repositories.length > 0 && (
            <RepositoryList
              key={shownTerm}
              repositories={listing.repositories}
              selectedNames={selectedNames}
              onToggle={toggle}
              isReadingMore={isFetchingNextPage}
              readMore={
                hasNextPage && !isFetchingNextPage && !isError
                  ? () => void list.fetchNextPage()
                  : undefined
              }
            />
          )}
          {/* Above the list it would move the rows away from under the pointer. */}
          <SelectedRepositories repositories={selected} onRemove={toggle} />
        </div>
      </ProjectDialogBody>
      <ProjectDialogFooter>
        <BackButtons {...back} />
        <SivoButton isDisabled={!canAccept(selection)} onClick={() => onAccept(selection)}>
          {t("continue", { count: selected.length })}
        </SivoButton>
      </ProjectDialogFooter>
    </>
  )
}
