import type { CodeProcedures } from "../../../service/code-procedures/index.ts"

/** What a route asks of the code service's procedures. */
export type CodeSessionProcedures = Pick<CodeProcedures, "sessions">

export const sessionByIdQueryOptions = (
  procedures: CodeSessionProcedures,
  input: { readonly id: string }
) => procedures.sessions.byId.queryOptions(input)

export const sessionMessagesInfiniteQueryOptions = (
  procedures: CodeSessionProcedures,
  sessionId: string
) => procedures.sessions.messages.infiniteQueryOptions({ sessionId })

const optimisticPrefix = "optimistic-"

/** Of a session that the page has made, and the service does not know yet. */
export const makeOptimisticSessionId = (): string => `${optimisticPrefix}${crypto.randomUUID()}`
export const isOptimisticSessionId = (sessionId: string): boolean =>
  sessionId.startsWith(optimisticPrefix)
