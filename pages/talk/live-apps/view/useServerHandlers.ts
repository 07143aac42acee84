/*
 * Turns the requests of an app into service calls for one provider. Tool calls go through the
 * shared store, which is given a way to send and a way to learn whether the tool only reads.
 * Resources are read and listed directly. Failures of these calls pass through `refuse`, so the
 * app gets a host error.
 */
import type {
  CallToolResult,
  ListResourcesResult,
  ListToolsResult,
  ReadResourceResult
} from "@modelcontextprotocol/client"
import { useMemo } from "react"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"
import type { McpServerHandlers } from "../../../parts/live-app-host/index.ts"
import { apiWithoutReact, queryClient, procedureUtils } from "../../../service/query/index.ts"
import { toMcpAppHostError } from "../services/McpAppHostError.ts"
import { useToolCallStore } from "../services/McpAppToolCallsProvider.tsx"

/** Lets an app speak with its own server, through the service. */
export function useServerHandlers(provider: AppProvider): McpServerHandlers {
  const store = useToolCallStore()
  // Gives the same object while provider and store stay, so that memos built on it hold.
  return useMemo(() => {
    const { integrations } = apiWithoutReact
    // The tool list is cached per provider and does not go stale. A tool that is not listed, or
    // has no hint, counts as one that may write.
    const isReadOnly = async (toolName: string): Promise<boolean> => {
      const answer = await queryClient.fetchQuery(
        procedureUtils.integrations.listTools.queryOptions({ provider }, { staleTime: Infinity })
      )
      const { tools } = answer as unknown as ListToolsResult
      return tools.some(({ name, annotations }) => name === toolName && annotations?.readOnlyHint)
    }
    return {
      callTool: ({ name, arguments: input = {} }) =>
        store
          .callTool<CallToolResult>({
            integrationId: provider.integrationId ?? provider.pluginName,
            params: { name, arguments: input },
            // Passed as a function, so nothing is sent until the store calls it.
            send: async () =>
              (await integrations.callTool.mutate({
                provider,
                name,
                arguments: input
              })) as CallToolResult,
            isReadOnly: () => isReadOnly(name)
          })
          .catch(refuse),
      readResource: ({ uri }) =>
        integrations.readResource
          .query({ provider, uri })
          .then((answer) => answer as unknown as ReadResourceResult, refuse),
      listResources: () =>
        integrations.listResources
          .query({ provider })
          .then((answer) => answer as unknown as ListResourcesResult, refuse),
      // Answered here with an empty list, without asking the service.
      listResourceTemplates: async () => ({ resourceTemplates: [] })
    }
  }, [provider, store])
}

function refuse(error: unknown): never {
  throw toMcpAppHostError(error)
}
