import type { CodeSession, NewSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys, type CodeProcedures } from "../../../service/code-procedures/index.ts"
import { queryClient, readRetryDelayMs, shouldRetryRead } from "../../../service/query/index.ts"
import {
  findSessionInCache,
  applySessionCacheUpdateWithRollback,
  rollbackSessionCacheUpdate,
  isOptimisticSessionId,
  replaceSessionInCache,
  createOptimisticSession
} from "../../session-records/index.ts"

export interface SessionStart {
  /** As the page shows it until the service has made it. */
  readonly session: CodeSession
  /** Rejects when the service does not make it. The lists know nothing of it then. */
  readonly created: Promise<CodeSession>
}

/** Begins a session. Its key makes it the same one, however often it is asked for. */
export function createSession({ sessions }: CodeProcedures, request: NewSession): SessionStart {
  const { projectId, idempotencyKey, hostKind, agentName } = request
  const session = createOptimisticSession(projectId, idempotencyKey, hostKind, agentName)
  const update = applySessionCacheUpdateWithRollback(queryClient, {
    operation: "add",
    data: { session }
  })
  const mutation = queryClient
    .getMutationCache()
    .build<CodeSession, unknown, NewSession, unknown>(queryClient, {
      ...(sessions.create.mutationOptions() as object),
      retry: shouldRetryRead,
      retryDelay: readRetryDelayMs
    })
  const create = async () => {
    try {
      const answer = await mutation.execute(request)
      // What the service has told of the session meanwhile is newer than its answer.
      const made = findSessionInCache(queryClient, answer.id) ?? answer
      replaceSessionInCache(queryClient, session.id, made)
      return made
    } catch (error) {
      rollbackSessionCacheUpdate(queryClient, update)
      // Only the answer was lost when the lists tell of it.
      const made = findSessionInCache(queryClient, session.id)
      if (made && !isOptimisticSessionId(made.id)) return made
      throw error
    }
  }
  return { session, created: create() }
}

export const isSessionBeingMade = (idempotencyKey: string): boolean =>
  queryClient.isMutating({
    mutationKey: codeTrpcKeys.sessions.create.mutationKey(),
    predicate: ({ state }) =>
      (state.variables as NewSession | undefined)?.idempotencyKey === idempotencyKey
  }) > 0
