/*
 * Builds the source that says which app an interaction came from, and compares two sources field
 * by field to tell whether they mean the same app.
 */
import type { McpAppInteractionSource } from "#shared/records/mcp-apps/AppInteractions.ts"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"
import type { McpAppPart } from "../../message-model/index.ts"

export interface InteractionSourceOptions {
  readonly provider: AppProvider
  readonly toolCall: Pick<McpAppPart["toolCall"], "id" | "name" | "integration">
  readonly resourceUri: string
}

export function getMcpAppInteractionSource({
  provider,
  toolCall,
  resourceUri
}: InteractionSourceOptions): McpAppInteractionSource {
  // The provider's own id wins; the tool call's integration is asked only where the provider has
  // none.
  const integrationId = provider.integrationId ?? toolCall.integration?.id
  // A provider of type mcp_server is left out of the source. Two such sources then both have an
  // undefined provider, which counts as equal, and their integration fields decide.
  const isNamed = provider.type !== "mcp_server"
  return {
    toolCallId: toolCall.id,
    toolName: toolCall.name,
    ...(isNamed && { provider }),
    resourceUri,
    ...(integrationId !== undefined && { integrationId }),
    integrationName:
      (provider.type === "plugin" ? provider.pluginName : toolCall.integration?.name) ||
      toolCall.name
  }
}

export const isSameSource = (a: McpAppInteractionSource, b: McpAppInteractionSource): boolean =>
  a.toolCallId === b.toolCallId &&
  a.toolName === b.toolName &&
  isSameProvider(a.provider, b.provider) &&
  a.integrationId === b.integrationId &&
  a.integrationName === b.integrationName &&
  a.resourceUri === b.resourceUri

/** Servers that users have set up are told apart by their integration, never here. */
export function isSameProvider(a: AppProvider | undefined, b: AppProvider | undefined): boolean {
  // Two absent providers are the same; an absent one and a present one are not.
  if (!a || !b) return a === b
  if (a.type !== b.type) return false
  if (a.type === "connector") return a.integrationId === b.integrationId
  // Two providers of type mcp_server end here with false, even when one is compared with itself.
  return a.type === "plugin" && a.pluginName === b.pluginName
}
