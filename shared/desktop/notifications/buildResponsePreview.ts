import type { ChatMessage } from "../../records/chat/ChatMessage.ts"
import { replaceCustomElementTags } from "../../records/chat/customElementTag.ts"
import { getTextContent } from "../../records/chat/getTextContent.ts"
import { withoutThoughts } from "../../records/chat/withoutThoughts.ts"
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
  const said = withoutThoughts(contentChunks ?? [])
  return buildTextPreview(
    replaceCustomElementTags(getTextContent({ contentChunks: said }), () => " ")
  )
}

/** The beginning of a text in Markdown, read as words on one line, or null where there are none. */
export function buildTextPreview(text: string): string | null {
  const line = beginLine(stripMarkdown(text))
  if (line === "") return null
  const signs = Array.from(line)
  if (signs.length <= MAX_RESPONSE_PREVIEW_LENGTH) return line
  return `${signs
    .slice(0, MAX_RESPONSE_PREVIEW_LENGTH - 1)
    .join("")
    .trimEnd()}…`
}

/** The text with one space for all white space, as far as the preview can reach. */
function beginLine(text: string): string {
  // No sign takes more than two units.
  const enough = 2 * (MAX_RESPONSE_PREVIEW_LENGTH + 1)
  let line = ""
  for (const [word] of text.matchAll(/\S+/g)) {
    line += line === "" ? word : ` ${word}`
    if (line.length >= enough) break
  }
  return line.slice(0, enough)
}
