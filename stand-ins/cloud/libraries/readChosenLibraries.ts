import type { SendRequest } from "#shared/records/chat/index.ts"
import { findPassages, type Passage } from "./findPassages.ts"
import type { LibraryDocuments } from "./LibraryDocuments.ts"

/** What the libraries and documents of a message say about it. Undefined when it has none. */
export function readChosenLibraries(
  documents: LibraryDocuments,
  request: SendRequest,
  question: string
): readonly Passage[] | undefined {
  const files = request.mode === "retry" ? [] : request.message.files
  const documentIds = new Set<string>()
  const libraryIds = [...request.libraries]
  for (const file of files) {
    if (!("libraryDocumentId" in file && typeof file.libraryDocumentId === "string")) continue
    documentIds.add(file.libraryDocumentId)
    libraryIds.push(String(file.libraryId))
  }
  if (libraryIds.length === 0) return undefined
  const readable = documents
    .listReadable(libraryIds)
    .filter(({ id, libraryId }) => documentIds.has(id) || request.libraries.includes(libraryId))
  const passages = findPassages(question, readable)
  if (passages.length > 0 || documentIds.size === 0) return passages
  // Whoever brings one document along may ask about all of it.
  return readable.map((document) => ({ document, text: document.text.slice(0, 400) }))
}
