/*
 * Manages the documents in libraries: a list of records for each library, the texts under keys of
 * their own, and uploaded files in `StoredFiles`. No job tracks the reading. `createdAt` and
 * `readyAt` are fixed when a document is added, and comparing them with the clock tells whether it
 * is listed, being read or ready. `upload`, `addPage`, `rename` and `remove` first ask
 * `LibraryStore` for the role of an editor, while `addWebsite` and `removeAll` expect their
 * callers to have done so.
 */
import { TRPCError } from "@trpc/server"
import { createHash } from "node:crypto"
import type {
  DocumentsRequest,
  LibraryDocument,
  LibraryDocumentContent,
  NewLibraryDocument,
  Rows
} from "#shared/service/library.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import { readPath, type StoredFiles } from "../files/StoredFiles.ts"
import type { ReadableDocument } from "./findPassages.ts"
import { firstLibraries } from "./firstLibraries.ts"
import type { LibraryStore } from "./LibraryStore.ts"
import { acceptedTypes, readDocument } from "./reading/readDocument.ts"
import { refuseDocument } from "./reading/refuseDocument.ts"

export interface StoredDocument extends Pick<LibraryDocument, "id" | "name" | "size"> {
  readonly mimeType: string
  /** It is in the library from then on: crawlers bring pages one after the other. */
  readonly createdAt: number
  /** It is read by then. */
  readonly readyAt: number
  /**
   * Known from the start, but shown only once `readyAt` has passed.
   */
  readonly failure: string | null
  readonly sourceUrl: string | null
  /**
   * By this, the same content is recognised within a library, whatever its name.
   */
  readonly digest: string
  /** Under which the storage has the file. Null for web pages. */
  readonly place: string | null
}

/** What is known of a document before it is in a library. */
export type NewDocument = Omit<StoredDocument, "createdAt" | "readyAt">

const mostDocuments = 2000
/**
 * Counts the uploaded files of one library that are still being read.
 */
const mostAtOnce = 20
/** So much of a text comes with a document. */
const longestText = 200_000
/**
 * Sorts "Batch 2" before "Batch 10", and takes no notice of upper case or accents.
 */
const collator = new Intl.Collator("en", { numeric: true, sensitivity: "base" })

/** What is in the libraries. What has been read by now follows from the clock. */
export class LibraryDocuments {
  readonly #libraries: LibraryStore
  readonly #files: StoredFiles
  readonly #now: () => number
  /**
   * A factor on the reading time, asked for anew with each added document.
   */
  readonly #timesLonger: () => number

  constructor(
    libraries: LibraryStore,
    files: StoredFiles,
    now: () => number,
    timesLonger: () => number
  ) {
    this.#libraries = libraries
    this.#files = files
    this.#now = now
    this.#timesLonger = timesLonger
  }

  /**
   * Leaves out pages that are still to come, and so agrees with the `total` of a list without a
   * search.
   */
  count = (libraryId: string): number => this.#listed(libraryId).length

