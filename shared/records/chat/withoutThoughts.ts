import type { ContentChunk } from "./ContentChunk.ts"

/** What an answer says, without what the model thought on its way. */
export const withoutThoughts = (chunks: readonly ContentChunk[]): readonly ContentChunk[] =>
  chunks.filter((chunk) => chunk.type !== "text" || chunk._context?.type !== "reasoning")
