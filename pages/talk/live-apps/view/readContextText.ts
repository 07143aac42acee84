import type { McpUiUpdateModelContextRequest } from "@modelcontextprotocol/ext-apps/app-bridge"
import type { McpTextContent } from "#shared/records/mcp-apps/integrationToolCall.ts"

/** What the model can read of an app's context. Some apps tell it as data alone. */
export function readContextText({
  content = [],
  structuredContent
}: McpUiUpdateModelContextRequest["params"]): McpTextContent[] {
  const texts = content.flatMap((block) =>
    block.type === "text" ? [{ type: "text" as const, text: block.text }] : []
  )
  if (texts.length > 0 || !structuredContent) return texts
  return [{ type: "text", text: JSON.stringify(structuredContent) }]
}
