import type { ChatMessage } from "#shared/records/chat/index.ts"
import { contentChunkExtendedToEditorContent } from "../content/contentChunks.ts"
import type { EditorContent } from "../content/EditorContent.ts"

/** What the user has sent in a chat, the oldest first, each prompt once where it was sent last. */
export function getPromptHistory(messages: readonly ChatMessage[]): EditorContent[] {
  const prompts = new Map<string, EditorContent>()
  for (const message of messages.toReversed()) {
    if (message.role !== "user" || message.status !== "active") continue
    const prompt = getPrompt(message)
    const key = JSON.stringify(prompt)
    if (prompt.length > 0 && !prompts.has(key)) prompts.set(key, prompt)
  }
  return [...prompts.values()].toReversed()
}

function getPrompt({ contentChunks, content }: ChatMessage): EditorContent {
  if (contentChunks?.length) return contentChunkExtendedToEditorContent(contentChunks)
  return content ? [{ type: "text", content }] : []
}
