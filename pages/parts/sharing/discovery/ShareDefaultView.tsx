/*
 * Shows the way to the search, the access of everybody, and a row for each share whose principal
 * is known. The shares come from `useShareData` with ids only, so `PrincipalList` fetches each
 * principal and lets `joinPrincipalShares` put the two together. `PrincipalRow` then shows either
 * plain text or a choice. A choice is passed to `changeRelation` or `removeShare`, and the list
 * changes when the provider gives new shares.
 */
import { useQueries } from "@tanstack/react-query"
import type { ReactNode } from "react"
import {
  IconMagnifier,
  LoadFailure,
  SivoButton,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ChoiceSelect } from "./ChoiceSelect.tsx"
import { joinPrincipalShares, type ShareRow } from "./joinPrincipalShares.ts"
import { useShareData, type ShareRelation } from "./ShareData.ts"
import { SharePrincipalAvatar } from "./SharePrincipalAvatar.tsx"
import { WorkspaceSharingControl } from "./WorkspaceSharingControl.tsx"

export interface ShareDefaultViewProps {
  readonly onSearchClick: () => void
  /** The way to the search has the focus, as who comes back from there expects. */
  readonly hasFocus?: boolean | undefined
  /**
   * Placed last, below the list of people.
   */
  readonly footer?: ReactNode
}

/** With whom the thing is shared. */
export function ShareDefaultView({ onSearchClick, hasFocus, footer }: ShareDefaultViewProps) {
  const t = useTranslations("Shared.share_discovery")
  return (
    <>
      <SivoButton
        variant="secondary"
        autoFocus={hasFocus}
        icon={IconMagnifier}
        onClick={onSearchClick}
        className="w-full justify-start font-normal text-placeholder"
      >
        {t("search")}
      </SivoButton>
      <WorkspaceSharingControl />
      <section aria-label={t("people")} className="border-t border-default pt-4">
        <PrincipalList />
      </section>
      {footer}
    </>
  )
}

/**
 * Decides between failure, placeholder, empty text and rows. The order of these checks matters: an
 * empty list may be called empty only when nothing is pending any more.
 */
function PrincipalList() {
  const t = useTranslations("Shared.share_discovery")
  const { principalShares, reload, currentUserUuid } = useShareData()
  // One query for each share, in the order of the shares, since `joinPrincipalShares` matches them
  // by index. Filtering or sorting one side alone would put names beside the wrong access.
  const principals = useQueries(
    {
      queries: (principalShares ?? []).map(({ subject: { id, type: kind } }) =>
        procedureUtils.principals.get.queryOptions({ id, kind }, { staleTime: 60_000 })
      )
    },
    queryClient
  )
  // The presence of `reload` is itself the sign of a failure, and it wins over shares that may be
  // there.
  if (reload) {
    return <LoadFailure text={t("load_failed")} onRetry={reload} />
  }
  // An entry without data stays in the array as undefined, which keeps the indexes aligned.
  const known = principals.map(({ data }) => data)
  const rows = joinPrincipalShares(principalShares ?? [], known, currentUserUuid)
  // A query that has failed is no longer pending, so it does not hold the list in its loading
  // state.
  const isLoading = !principalShares || principals.some(({ isPending }) => isPending)
  // Rows appear as soon as the first principal is known. With three shares and one answer there is
  // one row and no placeholder.
  if (rows.length === 0 && isLoading) return <SkeletonRows />
  if (rows.length === 0) return <p className="text-muted">{t("nobody")}</p>
  return (
    <ul className="flex flex-col gap-2">
      {rows.map((row) => (
        <PrincipalRow key={`${row.subject.type} ${row.subject.id}`} {...row} />
      ))}
    </ul>
  )
}

function PrincipalRow({ subject, principal, relation, isReadOnly, isOwner }: ShareRow) {
  const t = useTranslations("Shared.share_discovery")
  const { currentUserUuid, availableRelations, changeRelation, removeShare } = useShareData()
  const { name } = principal
  // "none" is no relation but an extra choice of this list, and it must be told apart again when
  // chosen.
  const choices: [ShareRelation | "none", string][] = availableRelations.map((choice) => [
    choice,
    t(`relations.${choice}`)
  ])
  // Offered only when `removeShare` is given, so the choice never appears without something to
  // carry it out.
  if (removeShare) choices.push(["none", t("private")])
  return (
    <li className="flex min-h-7 items-center gap-2.5">
      <SharePrincipalAvatar principal={principal} />
      <span dir="auto" title={name} className="min-w-0 flex-1 truncate">
        {subject.id === currentUserUuid ? t("you", { name }) : name}
      </span>
      {isReadOnly || isOwner ? (
        <span className="shrink-0 text-subtle">
          {isOwner ? t("relations.owner") : relation && t(`relations.${relation}`)}
        </span>
      ) : (
        <ChoiceSelect
          label={t("may", { name })}
          value={relation}
          choices={choices}
          onChoose={(choice) => {
            // Once "none" is dealt with, TypeScript knows the rest to be a `ShareRelation`. The
            // old relation goes along as the row showed it, including one that came from the
            // principal.
            if (choice === "none") removeShare?.(subject)
            else changeRelation(subject, relation, choice)
          }}
        />
      )}
    </li>
  )
}

const SkeletonRows = () => (
  <div aria-busy className="flex flex-col gap-2">
    {[0, 1, 2].map((row) => (
      <div key={row} className="flex items-center gap-2.5">
        <SivoSkeleton className="size-7 rounded-full" />
        <div className="flex flex-col gap-1">
          <SivoSkeleton className="h-3 w-32" />
          <SivoSkeleton className="h-2.5 w-20" />
        </div>
      </div>
    ))}
  </div>
)
