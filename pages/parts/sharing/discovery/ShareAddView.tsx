/*
 * Typed text becomes a delayed search term in `useAppliedSearch`, and `Results` queries with that
 * term only. A click on a result or on a chosen name goes through the same `toggle`, which holds
 * the selection here, above the list, so it outlives each search. `share` hands the whole
 * selection and one relation to `addPrincipals` of the surrounding `ShareData`. When that resolves
 * the view goes back; when it rejects the view stays with its selection, and a message appears
 * unless the sharing was cancelled.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useRef, useState } from "react"
import {
  IconArrowLeft,
  IconCheck,
  IconXmark,
  LoadFailure,
  PageSearchInput,
  SivoButton,
  SivoLoaderCentered,
  toast,
  useIsShown
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ChoiceSelect } from "./ChoiceSelect.tsx"
import { useShareData, type SharePrincipal } from "./ShareData.ts"
import { ShareFooter } from "./ShareFooter.tsx"
import { SharePrincipalAvatar } from "./SharePrincipalAvatar.tsx"
import { useAppliedSearch } from "./useAppliedSearch.ts"

export interface ShareAddViewProps {
  readonly onBack: () => void
}

/** Finds people and groups, and shares the thing with those who are chosen. */
export function ShareAddView({ onBack }: ShareAddViewProps) {
  const t = useTranslations("Shared.share_discovery")
  const { availableRelations, addPrincipals } = useShareData()
  const { search, setSearch, applied, clear } = useAppliedSearch()
  const input = useRef<HTMLInputElement>(null)
  // Whole, not by id: later searches may not find them.
  const [selected, setSelected] = useState<readonly SharePrincipal[]>([])
  // Starts with the first relation on offer, read at the first render only. With an empty list it
  // is undefined, which keeps the share button disabled.
  const [relation, setRelation] = useState(availableRelations[0])
  // Null means there is nothing to report, "sharing" makes the button show that it is busy, and
  // "failed" shows the alert above the footer.
  const [outcome, setOutcome] = useState<"sharing" | "failed" | null>(null)
  const isShown = useIsShown()

  // Adds whoever is not yet chosen and removes whoever is. Only adding empties the search and puts
  // the focus back in it, ready for the next name; removing leaves the typed text and its results
  // as they are.
  const toggle = (principal: SharePrincipal): void => {
    // A failure told of the former selection, so its message goes as soon as the selection
    // changes.
    setOutcome(null)
    if (selected.some((other) => isSame(other, principal))) {
      setSelected(selected.filter((other) => !isSame(other, principal)))
      return
    }
    setSelected([...selected, principal])
    clear()
    input.current?.focus()
  }
  // Works on the selection and relation of the render in which the button was clicked. Rejections
  // end in the catch block, which is why the click handler can drop the promise.
  const share = async (): Promise<void> => {
    if (!relation) return
    setOutcome("sharing")
    try {
      await addPrincipals(selected, relation)
      // Whoever has gone back may be choosing others by now.
      if (isShown.current) onBack()
    } catch (error) {
      // Whoever has thought better of it knows.
      const isCancelled = error instanceof DOMException && error.name === "AbortError"
      // After a cancelled sharing the view returns to its idle state with the selection intact, so
      // it can be tried again.
      setOutcome(isCancelled ? null : "failed")
      // The alert belongs to this view and cannot be seen once the view has gone, so the failure
      // is then told in a toast.
      if (!isShown.current && !isCancelled) toast.error(t("share_failed"))
    }
  }
  return (
    <>
      <div className="flex items-center gap-1.5">
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconArrowLeft}
          aria-label={t("back")}
          onClick={onBack}
        />
        <PageSearchInput
          ref={input}
          autoFocus
          value={search}
          onValueChange={setSearch}
          aria-label={t("search")}
          placeholder={t("search_placeholder")}
          className="min-w-0 flex-1"
        />
      </div>
      {selected.length > 0 && (
        <ul aria-label={t("selected")} className="flex flex-wrap gap-1.5">
          {selected.map((principal) => (
            <li key={keyOf(principal)} className="max-w-full">
              <SivoButton
                size="xs"
                variant="soft"
                aria-label={t("remove", { name: principal.name })}
                onClick={() => toggle(principal)}
              >
                <span dir="auto" className="truncate">
                  {principal.name}
                </span>
                <IconXmark aria-hidden size={14} className="shrink-0" />
              </SivoButton>
            </li>
          ))}
        </ul>
      )}
      <Results search={applied} selected={selected} onToggle={toggle} />
      {outcome === "failed" && (
        <p role="alert" className="text-danger">
          {t("share_failed")}
        </p>
      )}
      <div className="flex items-center justify-end gap-2">
        <ChoiceSelect
          label={t("may_all")}
          value={relation}
          choices={availableRelations.map((choice) => [choice, t(`relations.${choice}`)])}
          onChoose={setRelation}
        />
        <ShareFooter
          shareDisabled={selected.length === 0 || !relation}
          isSharing={outcome === "sharing"}
          onShare={() => void share()}
        />
      </div>
    </>
  )
}

