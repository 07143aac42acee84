import { QueryClientContext, type QueryClient } from "@tanstack/react-query"
import { useCallback, useContext, useSyncExternalStore } from "react"
import type { UserSession } from "#shared/service/session.ts"
import { USER_SESSION_QUERY_KEY } from "./userSessionQuery.ts"

const unsubscribe = () => {}

/** Whether the organization has the palette for everything. Also outside of the signed-in pages. */
export function useOmnibarFlag(): boolean {
  const queryClient = useContext(QueryClientContext)
  const subscribe = useCallback(
    (onChange: () => void) => queryClient?.getQueryCache().subscribe(onChange) ?? unsubscribe,
    [queryClient]
  )
  return useSyncExternalStore(subscribe, () => readFlag(queryClient))
}

/** As the page's readers of the session see it: overrides count. */
export function readFlag(queryClient: QueryClient | undefined): boolean {
  const session = queryClient?.getQueryData<UserSession>(USER_SESSION_QUERY_KEY)
  if (!queryClient || !session) return false
  const { select } = queryClient.getQueryDefaults(USER_SESSION_QUERY_KEY) as {
    readonly select?: (session: UserSession) => UserSession
  }
  const { featureFlags } = (select?.(session) ?? session).organization
  return featureFlags["cmdk_omnibar"] === true
}
