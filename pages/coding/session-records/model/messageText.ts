/*
 * Flattens a message's content chunks into one string, gluing plain text runs as they are and
 * joining plugin mentions to their neighbours through joinWords.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import { joinWords } from "#shared/service/code/joinWords.ts"
import { pluginMentionText } from "#shared/service/code/pluginMentionText.ts"

/** The words of a message. A mentioned plugin never runs into those around it. */
export function getTextFromContentChunks(contentChunks: readonly ContentChunk[]): string {
  let text = ""
  let isAfterMention = false
  for (const chunk of contentChunks) {
    if (chunk.type !== "text" && chunk.type !== "plugin_mention") continue
    const isMention = chunk.type === "plugin_mention"
    const run = isMention ? pluginMentionText(chunk) : chunk.text
    text = isMention || isAfterMention ? joinWords(text, run) : text + run
    isAfterMention = isMention
  }
  return text
}
