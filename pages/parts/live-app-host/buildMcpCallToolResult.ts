/*
 * Turns the public result of a tool call into the protocol's form: text blocks are kept, other
 * blocks are dropped and logged, and metadata is added where it can be parsed.
 */
import type { CallToolResult } from "@modelcontextprotocol/client"
import {
  convertIntegrationToolCallResult,
  IntegrationToolCallMetadataSchema,
  type McpTextContent
} from "#shared/records/mcp-apps/integrationToolCall.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import type { McpToolCall } from "./McpToolCall.ts"

/** The result of a chat's tool call as its server gave it, but for pictures and files. */
export function buildMcpCallToolResult({
  publicResult,
  publicMetadata
}: Pick<McpToolCall, "publicResult" | "publicMetadata">): CallToolResult {
  // An object such as { rows: 3 } becomes an empty list, so it yields no content and no log entry
  // either.
  const isReadable = typeof publicResult === "string" || Array.isArray(publicResult)
  const { content, filtered } = filterToMcpTextContent(
    isReadable ? (publicResult as string | readonly unknown[]) : []
  )
  // safeParse does not throw: metadata of another shape comes out undefined, and the texts are
  // still sent.
  const { data: metadata } = IntegrationToolCallMetadataSchema.safeParse(publicMetadata)
  if (filtered.length > 0) {
    logFailure("Non-text content filtered from MCP tool result", { filtered })
  }
  return convertIntegrationToolCallResult({ content, metadata })
}

export function filterToMcpTextContent(input: string | readonly unknown[]): {
  readonly content: readonly McpTextContent[]
  readonly filtered: readonly unknown[]
} {
  if (typeof input === "string") return { content: [{ type: "text", text: input }], filtered: [] }
  return {
    content: input.filter(isTextContent),
    filtered: input.filter((block) => !isTextContent(block))
  }
}

function isTextContent(block: unknown): block is McpTextContent {
  // Null would throw when destructured, hence the empty object. A number or a string has no type
  // property and fails the test below.
  const { type, text } = (block ?? {}) as { readonly type?: unknown; readonly text?: unknown }
  return type === "text" && typeof text === "string"
}
