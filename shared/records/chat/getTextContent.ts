import type { CanvasRecord } from "../canvas/CanvasRecord.ts"
import type { ContentChunk } from "./ContentChunk.ts"

/**
 * What an answer says, as markdown. `canvas` are the chat's documents: an answer names those that it
 * wrote, and their text belongs to it.
 */
export function getTextContent({
  contentChunks,
  canvas = []
}: {
  readonly contentChunks: readonly ContentChunk[]
  readonly canvas?: readonly CanvasRecord[] | undefined
}): string {
  const paragraphs = [""]
  for (const chunk of contentChunks) {
    const last = paragraphs.length - 1
    if (chunk.type === "text") paragraphs[last] += chunk.text
    // The space that follows a chip is no part of the text.
    else if (chunk.type === "inline_tag") paragraphs[last] += `${chunk.label} `
    else if (chunk.type !== "reference") paragraphs.push(getDocumentText(chunk, canvas), "")
  }
  return paragraphs
    .map((text) => text.trim())
    .filter(Boolean)
    .join("\n\n")
}

function getDocumentText(chunk: ContentChunk, canvas: readonly CanvasRecord[]): string {
  if (chunk.type === "draft_canva") return chunk.content
  if (chunk.type !== "canva") return ""
  const { canvaId, canvaVersion } = chunk
  return canvas.find(({ id, version }) => id === canvaId && version === canvaVersion)?.content ?? ""
}
