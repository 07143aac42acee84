import { useState } from "react"
import {
  findSessionInCache,
  getOptimisticSessionId,
  isOptimisticSessionId
} from "../../../coding/session-records/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** A session that has begun on this page is still the same conversation when the service names it. */
export function useConversationKey(sessionId: string): string {
  const [shown, setShown] = useState({ sessionId, key: sessionId })
  if (shown.sessionId === sessionId) return shown.key
  const isSame = isOptimisticSessionId(shown.sessionId) && wasCalled(sessionId, shown.sessionId)
  const next = { sessionId, key: isSame ? shown.key : sessionId }
  setShown(next)
  return next.key
}

function wasCalled(sessionId: string, optimisticId: string): boolean {
  const key = findSessionInCache(queryClient, sessionId)?.idempotencyKey
  return key !== undefined && getOptimisticSessionId(key) === optimisticId
}