  list({ libraryId, page, pageSize, sortBy, sortOrder, search }: DocumentsRequest) {
    // Called for its refusal only: it throws unless the person may read the library.
    this.#libraries.find(libraryId)
    // An empty search keeps all rows, since every name includes the empty string.
    const wanted = search.trim().toLowerCase()
    const rows = this.#listed(libraryId)
      .filter(({ name }) => name.toLowerCase().includes(wanted))
      .toSorted((a, b) => (sortOrder === "asc" ? 1 : -1) * compare[sortBy](a, b))
    // Pages count from 0: page 2 with 20 rows each starts at row 40. `total` counts all matches,
    // not just those of the page.
    const start = page * pageSize
    return {
      data: rows.slice(start, start + pageSize).map((row) => this.#toRecord(libraryId, row)),
      total: rows.length
    } satisfies Rows<LibraryDocument>
  }

  get(libraryId: string, documentId: string): LibraryDocumentContent {
    this.#libraries.find(libraryId)
    const document = this.#find(libraryId, documentId)
    const record = this.#toRecord(libraryId, document)
    // The text is stored as soon as a document is added, so it has to be held back here until the
    // reading is over.
    const text = record.state === "ready" ? this.#readText(documentId) : null
    return {
      ...record,
      text: text?.slice(0, longestText) ?? null,
      is_text_cut: (text?.length ?? 0) > longestText,
      file_url: document.place === null ? null : `${readPath}${document.place}`
    }
  }

  /** Takes a file once, however often it is sent. */
  async upload({
    libraryId,
    documentId,
    file
  }: NewLibraryDocument & { readonly file: File }): Promise<LibraryDocument> {
    this.#libraries.find(libraryId, "Editor")
    // Comes before `#refuse`, which would turn a repeated upload away as a duplicate of itself.
    const known = this.#findKnown(libraryId, documentId)
    if (known) return known
    const bytes = await file.bytes()
    const { mimeType, text } = await readDocument(file.name, bytes)
    // Somebody may have deleted it meanwhile.
    this.#libraries.find(libraryId, "Editor")
    const digest = createHash("sha256").update(bytes).digest("hex")
    // Needs the digest, and so the bytes, but still runs before the file is stored: a refused one
    // leaves nothing behind.
    this.#refuse(libraryId, digest)
    const { name, size } = file
    const [stored] = this.#files.createUploads(libraryId, [{ name, mimeType, size, type: "file" }])
    // Cuts off the prefix that `get` puts back in front for `file_url`.
    const place = stored!.previewUrl.slice(readPath.length)
    this.#files.put(place, bytes)
    // A file without text is not refused. It is added, and turns from "reading" to "failed" when
    // its time has come.
    const failure = text === "" ? "It holds no text that answers could use" : null
    const document = {
      id: documentId,
      name,
      mimeType,
      size,
      failure,
      sourceUrl: null,
      digest,
      place
    }
    return this.#add(libraryId, document, text)
  }

  /** A web page that has been read. */
  addPage(libraryId: string, page: NewDocument, text: string): LibraryDocument {
    this.#libraries.find(libraryId, "Editor")
    const known = this.#findKnown(libraryId, page.id)
    if (known) return known
    this.#refuse(libraryId, page.digest)
    return this.#add(libraryId, page, text)
  }

  /** All pages of a website, each with its time. */
  addWebsite(
    libraryId: string,
    documents: readonly StoredDocument[],
    texts: readonly string[]
  ): void {
    const { data } = this.#libraries
    // Texts belong to documents by their position, so both lists need the same order. The given
    // documents become the library's whole list, and bring their own times: a page whose
    // `createdAt` lies ahead appears only then.
    data.atOnce(() => {
      for (const [index, { id }] of documents.entries()) data.write(`text/${id}`, texts[index])
      this.#keep(libraryId, documents)
    })
  }

  rename(libraryId: string, documentId: string, name: string): void {
    this.#libraries.find(libraryId, "Editor")
    // Only a document that is listed by now can be renamed; for others `#find` throws.
    const renamed = { ...this.#find(libraryId, documentId), name }
    // Starts from `#all`, because writing back the listed ones alone would drop pages that are
    // still to come.
    this.#keep(
      libraryId,
      this.#all(libraryId).map((document) => (document.id === documentId ? renamed : document))
    )
    this.#libraries.change(libraryId)
  }

  remove(libraryId: string, documentIds: readonly string[]): void {
    this.#libraries.find(libraryId, "Editor")
    // Ids that the library does not have are passed over.
    this.#forget(libraryId, new Set(documentIds))
    this.#libraries.change(libraryId)
  }

  removeAll(libraryId: string): void {
    // The list tells which texts and files belong to the library, so it can only be removed after
    // them.
    this.#forget(libraryId, new Set(this.#all(libraryId).map(({ id }) => id)))
    this.#libraries.data.remove(`documents/${libraryId}`)
  }

  /** What answers can draw on in these libraries, but for what is still being read. */
  listReadable(libraryIds: readonly string[]): readonly ReadableDocument[] {
    // `all` holds just what the person may read, so other ids drop out without an error. The order
    // is that of the libraries, not of the ids asked for.
    return this.#libraries.all
      .filter(({ id }) => libraryIds.includes(id))
      .flatMap(({ id: libraryId, name: libraryName }) =>
        this.#listed(libraryId)
          .filter(({ readyAt, failure }) => readyAt <= this.#now() && failure === null)
          .map(({ id, name }) => ({
            id,
            name,
            libraryId,
            libraryName,
            text: this.#readText(id) ?? ""
          }))
      )
  }

  #findKnown(libraryId: string, documentId: string): LibraryDocument | null {
    // Also finds a page whose `createdAt` lies ahead, so it cannot be added a second time
    // meanwhile.
    const known = this.#all(libraryId).find(({ id }) => id === documentId)
    return known ? this.#toRecord(libraryId, known) : null
  }

  /** What has been read of it already, people see a while later. */
  #add(libraryId: string, document: NewDocument, text: string | null): LibraryDocument {
    const createdAt = this.#now()
    // Between 1.5 and 7.5 seconds before the factor: 1,000,000 bytes take 1500 + 1000 = 2500 ms,
    // and from 6,000,000 bytes on the time no longer grows.
    const readingMs = 1500 + Math.min(document.size / 1000, 6000)
    const readyAt = createdAt + readingMs * this.#timesLonger()
    const added = { ...document, createdAt, readyAt }
    const { data } = this.#libraries
    data.atOnce(() => {
      // Without a stored text, `#readText` later gives null for this document.
      if (text !== null) data.write(`text/${document.id}`, text)
      this.#keep(libraryId, [...this.#all(libraryId), added])
      this.#libraries.change(libraryId)
    })
    return this.#toRecord(libraryId, added)
  }

