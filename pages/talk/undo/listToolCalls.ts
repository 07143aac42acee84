import type { ChatMessage, ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"

export type ToolCall = ChunkOf<"tool_call">

/** In the order in which the messages have them. */
export const listToolCalls = (messages: readonly ChatMessage[]): readonly ToolCall[] =>
  messages.flatMap(({ contentChunks }) => contentChunks?.filter(isToolCall) ?? [])

const isToolCall = (chunk: ContentChunk): chunk is ToolCall => chunk.type === "tool_call"
