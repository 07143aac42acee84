import type { ChatMessage } from "../chat/ChatMessage.ts"
import { getTextContent } from "../chat/getTextContent.ts"
import { stripMarkdown } from "./stripMarkdown.ts"

/** What a notification shows of an answer without being cut again by the desktop. */
export const MAX_RESPONSE_PREVIEW_LENGTH = 200

/** The beginning of a finished answer on one line, or null where there is nothing to show. */
export function buildResponsePreview({
  role,
  generationStatus,
  contentChunks
}: Pick<ChatMessage, "role" | "generationStatus" | "contentChunks">): string | null {
  if (role !== "assistant" || generationStatus !== "success") return null
  const text = stripMarkdown(getTextContent({ contentChunks: contentChunks ?? [] }))
  const line = text.replace(/\s+/g, " ").trim()
  if (line === "") return null
  // No sign takes more than two units: what is cut off here can't be in the preview.
  const signs = Array.from(line.slice(0, 2 * (MAX_RESPONSE_PREVIEW_LENGTH + 1)))
  if (signs.length <= MAX_RESPONSE_PREVIEW_LENGTH) return line
  return `${signs
    .slice(0, MAX_RESPONSE_PREVIEW_LENGTH - 1)
    .join("")
    .trimEnd()}…`
}
