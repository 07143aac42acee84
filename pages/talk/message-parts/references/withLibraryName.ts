import { DOCUMENT_LIBRARY_SOURCE_NAME, type MessageReference } from "#shared/records/chat/index.ts"
import { parseDoclibUri } from "../../../parts/knowledge/index.ts"

/** Says in which library a document stands. What is in no library that is known stays as it is. */
export function withLibraryName<Reference extends MessageReference>(
  reference: Reference,
  libraryNames: ReadonlyMap<string, string>
): Reference {
  const libraryId = getLibraryId(reference)
  const libraryName = libraryId === undefined ? undefined : libraryNames.get(libraryId)
  if (libraryName === undefined) return reference
  return {
    ...reference,
    source: DOCUMENT_LIBRARY_SOURCE_NAME,
    metadata: { ...reference.metadata, library_id: libraryId, library_name: libraryName }
  }
}

export const getLibraryId = ({ url }: MessageReference): string | undefined =>
  url === undefined ? undefined : parseDoclibUri(url)?.libraryId