interface ResultsProps {
  readonly search: string
  readonly selected: readonly SharePrincipal[]
  readonly onToggle: (principal: SharePrincipal) => void
}

/**
 * Shows one of four things, checked in this order: a failure with a retry, a loader, a line saying
 * that nothing was found, or the list. It keeps no selection of its own and reports clicks to
 * `onToggle`.
 */
function Results({ search, selected, onToggle }: ResultsProps) {
  const t = useTranslations("Shared.share_discovery")
  // While the shares are still loading the empty default stands in, so until they arrive only the
  // current user is left out below.
  const { principalShares = [], currentUserUuid } = useShareData()
  // An empty search is sent as well, so there are results before anything is typed. The previous
  // results stay while those of a new term load, which keeps the list from giving way to the
  // loader at each change. The client is passed explicitly instead of being taken from a provider.
  const { data, isError, refetch } = useQuery(
    procedureUtils.principals.search.queryOptions(
      { query: search },
      { placeholderData: keepPreviousData, staleTime: 60_000 }
    ),
    queryClient
  )
  if (isError) {
    return <LoadFailure text={t("search_failed")} onRetry={() => void refetch()} />
  }
  if (!data) {
    return (
      <div className="h-24">
        <SivoLoaderCentered />
      </div>
    )
  }
  // A share calls `type` what a principal calls `kind`. The text must be built just as in `keyOf`,
  // for example "group crew", or the filter below would match nobody.
  const shared = new Set(principalShares.map(({ subject: { type, id } }) => `${type} ${id}`))
  const found = data.filter(
    (principal) => principal.id !== currentUserUuid && !shared.has(keyOf(principal))
  )
  // Also reached when the service did find somebody, but all of them have access already or are
  // the current user.
  if (found.length === 0) return <p className="py-2 text-muted">{t("no_results")}</p>
  return (
    <ul aria-label={t("results")} className="-mx-2 max-h-60 overflow-y-auto">
      {found.map((principal) => {
        // Compared by key, because another search may bring the same principal as a different
        // object.
        const isSelected = selected.some((other) => isSame(other, principal))
        return (
          <li key={keyOf(principal)}>
            <button
              type="button"
              role="checkbox"
              aria-checked={isSelected}
              title={principal.name}
              onClick={() => onToggle(principal)}
              className="flex w-full items-center gap-2.5 rounded-control px-2 py-1 text-start -outline-offset-2 hover:bg-state-hover"
            >
              <SharePrincipalAvatar principal={principal} />
              <span dir="auto" className="min-w-0 flex-1 truncate">
                {principal.name}
              </span>
              {isSelected && <IconCheck aria-hidden size={16} className="shrink-0 text-brand" />}
            </button>
          </li>
        )
      })}
    </ul>
  )
}

/**
 * The kind is part of the key, so a user and a group with the same id stay two entries, both in
 * the selection and as React keys.
 */
const keyOf = ({ kind, id }: SharePrincipal): string => `${kind} ${id}`

const isSame = (a: SharePrincipal, b: SharePrincipal): boolean => keyOf(a) === keyOf(b)
