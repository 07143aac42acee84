import { specTypeSchemas, type StandardSchemaV1Sync } from "@modelcontextprotocol/client"
import { useMemo } from "react"
import type { McpServerHandlers } from "../../parts/live-app-host/index.ts"
import { useCodeTRPCClient } from "../../service/code-procedures/index.ts"
import type { ServerMcpAppTarget } from "./useCodeServerMcpApp.ts"

/** Lets an app speak with its own server, on the machine of its session. Absent without a whole target. */
export function useCodeServerMcpAppHandlers({
  sessionId,
  server
}: Partial<ServerMcpAppTarget>): McpServerHandlers | undefined {
  const { sessions } = useCodeTRPCClient()
  return useMemo(() => {
    if (!sessionId || !server) return undefined
    const target = { sessionId, server }
    return {
      async callTool({ name: toolName, arguments: input = {} }) {
        const call = { ...target, toolName, arguments: input }
        return read(specTypeSchemas.CallToolResult, await sessions.callMcpAppTool.mutate(call))
      },
      async readResource({ uri }) {
        const answer = await sessions.readMcpAppResource.query({ ...target, uri })
        return read(specTypeSchemas.ReadResourceResult, answer)
      },
      // The session tells of no others than those that the app knows.
      listResources: async () => ({ resources: [] }),
      listResourceTemplates: async () => ({ resourceTemplates: [] })
    }
  }, [sessions, sessionId, server])
}

/** An answer of another shape is a failure, and the app hears of it. */
function read<Answer>(schema: StandardSchemaV1Sync<unknown, Answer>, answer: unknown): Answer {
  const result = schema["~standard"].validate(answer)
  if (result.issues) throw new Error("The server has answered in a way that nobody understands")
  return result.value
}
