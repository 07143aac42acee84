import { IntegrationToolCallMetadataSchema } from "#shared/records/mcp-apps/integrationToolCall.ts"
import type { CodeMcpAppPart } from "../session/index.ts"

/** What an app gets to see of its call: of the metadata, only what its server has said. */
export function toBridgeToolCall({
  toolCall,
  status
}: Pick<CodeMcpAppPart, "toolCall" | "status">): CodeMcpAppPart["toolCall"] {
  if (status !== "completed") return toolCall
  const { publicMetadata, ...call } = toolCall
  const { data } = IntegrationToolCallMetadataSchema.safeParse(publicMetadata)
  return data ? { ...call, publicMetadata: data } : call
}
