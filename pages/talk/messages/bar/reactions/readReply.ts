import type { ChatMessage } from "#shared/records/chat/index.ts"

/** What an answer has, as far as it matters for what can be wrong with it. */
export function readReply({ contentChunks }: Pick<ChatMessage, "contentChunks">) {
  const chunks = contentChunks ?? []
  const hasTool = (name: RegExp): boolean =>
    chunks.some((chunk) => chunk.type === "tool_call" && name.test(chunk.name))
  return {
    hasCode: chunks.some((chunk) => chunk.type === "text" && /^\s*(```|~~~)/m.test(chunk.text)),
    hasImage: hasTool(/image/),
    hasWebsearch: hasTool(/search/)
  }
}
