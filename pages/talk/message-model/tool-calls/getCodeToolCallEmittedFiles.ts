import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"

/** Marks what the code meant for the user, among the files that it left behind. */
const EMITTED_PREFIX = "__emitted_"

export function getCodeToolCallEmittedFiles(
  publicResult: string | readonly ContentChunk[] | null | undefined
): readonly ChunkOf<"file_url">[] {
  if (!publicResult || typeof publicResult === "string") return []
  return publicResult
    .filter((chunk) => chunk.type === "file_url")
    .filter(({ fileName }) => fileName.startsWith(EMITTED_PREFIX))
}
