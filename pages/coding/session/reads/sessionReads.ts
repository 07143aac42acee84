/*
 * Describes the two reads of a session that a route can start before its page is drawn: the
 * session itself and its messages, page by page. Both go through the route helpers, which give
 * them the types that loaders work with.
 */
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { CodeProcedures } from "../../../service/code-procedures/index.ts"
import {
  routeListRead,
  routeRead,
  type RouteListRead,
  type RouteRead
} from "../../../service/routes/index.ts"

/** What a route asks of the code service's procedures. */
export type CodeSessionProcedures = Pick<CodeProcedures, "sessions">

export const sessionByIdQueryOptions = (
  procedures: CodeSessionProcedures,
  input: { readonly id: string }
): RouteRead<CodeSession> => routeRead(procedures.sessions.byId.queryOptions(input))

/**
 * Each page names the cursor of the next one. A null cursor tells the query that there are no more
 * pages.
 */
export const sessionMessagesInfiniteQueryOptions = (
  procedures: CodeSessionProcedures,
  sessionId: string
): RouteListRead<SessionMessagesPage> =>
  routeListRead(
    procedures.sessions.messages.infiniteQueryOptions(
      { sessionId },
      { getNextPageParam: ({ nextCursor }) => nextCursor }
    )
  )

interface SessionMessagesPage {
  /** The newest first. */
  readonly messages: CodeSessionMessage[]
  readonly nextCursor: string | null
}
