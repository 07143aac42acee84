import { DOCLIB_SPECIAL_URI } from "#shared/records/chat/sources.ts"

/** A document of one of the user's libraries. */
export interface LibraryDocumentPlace {
  readonly libraryId: string
  readonly documentId: string
}

/** Reads "doclib://LIBRARY/DOCUMENT". */
export function parseDoclibUri(uri: string): LibraryDocumentPlace | null {
  const text = uri.trim()
  if (!text.startsWith(DOCLIB_SPECIAL_URI.prefix)) return null
  const [libraryId, documentId, ...rest] = text.slice(DOCLIB_SPECIAL_URI.prefix.length).split("/")
  return libraryId && documentId && rest.length === 0 ? { libraryId, documentId } : null
}

/** The page of the app that shows the document. */
export const documentLibraryHref = ({ libraryId, documentId }: LibraryDocumentPlace): string =>
  `/libraries/${encodeURIComponent(libraryId)}?document=${encodeURIComponent(documentId)}`
