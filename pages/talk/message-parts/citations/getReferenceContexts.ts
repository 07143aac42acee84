import type { ContentChunk, MessageReference } from "#shared/records/chat/index.ts"

const REFERENCE_CONTEXT_LENGTH = 80

/** The end of the text that each citation stands behind, by the place of its chunk. */
export function getReferenceContexts(
  contentChunks: readonly ContentChunk[] | null,
  references: readonly MessageReference[] | null
): ReadonlyMap<number, string | undefined> {
  const contexts = new Map<number, string | undefined>()
  if (!references?.length) return contexts
  let context: string | undefined
  contentChunks?.forEach((chunk, index) => {
    if (chunk.type === "reference") contexts.set(index, context)
    else {
      const text = chunk.type === "text" ? chunk.text : ""
      context = text.slice(-REFERENCE_CONTEXT_LENGTH) || undefined
    }
  })
  return contexts
}
