import { useMutationState } from "@tanstack/react-query"
import { useEffect, useEffectEvent } from "react"
import type { CodeSession, NewSession } from "#shared/service/code/sessions.ts"
import { findPageOfStart } from "../../../coding/composer/index.ts"
import { getSessionHref } from "../../../coding/session-lists/index.ts"
import {
  findSessionInCache,
  isSessionReferencedById,
  getOptimisticSessionId,
  isOptimisticSessionId
} from "../../../coding/session-records/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { codeTrpcKeys, useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import {
  getSessionIdFromPathname,
  useAppNavigationActions,
  useAppNavigationLocationGetter,
  type CodeSessionParams
} from "../../../service/navigation/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/**
 * For the page of a session. One that has begun on this page has an id of this page at first: its address takes
 * the service's id as soon as there is one, and nothing else changes. Of a session that was not made, the
 * message is in the composer again that it came from, and there the address leads.
 */
export function useNewSessionAddress({ projectId, sessionId }: CodeSessionParams): void {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const account = useSession()?.session
  const { sessions } = useCodeTRPCClient()
  const request = useMutationState(
    {
      filters: {
        mutationKey: codeTrpcKeys.sessions.create.mutationKey(),
        predicate: ({ state }) => {
          const { idempotencyKey } = (state.variables ?? {}) as Partial<NewSession>
          return (
            idempotencyKey !== undefined && getOptimisticSessionId(idempotencyKey) === sessionId
          )
        }
      },
      select: ({ state: { status, data } }) => ({ status, made: data as CodeSession | undefined })
    },
    queryClient
  ).at(-1)

  /** The session may be there without an answer: after a restart nobody remembers the request. */
  const findMade = useEffectEvent(async (): Promise<CodeSession | undefined> => {
    const known = findSessionInCache(queryClient, sessionId, projectId)
    if (known && !isOptimisticSessionId(known.id)) return known
    if (request) return undefined
    const { items } = await sessions.list.query({ projectId })
    return items.find((session) => isSessionReferencedById(session, sessionId))
  })
  const follow = useEffectEvent(async () => {
    const made = request?.made ?? (await findMade().catch(() => undefined))
    const href = made ? getSessionHref(made) : await findPageOfStart(account, sessionId)
    const { pathname, queryString } = getLocation()
    // The user may have gone on meanwhile.
    if (getSessionIdFromPathname(pathname) !== sessionId) return
    replace(made && queryString ? `${href}?${queryString}` : href)
  })
  const isWaiting = !isOptimisticSessionId(sessionId) || request?.status === "pending"
  const decidedId = isWaiting ? null : sessionId
  useEffect(() => {
    if (decidedId) void follow()
  }, [decidedId])
}
