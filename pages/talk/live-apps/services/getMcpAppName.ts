/*
 * Picks the name to show for an app, from its plugin or else from the integration of its tool
 * call, with the caller's default as the last resort.
 */
import { getMcpAppProvider, type McpAppPart } from "../../message-model/index.ts"
import { getIntegrationDisplayName } from "../../steps/index.ts"

export interface McpAppNameOptions {
  /** For an app of which nothing is known. */
  readonly defaultName: string
  readonly locale: string
  readonly part: McpAppPart
  readonly pluginDisplayName?: string | undefined
}

export function getMcpAppName({
  defaultName,
  locale,
  part,
  pluginDisplayName
}: McpAppNameOptions): string {
  const provider = getMcpAppProvider(part)
  if (provider.type === "plugin") {
    return pluginDisplayName?.trim() || provider.pluginName || defaultName
  }
  const { displayName, name } = part.toolCall.integration ?? {}
  // A blank display name still takes this branch: " " with the name "mail" gives "mail" as it is,
  // without getIntegrationDisplayName.
  if (typeof displayName === "string") return displayName.trim() || name || defaultName
  if (!name) return defaultName
  return getIntegrationDisplayName({ displayName, integrationName: name, locale })
}
