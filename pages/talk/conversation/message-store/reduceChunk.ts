import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"

/** A message's chunks as they are read: neighbours that belong together are one. */
export function joinStreamedChunks(chunks: readonly ContentChunk[]): readonly ContentChunk[] {
  const joined = chunks.reduce(reduceChunk, [])
  return joined.length === chunks.length ? chunks : joined
}

/** The same for a message that grows: of its chunks only the last ones are read again. */
export function createChunkJoiner(): typeof joinStreamedChunks {
  let known: readonly ContentChunk[] = []
  let joined: readonly ContentChunk[] = []
  return (chunks) => {
    const settled = chunks.slice(0, -1)
    const isGrown = known.every((chunk, index) => chunk === settled[index])
    joined = settled
      .slice(isGrown ? known.length : 0)
      .reduce(reduceChunk, isGrown ? [...joined] : [])
    known = settled
    const all = chunks.slice(-1).reduce(reduceChunk, [...joined])
    return all.length === chunks.length ? chunks : all
  }
}

/** Adds one more chunk to the list that a fold builds. It may continue the last one. */
export function reduceChunk(list: ContentChunk[], chunk: ContentChunk): ContentChunk[] {
  const last = list.at(-1)
  if (last?.type === "draft_canva" && chunk.type === "draft_canva" && isSameDraft(last, chunk)) {
    const { content, folder, title, canvasType, language, progress } = chunk
    list[list.length - 1] = { ...last, content, folder, title, canvasType, language, progress }
  } else if (last?.type === "text" && chunk.type === "text" && isSameContext(last, chunk)) {
    list[list.length - 1] = concatTextChunks(last, chunk)
  } else {
    list.push(chunk)
  }
  return list
}

const isSameDraft = (a: ChunkOf<"draft_canva">, b: ChunkOf<"draft_canva">): boolean =>
  a.draftId === b.draftId

const isSameContext = (a: ChunkOf<"text">, b: ChunkOf<"text">): boolean =>
  a._context?.contextId === b._context?.contextId

function concatTextChunks(first: ChunkOf<"text">, second: ChunkOf<"text">): ChunkOf<"text"> {
  const text = first.text + second.text
  if (!first._context) return { ...first, text }
  const { endTime = first._context.endTime, isLast = first._context.isLast } = second._context ?? {}
  return {
    ...first,
    text,
    _context: {
      ...first._context,
      ...(endTime !== undefined && { endTime }),
      ...(isLast !== undefined && { isLast })
    }
  }
}
