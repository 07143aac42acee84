/*
 * Loads an app's page with a query, works out its sandbox URL from the page's domain and csp, and
 * gives both along with a failure flag and a retry.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { AppTool } from "#shared/service/bots/plugins.ts"
import { useSandboxUrl, type McpAppPage } from "../../../parts/live-app-host/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { McpAppPageRead } from "../../../talk/live-apps/index.ts"
import { useDadiVudTRPC } from "../../procedures/index.ts"

/** The page of an app that a bot's plugin has brought. It stays the same object while nothing has changed. */
export function useBotAppPage(
  botId: string,
  { pluginId, version, server, tool }: Omit<AppTool, "title">
): McpAppPageRead {
  const { plugins } = useDadiVudTRPC()
  // Age never makes a page stale. The version is part of the input, so another version is a query
  // of its own.
  const { data, isError, isSuccess, refetch } = useQuery(
    {
      ...plugins.appPage.queryOptions({ botId, pluginId, version, server, tool }),
      staleTime: Infinity
    },
    queryClient
  )
  const { html, csp, permissions, domain } = data ?? {}
  const sandboxUrl = useSandboxUrl(domain, csp)
  const page = useMemo(
    () => (html === undefined ? null : ({ html, csp, permissions } as McpAppPage)),
    [html, csp, permissions]
  )
  // A page that has loaded but gets no sandbox URL counts as failed too.
  return {
    page,
    sandboxUrl,
    hasFailed: isError || (isSuccess && sandboxUrl === undefined),
    retry: () => void refetch()
  }
}
