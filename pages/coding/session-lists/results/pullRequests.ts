import type { QueryClient } from "@tanstack/react-query"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"

/** A kind that somebody newer has thought of can't be drawn. */
export const isRenderableArtifact = ({ kind }: Pick<SessionArtifact, "kind">): boolean =>
  kind === "pull_request"

/** The pull requests of a session, and those of what came of it that it does not have itself. */
export function sessionTreePullRequests(
  ownArtifacts: readonly SessionArtifact[],
  childArtifacts: readonly (readonly SessionArtifact[])[]
): readonly SessionArtifact[] {
  const own = ownArtifacts.filter(isRenderableArtifact)
  const keys = new Set(own.map(({ externalKey }) => externalKey))
  const ofChildren = childArtifacts.flat().filter((artifact) => {
    if (!isRenderableArtifact(artifact) || keys.has(artifact.externalKey)) return false
    keys.add(artifact.externalKey)
    return true
  })
  return [...own, ...ofChildren]
}

export interface ArtifactsBatch {
  readonly sessionIds: readonly string[]
  readonly artifacts: readonly SessionArtifact[]
  /** In milliseconds since the epoch. */
  readonly requestedAt: number
}

/** Gives each session its part of an answer, unless it was asked for by itself meanwhile. */
export function storeBatchedSessionArtifacts(
  cache: QueryClient,
  { sessionIds, artifacts, requestedAt }: ArtifactsBatch
): void {
  const bySession = Map.groupBy(artifacts, ({ sessionId }) => sessionId)
  for (const sessionId of sessionIds) {
    const queryKey = codeTrpcKeys.sessions.listArtifacts.queryKey({ sessionId })
    if ((cache.getQueryState(queryKey)?.dataUpdatedAt ?? 0) >= requestedAt) continue
    cache.setQueryData(queryKey, { artifacts: bySession.get(sessionId) ?? [], nextCursor: null })
  }
}
