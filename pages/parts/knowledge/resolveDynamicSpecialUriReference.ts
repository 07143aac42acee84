/*
 * Sorts an address by its prefix into knowledge document, library document or neither, and wraps a
 * match as a reference that carries the trimmed address.
 */
import { DOCLIB_SPECIAL_URI, KNOWLEDGE_BASE_SPECIAL_URI } from "#shared/records/chat/sources.ts"

export const KNOWLEDGE_DOCUMENT_SPECIAL_URI_KIND = "knowledge_document"
export const LIBRARY_DOCUMENT_SPECIAL_URI_KIND = "library_document"

export interface DynamicSpecialUriReference {
  readonly type: "dynamic_special_uri"
  readonly kind:
    | typeof KNOWLEDGE_DOCUMENT_SPECIAL_URI_KIND
    | typeof LIBRARY_DOCUMENT_SPECIAL_URI_KIND
  readonly uri: string
}

/** What kind of document of ours an address names; nothing for all others. */
export function resolveDynamicSpecialUriReference(
  address: string
): DynamicSpecialUriReference | undefined {
  const uri = address.trim()
  const kind = uri.startsWith(KNOWLEDGE_BASE_SPECIAL_URI.prefix)
    ? KNOWLEDGE_DOCUMENT_SPECIAL_URI_KIND
    : uri.startsWith(DOCLIB_SPECIAL_URI.prefix)
      ? LIBRARY_DOCUMENT_SPECIAL_URI_KIND
      : null
  return kind ? { type: "dynamic_special_uri", kind, uri } : undefined
}
