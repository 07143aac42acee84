/*
 * Turns reserved entries into request features, merging entries of the same source into one that
 * has all their interactions in order.
 */
import type {
  McpAppInteractionEntry,
  McpAppInteractionsFeature
} from "#shared/records/mcp-apps/AppInteractions.ts"

/** What a request tells the service of apps: each of them once. */
export function registerMcpAppInteractions(
  entries: readonly McpAppInteractionEntry[]
): McpAppInteractionsFeature[] {
  // Groups keep the order in which their sources first appear, and the first entry gives the
  // feature its id.
  const bySource = Map.groupBy(entries, ({ source }) => getSourceKey(source))
  return Array.from(bySource.values(), (group) => ({
    type: "feature",
    feature: {
      type: "mcp_app_interactions",
      id: group[0]!.id,
      source: group[0]!.source,
      interactions: group.flatMap(({ interactions }) => interactions)
    }
  }))
}

/**
 * An array fixes the order of the fields, and absent ones become null, so equal sources give equal
 * strings however their objects were built.
 */
const getSourceKey = ({ provider, ...source }: McpAppInteractionEntry["source"]): string =>
  JSON.stringify([
    source.toolCallId,
    source.toolName,
    source.resourceUri,
    source.integrationId,
    source.integrationName,
    provider?.type,
    provider?.integrationId,
    provider?.pluginName
  ])
