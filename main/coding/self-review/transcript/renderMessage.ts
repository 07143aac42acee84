/*
 * Turns one message of a session into Markdown: a heading with the role and, where known, the
 * time, then a paragraph for each chunk that has something to say. An empty string means "leave
 * this out" at both levels, for a chunk and for the whole message. Tool input, tool results and
 * subagent tasks are clipped, while spoken text stays whole.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { pluginMentionText } from "#shared/service/code/pluginMentionText.ts"
import { clip } from "../clip.ts"

/** In characters, of what tools were given and what they answered. */
const MAX_CALL_LENGTH = 600

/** Empty for a message that says nothing. */
export function renderMessage({
  role,
  createdAt,
  contentChunks,
  turnError
}: CodeSessionMessage): string {
  const parts = contentChunks.map(renderChunk).filter(Boolean)
  if (turnError) parts.push(`Turn error: ${turnError.message}`)
  if (parts.length === 0) return ""
  const heading = createdAt === undefined ? `## ${role}` : `## ${role} · ${createdAt}`
  return [heading, ...parts].join("\n\n")
}

function renderChunk(chunk: ContentChunk): string {
  switch (chunk.type) {
    case "text":
      return chunk.text.trim()
    case "tool_call":
      return renderToolCall(chunk)
    case "subagent_task":
      return `Subagent ${chunk.agent} (${chunk.state}): ${clip(chunk.task, MAX_CALL_LENGTH)}`
    case "turn_error":
      return `Turn error: ${chunk.message}`
    case "compaction":
      return "[The conversation was compacted here]"
    case "plugin_mention":
      return pluginMentionText(chunk)
    // Kinds without a case, such as "summary", are dropped by the filter in renderMessage.
    default:
      return ""
  }
}

function renderToolCall(call: ChunkOf<"tool_call">): string {
  const { name, startTime, endTime, publicArguments, publicResult } = call
  // Compared with null because a start of 0 is valid: 0 to 2600 milliseconds gives ", 3s".
  const duration =
    startTime != null && endTime != null ? `, ${Math.round((endTime - startTime) / 1000)}s` : ""
  // JSON.stringify gives undefined for missing arguments, hence the fallback to an empty text
  // below.
  const given =
    typeof publicArguments === "string" ? publicArguments : JSON.stringify(publicArguments)
  const result = clip(textOf(publicResult), MAX_CALL_LENGTH)
  const line = `Tool ${name} (${outcomeOf(call)}${duration}): ${clip(given ?? "", MAX_CALL_LENGTH)}`
  return result === "" ? line : `${line}\nResult: ${result}`
}

/**
 * The order decides: an interrupted call that was also denied is "interrupted", and a denied one
 * that failed is "denied by the user".
 */
function outcomeOf({ isInterrupted, confirmationStatus, success }: ChunkOf<"tool_call">): string {
  if (isInterrupted) return "interrupted"
  if (confirmationStatus === "denied") return "denied by the user"
  // A call that does not say whether it succeeded counts as ok.
  return success === false ? "failed" : "ok"
}

function textOf(result: unknown): string {
  if (typeof result === "string") return result
  if (!Array.isArray(result)) return ""
  return result
    .flatMap((block: unknown) =>
      isRecord(block) && typeof block["text"] === "string" ? block["text"] : []
    )
    .join("\n")
}
