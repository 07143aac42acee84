/*
 * Shows the pull requests of a session together with those of the sessions it started. Both views
 * get them from the same hook, which joins the artifacts of the whole tree. The mark sums them up
 * in one icon for a row, with the count and the state of the leading one as its label. The links
 * name them one by one and lead to the session that each belongs to.
 */
import { useMemo, type MouseEvent } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { IconMerge2 } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getArtifactHref,
  getFallbackTitle,
  getPullRequestStatusSummary,
  PullRequestArtifactDetail,
  sessionTreePullRequests,
  sortByPullRequestLead,
  useCachedSessionArtifacts,
  usePullRequestStatusText,
  useStartedSessionsArtifacts,
  type PullRequestStatusSummary,
  type StartedSessionRow
} from "../../../coding/session-lists/index.ts"
import { AppLink, useAppNavigationActions } from "../../../service/navigation/index.ts"

interface SessionTree {
  readonly session: CodeSession
  readonly started: readonly StartedSessionRow<CodeSession>[]
}

/**
 * Takes the session's own artifacts from the cache and those of the started sessions by their ids,
 * then joins them. Ids and result are memoized, so they stay the same arrays while their sources
 * do.
 */
function usePullRequests({ session, started }: SessionTree): readonly SessionArtifact[] {
  const own = useCachedSessionArtifacts(session.id)
  const ids = useMemo(() => started.map((row) => row.session.id), [started])
  const ofStarted = useStartedSessionsArtifacts(ids)
  return useMemo(() => sessionTreePullRequests(own, ofStarted), [own, ofStarted])
}

/** Tells that something came of the session that others can look at, and how the most urgent of it stands. */
export function SessionPullRequestMark(tree: SessionTree) {
  const t = useTranslations("Code.left_panel")
  const toText = usePullRequestStatusText()
  const pullRequests = usePullRequests(tree)
  // The count covers all of them, but words and colour come from the first after sorting. Without
  // pull requests there is no first, and no mark.
  const [lead] = sortByPullRequestLead(pullRequests, (artifact) => artifact)
  if (!lead) return null
  const { length: count } = pullRequests
  const summary = getPullRequestStatusSummary(lead.details)
  // One pull request with failed checks reads "1 pull request: Checks failed".
  const label = `${t("pull_requests", { count })}: ${toText(summary)}`
  return <IconMerge2 size={14} role="img" aria-label={label} className={toneOf(summary)} />
}

/**
 * Merged wins over any reason that is still listed, so a merged one with failed checks is shown as
 * a success. Without failed checks or requested changes the icon keeps the colour around it.
 */
function toneOf({ lifecycle, reasons }: PullRequestStatusSummary): string | undefined {
  if (lifecycle === "merged") return "text-success"
  const isStuck = reasons.includes("checks_failed") || reasons.includes("changes_requested")
  return isStuck ? "text-warning" : undefined
}

/** Each leads to the session that it came of, and opens there: with a key held, where it otherwise would not. */
export function SessionPullRequestLinks(tree: SessionTree) {
  const t = useTranslations("Code")
  const { push } = useAppNavigationActions()
  const { session, started } = tree
  const sessions = [session, ...started.map((row) => row.session)]
  return usePullRequests(tree).map((artifact) => {
    // An artifact of a started session must open there and not at the session whose card this is.
    // If its session is not among those given, the card's own session takes its place.
    const owner = sessions.find(({ id }) => id === artifact.sessionId) ?? session
    const openOpposite = (event: MouseEvent): void => {
      // A plain click is left to AppLink and its href. With Ctrl or Meta the browser would open a
      // new tab, so its default is prevented and the app goes to the address for the opposite
      // side.
      if (!event.ctrlKey && !event.metaKey) return
      event.preventDefault()
      push(getArtifactHref(owner, artifact, { isOpposite: true }))
    }
    // An empty displayTitle counts as missing too, and the fallback title is shown for it.
    return (
      <AppLink
        key={artifact.id}
        href={getArtifactHref(owner, artifact)}
        onClick={openOpposite}
        className="flex gap-1.5"
      >
        <IconMerge2 size={14} aria-hidden className="mt-0.5 shrink-0 text-link" />
        <span className="flex min-w-0 flex-col">
          <span dir="auto" className="truncate text-link">
            {artifact.displayTitle || getFallbackTitle(artifact, t)}
          </span>
          <span className="truncate text-ui-xs text-subtle">
            <PullRequestArtifactDetail artifact={artifact} />
          </span>
        </span>
      </AppLink>
    )
  })
}
