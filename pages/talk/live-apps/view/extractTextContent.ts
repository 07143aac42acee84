import { logFailure } from "../../../base/telemetry/index.ts"
import type { TextRun } from "../../composer/index.ts"

interface McpContentBlock {
  readonly type: string
  readonly text?: string
}

/** What a message of an MCP app says, ready for the composer. */
export function extractTextContent(blocks: readonly McpContentBlock[]): TextRun[] {
  return blocks.flatMap(({ type, text }): TextRun[] => {
    if (type === "text" && text !== undefined) return [{ type: "text", content: text }]
    // Its pictures stay in the app.
    if (type !== "image") {
      logFailure("MCP onmessage: skipping unsupported content block type", type)
    }
    return []
  })
}
