import { QueryObserver, useQuery, useQueryClient } from "@tanstack/react-query"
import { use } from "react"
import type { UserSession } from "#shared/service/session.ts"
import { procedureUtils } from "../../query/index.ts"
import { accountStaleTime } from "../accountStaleTime.ts"
import { SessionContext, type SessionState } from "./SessionProvider.tsx"

/** Suspends until the session of somebody who is signed in is there. */
export function useSessionQuery(): SessionState & { readonly session: UserSession | undefined } {
  const state = use(SessionContext)
  if (!state) throw new Error("useSession must be used within a SessionProvider")
  const queryClient = useQueryClient()
  const options = {
    ...procedureUtils.user.session.queryOptions(undefined, { staleTime: accountStaleTime }),
    enabled: state.isAuthenticated,
    // An old session is better than none.
    throwOnError: (_error: unknown, query: { readonly state: { readonly data?: unknown } }) =>
      query.state.data === undefined
  }
  const { data: session } = useQuery(options)
  if (state.isAuthenticated && !session) {
    // `useSuspenseQuery` does the same, but cannot be told to ask for nothing.
    const observer = new QueryObserver(queryClient, options)
    throw observer.fetchOptimistic(queryClient.defaultQueryOptions(options)).catch(() => {})
  }
  return { ...state, session }
}
