import type { ChunkOf } from "#shared/records/chat/index.ts"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"

/** An app that shows what a tool call has done. */
export interface McpAppPart {
  readonly type: "mcp_app_resource"
  /** Of its page. */
  readonly uri: string
  readonly integrationId: string
  readonly toolCall: ChunkOf<"tool_call">
  /** Absent for a connected service. */
  readonly provider?: AppProvider | undefined
}

export const getMcpAppProvider = ({
  provider,
  integrationId
}: Pick<McpAppPart, "provider" | "integrationId">): AppProvider =>
  provider ?? { type: "connector", integrationId }
