/*
 * Loads the artifacts of many sessions in batches and lets single rows read them from the query
 * cache. `useLoadSessionsArtifacts` asks, and `storeBatchedSessionArtifacts` splits each answer
 * into one cache entry per session. The reading hooks watch those same entries with their queries
 * disabled, so they show an empty list until somebody has filled them.
 */
import { useQueries, useQuery } from "@tanstack/react-query"
import { useMemo, useState } from "react"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { useCodeTRPC, useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"
import { useHasCodeFeature } from "../useHasCodeFeature.ts"
import { isRenderableArtifact, storeBatchedSessionArtifacts } from "./pullRequests.ts"

/**
 * One shared array, so that a session without data gives the same reference each time and the
 * `useMemo` below is not run again for nothing.
 */
const noArtifacts: readonly SessionArtifact[] = []

/** What the page knows already. It asks nobody. */
export function useCachedSessionArtifacts(sessionId: string): readonly SessionArtifact[] {
  const { sessions } = useCodeTRPC()
  const { data } = useQuery(
    sessions.listArtifacts.queryOptions({ sessionId }, { enabled: false }),
    queryClient
  )
  return data?.artifacts ?? noArtifacts
}

/** The same for each of some sessions, such as those that came of one. */
export function useStartedSessionsArtifacts(
  sessionIds: readonly string[]
): readonly (readonly SessionArtifact[])[] {
  const { sessions } = useCodeTRPC()
  return useQueries(
    {
      queries: sessionIds.map((sessionId) =>
        sessions.listArtifacts.queryOptions({ sessionId }, { enabled: false })
      ),
      combine: (queries) => queries.map(({ data }) => data?.artifacts ?? noArtifacts)
    },
    queryClient
  )
}

export function useSessionPullRequests(sessionId: string): readonly SessionArtifact[] {
  const hasArtifacts = useHasCodeFeature("artifacts")
  const artifacts = useCachedSessionArtifacts(sessionId)
  return useMemo(
    () => (hasArtifacts ? artifacts.filter(isRenderableArtifact) : noArtifacts),
    [hasArtifacts, artifacts]
  )
}

/** So many sessions are asked for at once. */
const BATCH_SIZE = 100
const staleTimeMs = 5 * 60_000

/** Reads what came of many sessions with few questions. The rows find it with `useCachedSessionArtifacts`. */
export function useLoadSessionsArtifacts(sessionIds: readonly string[]): void {
  const { sessions } = useCodeTRPC()
  const client = useCodeTRPCClient()
  const hasArtifacts = useHasCodeFeature("artifacts")
  // Without the feature no session is added, so no new batch is asked for.
  const batches = useBatches(hasArtifacts ? sessionIds : [])
  useQueries(
    {
      queries: batches.map((batch) => ({
        queryKey: sessions.listArtifactsBySessions.queryKey({ sessionIds: [...batch] }),
        async queryFn({ signal }: { readonly signal: AbortSignal }) {
          // Taken before asking, not after. If a session's own entry was updated at this moment or
          // later, it is at least as new as this answer, and storing leaves it alone.
          const requestedAt = Date.now()
          const input = { sessionIds: [...batch] }
          const answer = await client.sessions.listArtifactsBySessions.query(input, { signal })
          storeBatchedSessionArtifacts(queryClient, { ...input, ...answer, requestedAt })
          return answer
        },
        staleTime: staleTimeMs
      }))
    },
    queryClient
  )
}

/** Who joins later gets a batch of its own, so that nobody is asked for again. */
function useBatches(sessionIds: readonly string[]): readonly (readonly string[])[] {
  const [batches, setBatches] = useState<readonly (readonly string[])[]>([])
  const known = new Set(batches.flat())
  // Sessions with an optimistic id are passed over. Once a real id is in the list, it counts as
  // missing and joins a batch.
  const missing = sessionIds.filter((id) => !known.has(id) && !isOptimisticSessionId(id))
  if (missing.length === 0) return batches
  // With 250 missing there are three batches, of 100, 100 and 50.
  const count = Math.ceil(missing.length / BATCH_SIZE)
  const added = Array.from({ length: count }, (_, index) =>
    missing.slice(index * BATCH_SIZE, (index + 1) * BATCH_SIZE)
  )
  // Old batches stay as they are, even when their sessions leave the list: their ids are part of
  // the query key, so regrouping them would ask for everything again.
  const next = [...batches, ...added]
  // Set while rendering, so React renders again at once. Then all of these ids are known, nothing
  // is missing, and the state is returned unchanged.
  setBatches(next)
  return next
}
