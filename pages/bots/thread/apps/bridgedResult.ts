/*
 * Sorts a tool's result by its shape into the fields from which useAppThread builds the answer for
 * an app.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"

type BridgedResult = Pick<ChunkOf<"tool_call">, "publicResult" | "publicMetadata">

/** What a tool gave, as apps get it: words, and an object also as itself. */
export function bridgedResult(result: unknown): BridgedResult {
  if (result === null || result === undefined) return {}
  if (typeof result === "string" || isContentBlocks(result)) return { publicResult: result }
  const publicResult = JSON.stringify(result)
  // Arrays are kept out of the structured content, so they go as JSON text alone.
  return isRecord(result) && !Array.isArray(result)
    ? { publicResult, publicMetadata: { mcp_meta: { structuredContent: result } } }
    : { publicResult }
}

/**
 * An empty array needs the length check, since every holds for it. It becomes the text "[]".
 */
const isContentBlocks = (value: unknown): boolean =>
  Array.isArray(value) &&
  value.length > 0 &&
  value.every((block) => isRecord(block) && typeof block["type"] === "string")
