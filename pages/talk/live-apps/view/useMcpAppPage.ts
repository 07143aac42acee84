/*
 * Loads an app's page in two steps: one query asks the service for the resource, and a second
 * fetches the HTML from the URL found there. The sandbox URL comes from the resource's domain and
 * csp. Both steps end in one result with one failure flag and one retry.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { type McpAppPage, useSandboxUrl } from "../../../parts/live-app-host/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  toReadUiResourceInput,
  getMcpAppProvider,
  type McpAppPart
} from "../../message-model/index.ts"

export interface McpAppPageRead {
  /** Null until it is there. */
  readonly page: McpAppPage | null
  readonly sandboxUrl: string | undefined
  readonly hasFailed: boolean
  /** Asks again for what has failed. */
  readonly retry: () => void
}

/** Reads the page of an app from its server. It stays the same object while nothing has changed. */
export function useMcpAppPage(part: McpAppPart, chatId: string | undefined): McpAppPageRead {
  const { uri, toolCall } = part
  const provider = getMcpAppProvider(part)
  const input = toReadUiResourceInput({ chatId, provider, toolCallId: toolCall.id, uri })
  const resource = useQuery(
    procedureUtils.integrations.readUiResource.queryOptions(input, { staleTime: Infinity }),
    queryClient
  )
  const { htmlUrl, csp, permissions, domain } = resource.data ?? {}
  const html = useQuery(
    {
      queryKey: ["app page", htmlUrl, resource.dataUpdatedAt],
      // The URL is there, since the query is disabled without it. The key also holds the time of
      // the resource, so a resource read anew fetches its HTML anew.
      queryFn: ({ signal }) => readPage(htmlUrl!, signal),
      enabled: htmlUrl !== undefined,
      staleTime: Infinity,
      // Some pages are large, and few are shown again.
      gcTime: 60_000,
      // Keeps the former HTML on show while a new key loads.
      placeholderData: (last: string | undefined) => last
    },
    queryClient
  )
  const sandboxUrl = useSandboxUrl(domain, csp)
  const page = useMemo(
    () => (html.data === undefined ? null : ({ html: html.data, csp, permissions } as McpAppPage)),
    [html.data, csp, permissions]
  )
  // Without this, a resource that yields no sandbox URL would look like endless loading.
  const hasNoPlace = resource.isSuccess && sandboxUrl === undefined
  return {
    page,
    sandboxUrl,
    hasFailed: resource.isError || html.isError || hasNoPlace,
    // Repeats only the HTML step if that failed, otherwise the resource.
    retry: () => void (html.isError ? html : resource).refetch()
  }
}

async function readPage(url: string, signal: AbortSignal): Promise<string> {
  // `fetch` does not reject on a status such as 404, so the check below makes it a failure.
  const response = await fetch(url, { signal })
  if (!response.ok) throw new Error(`The app's page could not be read: ${response.status}`)
  return response.text()
}
