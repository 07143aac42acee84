import {
  AFP_SPECIAL_URI,
  DOCLIB_SPECIAL_URI,
  GENERATED_IMAGE_SPECIAL_URI,
  KNOWLEDGE_BASE_SPECIAL_URI,
  type ChunkOf,
  type ContentChunk
} from "#shared/records/chat/index.ts"
import { extractTextChunkPlacementHrefs } from "./placementHrefs.ts"

/** Stands where the text links it. */
export type SpecialUriContentChunk = ChunkOf<"generated_image" | "file_url">

/** The chunks that a text can place, by their addresses. */
export type SpecialUriRegistry = ReadonlyMap<string, SpecialUriContentChunk>

export const isSpecialUriContentChunk = (chunk: ContentChunk): chunk is SpecialUriContentChunk =>
  (chunk.type === "generated_image" || chunk.type === "file_url") &&
  getContentChunkUri(chunk) !== undefined

const specialUris = [
  GENERATED_IMAGE_SPECIAL_URI,
  AFP_SPECIAL_URI,
  KNOWLEDGE_BASE_SPECIAL_URI,
  DOCLIB_SPECIAL_URI
]

/** An address that means something in the texts of answers only. */
export const isSpecialUri = (url: string): boolean =>
  specialUris.some(({ prefix }) => url.startsWith(prefix))

/** Files can have addresses of other kinds, which place nothing. */
const getContentChunkUri = ({ uri }: SpecialUriContentChunk): string | undefined =>
  uri !== undefined && isSpecialUri(uri) ? uri : undefined

export function buildSpecialUriContentChunkRegistry(
  chunks: readonly ContentChunk[]
): SpecialUriRegistry {
  return new Map(
    chunks.filter(isSpecialUriContentChunk).map((chunk) => [getContentChunkUri(chunk)!, chunk])
  )
}

/**
 * The chunks in the order to show. What the text places is shown there; what it places nowhere comes
 * last, once the answer is complete. Until then the text being written is not read for it.
 */
export function resolveSpecialUriContentChunks({
  chunks,
  shouldAppendFallbacks
}: {
  readonly chunks: readonly ContentChunk[]
  readonly shouldAppendFallbacks: boolean
}): readonly ContentChunk[] {
  const referencedUris = shouldAppendFallbacks
    ? getReferencedSpecialUris(chunks, buildSpecialUriContentChunkRegistry(chunks))
    : new Set<string>()
  return arrangeSpecialUriContentChunks({ chunks, referencedUris, shouldAppendFallbacks })
}

export function arrangeSpecialUriContentChunks({
  chunks,
  referencedUris,
  shouldAppendFallbacks
}: {
  readonly chunks: readonly ContentChunk[]
  readonly referencedUris: ReadonlySet<string>
  readonly shouldAppendFallbacks: boolean
}): readonly ContentChunk[] {
  const regular = chunks.filter((chunk) => !isSpecialUriContentChunk(chunk))
  if (!shouldAppendFallbacks) return regular
  const fallbacks = chunks
    .filter(isSpecialUriContentChunk)
    .filter((chunk) => !referencedUris.has(getContentChunkUri(chunk)!))
  return [...regular, ...fallbacks]
}

function getReferencedSpecialUris(
  chunks: readonly ContentChunk[],
  registry: SpecialUriRegistry
): ReadonlySet<string> {
  // Most answers have none: their text need not be read.
  if (registry.size === 0) return new Set()
  const hrefs = chunks.flatMap((chunk) =>
    chunk.type === "text" && chunk._context?.type !== "reasoning"
      ? extractTextChunkPlacementHrefs(chunk)
      : []
  )
  return new Set(hrefs.filter((href) => registry.has(href)))
}
