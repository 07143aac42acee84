import type { AppRouteContext } from "../../../service/routes/index.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"
import {
  sessionByIdQueryOptions,
  sessionMessagesInfiniteQueryOptions,
  type CodeSessionProcedures
} from "./sessionReads.ts"

export interface SessionRouteContext extends Pick<AppRouteContext, "queryClient"> {
  readonly access?: Pick<AppRouteContext["access"], "settings"> | undefined
  readonly codeProcedures?: CodeSessionProcedures | undefined
}

/** Lets a session's data come while its page already opens. */
export function loadSessionPage(
  { access, codeProcedures, queryClient }: SessionRouteContext,
  sessionId: string
): void {
  if (!access?.settings.oskaCodeWebEnabled.value || !codeProcedures) return
  if (!sessionId || isOptimisticSessionId(sessionId)) return
  void queryClient.prefetchQuery(sessionByIdQueryOptions(codeProcedures, { id: sessionId }))
  const messages = sessionMessagesInfiniteQueryOptions(codeProcedures, sessionId)
  // One that is there may be long, and all of it would be read again.
  if (queryClient.getQueryData(messages.queryKey) === undefined) {
    void queryClient.prefetchInfiniteQuery(messages)
  }
}
