/*
 * Turns the parts that a user wrote into chunks. Each part is tried against the schemas of what
 * stands apart from text; what fits none counts as text and is gathered until the next chunk or
 * the end.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import { AnnotationContentChunkSchema, PluginMentionSchema } from "#shared/service/code/content.ts"
import { PersistedAttachmentSchema } from "../input/displayContent.ts"

type DisplayPart = Readonly<Record<string, unknown>>

/** A message as the user wrote it. Texts that follow each other are one. */
export function displayContentChunks(parts: readonly DisplayPart[]): ContentChunk[] {
  const chunks: ContentChunk[] = []
  let text = ""
  for (const part of parts) {
    const chunk = displayContentChunk(part)
    if (!chunk) {
      text += displayContentText(part)
      continue
    }
    if (text) chunks.push({ type: "text", text })
    text = ""
    chunks.push(chunk)
  }
  // No parts, or only empty texts, still give one chunk with an empty text.
  return text || chunks.length === 0 ? [...chunks, { type: "text", text }] : chunks
}

/** None for a text. */
export function displayContentChunk(part: DisplayPart): ContentChunk | undefined {
  const chunk =
    PluginMentionSchema.safeParse(part).data ?? AnnotationContentChunkSchema.safeParse(part).data
  if (chunk) return chunk
  const attachment = PersistedAttachmentSchema.safeParse(part).data
  return attachment && { type: "resource_id", subType: "attachment", id: attachment.fileId }
}

/**
 * A part that fits no schema and has no string as its text adds nothing.
 */
const displayContentText = ({ text }: DisplayPart): string => (typeof text === "string" ? text : "")
