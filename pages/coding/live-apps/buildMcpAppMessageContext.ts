/*
 * Turns what people did in apps into the context of a message: a readable summary and a list of
 * the apps behind it, both in the same order.
 */
import type { McpAppInteractionEntry } from "#shared/records/mcp-apps/AppInteractions.ts"
import type { MessageContext } from "#shared/service/code/content.ts"

/** What a message takes along of what people did in apps. */
export function buildMcpAppMessageContext(
  interactions: readonly Omit<McpAppInteractionEntry, "id">[]
): MessageContext | undefined {
  if (interactions.length === 0) return undefined
  // Sorting by call id makes the result independent of the order in which the apps spoke, and
  // works on a copy. Ids compare as strings, so "10" comes before "9".
  const entries = interactions.toSorted((one, other) =>
    one.source.toolCallId < other.source.toolCallId ? -1 : 1
  )
  return {
    summary: entries.map(describe).join("\n\n---\n\n"),
    source: {
      type: "mcp_app",
      apps: entries.map(toApp)
    }
  }
}

function toApp({ source }: Omit<McpAppInteractionEntry, "id">) {
  const { toolCallId, toolName, integrationName: appName, resourceUri, provider } = source
  // Only connectors pass on their integration id; for any other provider it is dropped, even if
  // the source has one.
  const { integrationId } = provider?.type === "connector" ? source : {}
  return {
    toolCallId,
    toolName,
    appName,
    resourceUri,
    ...(integrationId !== undefined && { integrationId })
  }
}

function describe({ source, interactions }: Omit<McpAppInteractionEntry, "id">): string {
  const { integrationName, toolName, toolCallId, resourceUri } = source
  const texts = interactions.flatMap(({ content }) => content.map(({ text }) => text))
  return [
    `${integrationName} — ${toolName}`,
    `Tool call: ${toolCallId}`,
    `Resource: ${resourceUri}`,
    "",
    texts.join("\n\n")
  ].join("\n")
}
