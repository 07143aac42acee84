import { useMemo } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { IconMerge2 } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getArtifactHref,
  sessionTreePullRequests,
  useCachedSessionArtifacts,
  useStartedSessionsArtifacts,
  type StartedSessionRow
} from "../../../coding/session-lists/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"

interface SessionTree {
  readonly session: CodeSession
  readonly started: readonly StartedSessionRow<CodeSession>[]
}

function usePullRequests({ session, started }: SessionTree): readonly SessionArtifact[] {
  const own = useCachedSessionArtifacts(session.id)
  const ids = useMemo(() => started.map((row) => row.session.id), [started])
  const ofStarted = useStartedSessionsArtifacts(ids)
  return useMemo(() => sessionTreePullRequests(own, ofStarted), [own, ofStarted])
}

/** Tells that something came of the session that others can look at. */
export function SessionPullRequestMark(tree: SessionTree) {
  const t = useTranslations("Code.left_panel")
  const count = usePullRequests(tree).length
  if (count === 0) return null
  return <IconMerge2 size={14} role="img" aria-label={t("pull_requests", { count })} />
}

/** Each leads to the session that it came of, and opens there. */
export function SessionPullRequestLinks(tree: SessionTree) {
  const { session, started } = tree
  const sessions = [session, ...started.map((row) => row.session)]
  return usePullRequests(tree).map((artifact) => {
    const owner = sessions.find(({ id }) => id === artifact.sessionId) ?? session
    return (
      <AppLink
        key={artifact.id}
        href={getArtifactHref(owner, artifact)}
        className="flex items-center gap-1.5 text-link"
      >
        <IconMerge2 size={14} aria-hidden className="shrink-0" />
        <span dir="auto" className="truncate">
          {artifact.displayTitle ?? artifact.externalUrl}
        </span>
      </AppLink>
    )
  })
}