  /** Refuses what is there already, what is too much, and what comes too fast. */
  #refuse(libraryId: string, digest: string): void {
    const documents = this.#all(libraryId)
    // Asked first, so that a repeated file is called a duplicate even when the library is full.
    // The same file may lie in two libraries.
    if (documents.some((document) => document.digest === digest)) {
      throw refuseDocument("skipped_as_duplicate")
    }
    if (documents.length >= mostDocuments) throw refuseDocument("upload_limit_reached")
    const now = this.#now()
    // Web pages have no `place` and do not count. With 19 files being read another is taken; with
    // 20 it is refused.
    const read = documents.filter(({ place, readyAt }) => place !== null && readyAt > now)
    if (read.length < mostAtOnce) return
    const rateLimit = { retryAfterSeconds: 5, quota: mostAtOnce, windowSeconds: 10 }
    throw new TRPCError({ code: "TOO_MANY_REQUESTS", cause: new RefusalDetails({ rateLimit }) })
  }

  #find(libraryId: string, documentId: string): StoredDocument {
    const document = this.#listed(libraryId).find(({ id }) => id === documentId)
    if (!document) throw new TRPCError({ code: "NOT_FOUND" })
    return document
  }

  #toRecord(libraryId: string, document: StoredDocument): LibraryDocument {
    const { id, name, size, mimeType, createdAt, readyAt, failure, sourceUrl } = document
    // Worked out at each call, so a document becomes ready without anything being written. At
    // exactly `readyAt` it counts as read, as in `listReadable`.
    const state = readyAt > this.#now() ? "reading" : failure === null ? "ready" : "failed"
    return {
      id,
      library_id: libraryId,
      name,
      mime_type: mimeType,
      size,
      created_at: new Date(createdAt),
      state,
      failure_reason: state === "failed" ? failure : null,
      source_url: sourceUrl
    }
  }

  #readText(documentId: string): string | null {
    // The texts of the first documents are never copied into the data; they serve as the fallback
    // for a key that holds nothing.
    const first = firstDocuments.find(({ id }) => id === documentId)
    return this.#libraries.data.read<string | null>(`text/${documentId}`, first?.text ?? null)
  }

  #listed(libraryId: string): readonly StoredDocument[] {
    // Read once, so that one moment decides for the whole list.
    const now = this.#now()
    return this.#all(libraryId).filter(({ createdAt }) => createdAt <= now)
  }

  #all(libraryId: string): readonly StoredDocument[] {
    // Stands in only until `#keep` has written a list for this library; from then on that list
    // counts, even an empty one.
    const first = firstDocuments.filter((document) => document.libraryId === libraryId)
    return this.#libraries.data.read(`documents/${libraryId}`, first.map(toStoredDocument))
  }

  #keep(libraryId: string, documents: readonly StoredDocument[]): void {
    this.#libraries.data.write(`documents/${libraryId}`, documents)
  }

  #forget(libraryId: string, documentIds: ReadonlySet<string>): void {
    const { data } = this.#libraries
    const documents = this.#all(libraryId)
    data.atOnce(() => {
      for (const { id, place } of documents) {
        if (!documentIds.has(id)) continue
        data.remove(`text/${id}`)
        // Web pages have no file to remove.
        if (place !== null) this.#files.remove(place)
      }
      this.#keep(
        libraryId,
        documents.filter(({ id }) => !documentIds.has(id))
      )
    })
  }
}

/**
 * All compare upwards; `list` turns the sign around for descending order.
 */
const compare: Readonly<
  Record<DocumentsRequest["sortBy"], (a: StoredDocument, b: StoredDocument) => number>
> = {
  name: (a, b) => collator.compare(a.name, b.name),
  size: (a, b) => a.size - b.size,
  created_at: (a, b) => a.createdAt - b.createdAt
}

const firstDocuments = firstLibraries.flatMap(({ id: libraryId, documents }) =>
  Object.entries(documents).map(([name, { id, text }]) => ({ libraryId, name, id, text }))
)

function toStoredDocument({ id, name, text }: (typeof firstDocuments)[number]): StoredDocument {
  // "prices.csv" gives "csv". A name without a dot gives itself, which normally matches no
  // accepted type and ends as "text/plain".
  const extension = name.split(".").at(-1)
  const mimeType = Object.keys(acceptedTypes).find((type) => acceptedTypes[type] === extension)
  // Also serves as `readyAt`, so these documents need no reading time.
  const createdAt = Date.UTC(2026, 3, 14)
  return {
    id,
    name,
    mimeType: mimeType ?? "text/plain",
    size: Buffer.byteLength(text),
    createdAt,
    readyAt: createdAt,
    failure: null,
    sourceUrl: null,
    digest: createHash("sha256").update(text).digest("hex"),
    place: null
  }
}
