/*
 * Answers the library requests of one account. Three stores do the work: one keeps the libraries,
 * one their documents, one their crawlers. Library records go out through `toRecord`, which joins
 * a stored library with its current document count. Handlers here that touch a library in several
 * steps first look it up with the role that the step needs, and write only after that.
 */
import { randomUUID } from "node:crypto"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
import type { Library, LibraryHandlers } from "#shared/service/library.ts"
import { Projects } from "../chats/Projects.ts"
import { readAddress } from "../libraries/crawler/crawl.ts"
import { toPageDocument, type Crawlers } from "../libraries/crawler/Crawlers.ts"
import type { LibraryDocuments } from "../libraries/LibraryDocuments.ts"
import type { LibraryStore, StoredLibrary } from "../libraries/LibraryStore.ts"
import { acceptedTypes } from "../libraries/reading/readDocument.ts"
import { refuseDocument } from "../libraries/reading/refuseDocument.ts"
import type { Account } from "../people/Account.ts"

export interface LibraryParts {
  readonly libraries: LibraryStore
  readonly documents: LibraryDocuments
  readonly crawlers: Crawlers
}

export function library(
  account: Account,
  { libraries, documents, crawlers }: LibraryParts
): LibraryHandlers {
  const projects = new Projects(account)
  const toRecord = (library: StoredLibrary): Library =>
    libraries.toRecord(library, documents.count(library.id))
  return {
    // Without `types` this gives all libraries, also those of type "file", which `list` leaves
    // out.
    all: (types) => ({
      data: libraries.all.filter(({ type }) => types?.includes(type) ?? true).map(toRecord)
    }),
    /** A token names the last library of the page before. */
    list({ pageToken, pageSize, search }) {
      const wanted = search.trim().toLowerCase()
      // An empty search is part of every name, so it finds all libraries but the "file" ones.
      const found = libraries.all.filter(
        ({ type, name }) => type !== "file" && name.toLowerCase().includes(wanted)
      )
      // Without a token `findIndex` gives -1, so the start is 0. With five found and a page size
      // of 2, the token of the second library gives start 2, and the third page starts at 4 and
      // ends the list, as 4 + 2 is not below 5.
      const start = found.findIndex(({ id }) => id === pageToken) + 1
      const page = found.slice(start, start + pageSize)
      const hasMore = start + pageSize < found.length
      return { data: page.map(toRecord), nextPageToken: hasMore ? page.at(-1)!.id : null }
    },
    get: (id) => toRecord(libraries.find(id)),
    project(id) {
      const { projectId } = libraries.find(id)
      const project = projects.all.find((project) => project.id === projectId)
      return project ? { id: project.id, name: project.name } : null
    },
    create: ({ id, name, description }) =>
      toRecord(libraries.add({ id, name, description: description ?? null })),
    createWithCrawler(settings) {
      const { id, name } = settings
      const library = libraries.add({ id, name, description: null })
      crawlers.start(id, settings)
      return toRecord(library)
    },
    updateLibrary({ id, name, description }) {
      // The result is not used: the call stands here for its check of the role, before the change.
      libraries.find(id, "Editor")
      return toRecord(libraries.change(id, { name, description: description ?? null }))
    },
    delete(libraryId) {
      libraries.find(libraryId, "Owner")
      // The library goes last: when an earlier step throws, it is still listed, and the deletion
      // can be asked for again.
      documents.removeAll(libraryId)
      crawlers.remove(libraryId)
      libraries.remove(libraryId)
    },
    libraryDocuments: (request) => documents.list(request),
    document: (libraryId, documentId) => documents.get(libraryId, documentId),
    uploadDocument: (document) => documents.upload(document),
    addWebpage({ libraryId, documentId, url }) {
      libraries.find(libraryId, "Editor")
      const { page } = readAddress(url, false)
      // A page in any other state is refused here, before a document is added.
      if (page.state !== "indexed") throw refuseDocument("invalid")
      return documents.addPage(libraryId, toPageDocument(documentId, page), page.text)
    },
    renameDocument: (libraryId, documentId, name) => documents.rename(libraryId, documentId, name),
    deleteDocuments: (libraryId, documentIds) => documents.remove(libraryId, documentIds),
    crawler: (libraryId) => crawlers.get(libraryId),
    crawlEntries: ({ libraryId, page, pageSize }) => crawlers.list(libraryId, page, pageSize),
    shareData: (libraryId) => libraries.listSharing(libraryId),
    grantAccess: (grant) => libraries.grant(grant),
    removeAccess: (principal) => libraries.revoke(principal),
    getSupportedFiletypes: () => ({
      accepted_types: acceptedTypes,
      max_file_size_bytes: MAX_UPLOAD_ATTACHMENT_SIZE_BYTES
    }),
    async encapsulateFileInLibrary(file) {
      const { name } = file
      // The upload needs the id of a library, so the library is made first, named after the file.
      const { id: libraryId } = libraries.add({
        id: randomUUID(),
        name,
        description: null,
        type: "file"
      })
      const documentId = randomUUID()
      try {
        // The `await` keeps a failed upload inside the `try`. Without it the rejection would pass
        // the `catch`, and a library without its file would stay behind.
        await documents.upload({ libraryId, documentId, file })
      } catch (error) {
        libraries.remove(libraryId)
        throw error
      }
      return { libraryId, libraryName: name, visibility: "private", documentId }
    }
  }
}
