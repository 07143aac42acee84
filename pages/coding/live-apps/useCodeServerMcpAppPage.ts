/*
 * Reads an app's page once through a query that stays off without a target, and derives the
 * sandbox address from the domain and csp in the answer.
 */
import { useMemo } from "react"
import { useSandboxUrl } from "../../parts/live-app-host/index.ts"
import { useCodeQuery } from "../../service/code-procedures/index.ts"
import type { McpAppPageRead } from "../../talk/live-apps/index.ts"
import type { ServerMcpAppTarget } from "./useCodeServerMcpApp.ts"

/** Reads the page of an app from a server on the machine of its session. */
export function useCodeServerMcpAppPage(
  target: ServerMcpAppTarget | undefined,
  uri: string
): McpAppPageRead {
  const { sessionId = "", server = "" } = target ?? {}
  const { data, isError, isSuccess, refetch } = useCodeQuery(
    ({ sessions }) => sessions.readMcpAppUiResource.queryOptions({ sessionId, server, uri }),
    { isEnabled: target !== undefined, staleTime: Infinity }
  )
  const { html, csp, permissions, domain } = data ?? {}
  const sandboxUrl = useSandboxUrl(domain, csp)
  // The same object is handed on while its three fields are unchanged, so a new render alone gives
  // no new page.
  const page = useMemo(
    () => (html === undefined ? null : { html, csp, permissions }),
    [html, csp, permissions]
  )
  // A missing sandboxUrl counts as a failure only once the read has succeeded.
  return {
    page,
    sandboxUrl,
    hasFailed: isError || (isSuccess && sandboxUrl === undefined),
    retry: () => void refetch()
  }
}
