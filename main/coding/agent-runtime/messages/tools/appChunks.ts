import { McpToolOutputSchema } from "#shared/desktop/agent-runtime/effects.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import type { EntryOf } from "../Entry.ts"

type Effect = EntryOf<"effect">

/** How the runtime calls the use of an MCP server's tool. */
const MCP_TOOL_KIND: string = "mcp_tool"

/** The app that shows what a tool of an MCP server has given. Few have one. */
export function appChunks(entry: Effect): readonly ChunkOf<"mcp_app_resource">[] {
  const { app } = readOutput(entry) ?? {}
  if (!app) return []
  const { server, resourceUri: uri } = app
  const { pluginName } = entry.detail
  const provider =
    pluginName === undefined
      ? { type: "mcp_server" as const, server }
      : { type: "plugin" as const, pluginName, server }
  return [{ type: "mcp_app_resource", toolCallId: entry.id, uri, integrationId: server, provider }]
}

/** An app reads more than the text that the agent gets. */
export function withAppResult(chunk: ContentChunk, entry: Effect): ContentChunk {
  const { app, structuredContent, _meta } = readOutput(entry) ?? {}
  if (!app || chunk.type !== "tool_call") return chunk
  return {
    ...chunk,
    integration: { name: app.server },
    publicMetadata: {
      ...chunk.publicMetadata,
      mcp_meta: { structuredContent, _meta }
    }
  }
}

const readOutput = ({ detail, state }: Effect) =>
  detail.kind === MCP_TOOL_KIND && state.status === "completed"
    ? McpToolOutputSchema.safeParse(state.output).data
    : undefined
