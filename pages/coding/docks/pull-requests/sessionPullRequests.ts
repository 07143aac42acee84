/*
 * Gathers the pull requests of a session and of its active child sessions into one sorted list.
 * The session's own artifacts are read page after page and cached as if they were a single page,
 * while those of the children come from the session-lists hooks. Both are filtered down to what
 * can be rendered. They are then joined by externalKey, and whatever came from a child carries
 * that session along.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import {
  useCodeTRPC,
  useCodeTRPCClient,
  type CodeClient
} from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  useActiveChildSessions,
  isRenderableArtifact,
  sortByPullRequestLead,
  useLoadSessionsArtifacts,
  useStartedSessionsArtifacts,
  useHasCodeFeature
} from "../../session-lists/index.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"

const ARTIFACTS_PAGE_LIMIT = 100
/**
 * Together with the page limit this asks for at most 20 times 100, that is 2000 artifacts of a
 * session.
 */
const ARTIFACTS_MAX_PAGES = 20

type ArtifactLists = { readonly sessions: Pick<CodeClient["sessions"], "listArtifacts"> }

/** All that came of a session, as one page. A service that never ends is cut off. */
export async function fetchAllSessionArtifacts(
  { sessions }: ArtifactLists,
  sessionId: string
): Promise<{ artifacts: SessionArtifact[]; nextCursor: null }> {
  const artifacts: SessionArtifact[] = []
  let cursor: string | undefined
  let pages = 0
  do {
    // Pages cannot be read side by side, as each cursor comes with the answer before. One page
    // that fails rejects the whole read, and nothing partial is returned.
    const page = await sessions.listArtifacts.query({
      sessionId,
      limit: ARTIFACTS_PAGE_LIMIT,
      ...(cursor !== undefined && { cursor })
    })
    artifacts.push(...page.artifacts)
    // Turns null into undefined, the one value that both the loop and the next request check for.
    cursor = page.nextCursor ?? undefined
    pages++
  } while (cursor !== undefined && pages < ARTIFACTS_MAX_PAGES)
  // A cursor left over means that the cap has ended the loop, not the service. When the 20th page
  // is the last one, nothing is logged.
  if (cursor !== undefined) {
    logFailure(
      `[useSessionArtifacts] fetchAllSessionArtifacts hit the ${ARTIFACTS_MAX_PAGES}-page cap for session ${sessionId}. The list is truncated at ${artifacts.length} artifacts.`
    )
  }
  // Null also after a cut, so to readers of the cache there is no further page to ask for.
  return { artifacts, nextCursor: null }
}

export interface AttributedPullRequest {
  readonly artifact: SessionArtifact
  /** The session that has made it, unless that is the one itself. */
  readonly childSession?: CodeSession
}

interface PullRequestsOfTree {
  readonly ownPullRequests: readonly SessionArtifact[]
  readonly childSessions: readonly {
    readonly session: CodeSession
    readonly pullRequests: readonly SessionArtifact[]
  }[]
}

/** Each pull request once, with the session that lists it first. */
export function collectAttributedPullRequests({
  ownPullRequests,
  childSessions
}: PullRequestsOfTree): readonly AttributedPullRequest[] {
  // Starts out with the session's own keys, so what a child lists as well stays with the session.
  const keys = new Set(ownPullRequests.map(({ externalKey }) => externalKey))
  const ofChildren = childSessions.flatMap(({ session: childSession, pullRequests }) =>
    pullRequests.flatMap((artifact) => {
      // An empty array drops the entry from flatMap. The set grows on the way, so among the
      // children the earlier one keeps a shared pull request.
      if (keys.has(artifact.externalKey)) return []
      keys.add(artifact.externalKey)
      return { artifact, childSession }
    })
  )
  const all = [...ownPullRequests.map((artifact) => ({ artifact })), ...ofChildren]
  // Sorting comes last, so the order of display has no say in which session a pull request is put
  // down to.
  return sortByPullRequestLead<AttributedPullRequest>(all, ({ artifact }) => artifact)
}

/**
 * Keeps its identity between renders, which the useMemo at the end relies on.
 */
const noArtifacts: readonly SessionArtifact[] = []

/** The pull requests of an open session and of what it has started. */
export function useAttributedPullRequests(sessionId: string): readonly AttributedPullRequest[] {
  // Without the feature, or while the session id is still an optimistic one, no request is sent.
  const isEnabled = useHasCodeFeature("artifacts") && !isOptimisticSessionId(sessionId)
  const { sessions } = useCodeTRPC()
  const client = useCodeTRPCClient()
  const { data } = useQuery(
    {
      queryKey: sessions.listArtifacts.queryKey({ sessionId }),
      queryFn: () => fetchAllSessionArtifacts(client, sessionId),
      enabled: isEnabled
    },
    queryClient
  )
  const children = useActiveChildSessions(sessionId)
  const ids = useMemo(() => children.map(({ id }) => id), [children])
  useLoadSessionsArtifacts(ids)
  // Matched with children by position further down, so ids has to keep their order.
  const ofChildren = useStartedSessionsArtifacts(ids)
  // A disabled query can still return what is cached, so isEnabled is asked once more.
  const own = isEnabled ? (data?.artifacts ?? noArtifacts) : noArtifacts
  return useMemo(
    () =>
      collectAttributedPullRequests({
        ownPullRequests: own.filter(isRenderableArtifact),
        childSessions: children.map((session, index) => ({
          session,
          pullRequests: (ofChildren[index] ?? noArtifacts).filter(isRenderableArtifact)
        }))
      }),
    [own, children, ofChildren]
  )
}
