import { z } from "zod"
import {
  crawlerSettingsSchema,
  crawlEntrySchema,
  libraryCrawlerSchema,
  type CrawlEntry,
  type CrawlerSettings,
  type LibraryCrawler
} from "./libraryCrawler.ts"
import { procedure, router } from "./procedures.ts"

/** What somebody may do with a library. Its owner also shares and deletes it. */
const roleSchema = z.enum(["Owner", "Editor", "Viewer"])
/** What others can be given. */
const levelSchema = z.enum(["Viewer", "Editor"])

/** Documents that answers can draw on. */
const librarySchema = z.object({
  id: z.string(),
  name: z.string(),
  description: z.string().nullable(),
  /** "Workspace" for those that belong to nobody alone. */
  owner_type: z.enum(["User", "Workspace"]),
  owner_id: z.string(),
  owner: z.object({ name: z.string(), email: z.string() }),
  /** Private when absent. */
  sharing_scope: z.enum(["private", "shared", "workspace"]).optional(),
  explicit_user_members_count: z.int(),
  org_sharing_role: z.string().nullable(),
  workspace_sharing_role: z.string().nullable(),
  /** Of who asks. */
  role: roleSchema,
  documents_count: z.int(),
  updated_at: z.date()
})

/** Who has made them: people, a project for its files, or a chat for one file. */
const libraryTypeSchema = z.enum(["user", "project", "file"])

const libraryProjectSchema = z.object({ id: z.string(), name: z.string() })

const documentSchema = z.object({
  id: z.string(),
  library_id: z.string(),
  name: z.string(),
  mime_type: z.string(),
  /** In bytes. */
  size: z.int(),
  created_at: z.date(),
  /** Answers use what is ready. */
  state: z.enum(["reading", "ready", "failed"]),
  /** For people. */
  failure_reason: z.string().nullable(),
  /** Where a web page was read. */
  source_url: z.string().nullable()
})

const documentContentSchema = documentSchema.extend({
  /** What answers read of it, or the beginning. Null while nothing has been read. */
  text: z.string().nullable(),
  is_text_cut: z.boolean(),
  /** Of the file itself, for as long as it is there. Web pages have none. */
  file_url: z.string().nullable()
})

const documentsRequestSchema = z.object({
  libraryId: z.string(),
  /** The first one is 0. */
  page: z.int().min(0),
  pageSize: z.int().min(1).max(100),
  sortBy: z.enum(["name", "size", "created_at"]),
  sortOrder: z.enum(["asc", "desc"]),
  search: z.string().max(200)
})

const supportedFiletypesSchema = z.object({
  /** Endings by MIME type. */
  accepted_types: z.record(z.string(), z.string()),
  max_file_size_bytes: z.int().optional()
})

const encapsulatedFileSchema = z.object({
  libraryId: z.string(),
  libraryName: z.string(),
  visibility: z.string(),
  documentId: z.string()
})

/** That somebody may use a library. */
const sharingSchema = z.object({
  library_id: z.string(),
  user_id: z.string().nullable(),
  org_id: z.string().nullable(),
  /** "User", "Group", "ServiceAccount", and "Workspace" or "Org" for everybody there. */
  share_with_type: z.string(),
  share_with_uuid: z.string(),
  role: z.string()
})

const principalSchema = z.object({
  libraryId: z.string(),
  /** Only of a "User". */
  userId: z.string().nullable(),
  shareWithType: z.string(),
  /** Of everybody but a "User". */
  shareWithUuid: z.string().nullable()
})

const nameSchema = z.string().trim().min(1).max(200)
const newLibrarySchema = z.object({
  /** Of the page's making: a second request with the same one makes no second library. */
  id: z.uuid(),
  name: nameSchema,
  description: z.string().max(2000).optional()
})

/** Of the page's making, as the library's. */
const newDocumentSchema = z.object({ libraryId: z.string(), documentId: z.uuid() })

const newUploadSchema = z.object({
  libraryId: z.string(),
  documentId: z.uuid(),
  file: z.instanceof(File)
})

export type Library = z.infer<typeof librarySchema>
export type LibraryType = z.infer<typeof libraryTypeSchema>
export type LibraryRole = z.infer<typeof roleSchema>
export type LibraryLevel = z.infer<typeof levelSchema>
export type LibraryProject = z.infer<typeof libraryProjectSchema>
export type LibraryDocument = z.infer<typeof documentSchema>
export type LibraryDocumentContent = z.infer<typeof documentContentSchema>
export type DocumentsRequest = z.infer<typeof documentsRequestSchema>
export type SupportedFiletypes = z.infer<typeof supportedFiletypesSchema>
export type EncapsulatedFile = z.infer<typeof encapsulatedFileSchema>
export type LibrarySharing = z.infer<typeof sharingSchema>
export type LibraryPrincipal = z.infer<typeof principalSchema>
export type NewLibrary = z.infer<typeof newLibrarySchema>
export type NewLibraryDocument = z.infer<typeof newDocumentSchema>

export interface LibraryPage {
  readonly data: readonly Library[]
  /** Null at the end. */
  readonly nextPageToken: string | null
}

export interface Rows<Row> {
  readonly data: readonly Row[]
  /** On all pages. */
  readonly total: number
}

export interface LibraryHandlers {
  /** Those that the user may read; without types all of them. */
  readonly all: (types?: readonly LibraryType[]) => { readonly data: readonly Library[] }
  readonly list: (request: z.infer<typeof listRequestSchema>) => LibraryPage
  readonly get: (id: string) => Library
  readonly project: (id: string) => LibraryProject | null
  readonly create: (library: NewLibrary) => Library
  readonly createWithCrawler: (crawler: CrawlerSettings) => Library
  readonly updateLibrary: (change: Omit<NewLibrary, "id"> & { readonly id: string }) => Library
  readonly delete: (libraryId: string) => void
  readonly libraryDocuments: (request: DocumentsRequest) => Rows<LibraryDocument>
  readonly document: (libraryId: string, documentId: string) => LibraryDocumentContent
  readonly uploadDocument: (
    document: NewLibraryDocument & { readonly file: File }
  ) => Promise<LibraryDocument>
  readonly addWebpage: (document: NewLibraryDocument & { readonly url: string }) => LibraryDocument
  readonly renameDocument: (libraryId: string, documentId: string, name: string) => void
  readonly deleteDocuments: (libraryId: string, documentIds: readonly string[]) => void
  readonly crawler: (libraryId: string) => LibraryCrawler | null
  readonly crawlEntries: (request: z.infer<typeof entriesRequestSchema>) => Rows<CrawlEntry>
  readonly shareData: (libraryId: string) => readonly LibrarySharing[]
  readonly grantAccess: (principal: LibraryPrincipal & { readonly level: LibraryLevel }) => void
  readonly removeAccess: (principal: LibraryPrincipal) => void
  readonly getSupportedFiletypes: () => SupportedFiletypes
  readonly encapsulateFileInLibrary: (file: File) => Promise<EncapsulatedFile>
}

const listRequestSchema = z.object({
  pageToken: z.string().nullable(),
  pageSize: z.int().min(1).max(100),
  search: z.string().max(200)
})

const entriesRequestSchema = documentsRequestSchema.pick({
  libraryId: true,
  page: true,
  pageSize: true
})

const byLibrary = z.object({ libraryId: z.string() })
const byDocument = byLibrary.extend({ documentId: z.string() })
const rowsOf = <Row extends z.ZodType>(row: Row) =>
  z.object({ data: z.array(row).readonly(), total: z.int() })

export const libraryRouter = (handlers: LibraryHandlers) =>
  router({
    all: procedure
      .input(z.object({ types: z.array(libraryTypeSchema).optional() }).optional())
      .output(z.object({ data: z.array(librarySchema).readonly() }))
      .query(({ input }) => handlers.all(input?.types)),
    /** Those that people have made, the one that has changed last first. */
    list: procedure
      .input(listRequestSchema)
      .output(
        z.object({ data: z.array(librarySchema).readonly(), nextPageToken: z.string().nullable() })
      )
      .query(({ input }) => handlers.list(input)),
    get: procedure
      .input(z.object({ id: z.string() }))
      .output(librarySchema)
      .query(({ input }) => handlers.get(input.id)),
    /** The project whose documents the library holds, if it belongs to one. */
    project: procedure
      .input(z.object({ id: z.string() }))
      .output(libraryProjectSchema.nullable())
      .query(({ input }) => handlers.project(input.id)),
    create: procedure
      .input(newLibrarySchema)
      .output(librarySchema)
      .mutation(({ input }) => handlers.create(input)),
    /** A library that the service fills with the pages of a website. */
    createWithCrawler: procedure
      .input(crawlerSettingsSchema)
      .output(librarySchema)
      .mutation(({ input }) => handlers.createWithCrawler(input)),
    /** Without a description it has none. */
    updateLibrary: procedure
      .input(newLibrarySchema.extend({ id: z.string() }))
      .output(librarySchema)
      .mutation(({ input }) => handlers.updateLibrary(input)),
    delete: procedure.input(byLibrary).mutation(({ input }) => handlers.delete(input.libraryId)),

    libraryDocuments: procedure
      .input(documentsRequestSchema)
      .output(rowsOf(documentSchema))
      .query(({ input }) => handlers.libraryDocuments(input)),
    document: procedure
      .input(byDocument)
      .output(documentContentSchema)
      .query(({ input }) => handlers.document(input.libraryId, input.documentId)),
    /** Takes a form with `libraryId`, `documentId` and the `file`. */
    uploadDocument: procedure
      .input(
        z
          .instanceof(FormData)
          .transform((form) => ({
            libraryId: form.get("libraryId"),
            documentId: form.get("documentId"),
            file: form.get("file")
          }))
          .pipe(newUploadSchema)
      )
      .output(documentSchema)
      .mutation(({ input }) => handlers.uploadDocument(input)),
    addWebpage: procedure
      .input(newDocumentSchema.extend({ url: z.url({ protocol: /^https?$/ }).max(2000) }))
      .output(documentSchema)
      .mutation(({ input }) => handlers.addWebpage(input)),
    renameDocument: procedure
      .input(byDocument.extend({ name: nameSchema }))
      .mutation(({ input }) =>
        handlers.renameDocument(input.libraryId, input.documentId, input.name)
      ),
    deleteDocuments: procedure
      .input(byLibrary.extend({ documentIds: z.array(z.string()).max(1000) }))
      .mutation(({ input }) => handlers.deleteDocuments(input.libraryId, input.documentIds)),

    /** What fills the library, if anything does. */
    crawler: procedure
      .input(byLibrary)
      .output(libraryCrawlerSchema.nullable())
      .query(({ input }) => handlers.crawler(input.libraryId)),
    /** The addresses that the crawler has come to, the newest first. */
    crawlEntries: procedure
      .input(entriesRequestSchema)
      .output(rowsOf(crawlEntrySchema))
      .query(({ input }) => handlers.crawlEntries(input)),

    shareData: procedure
      .input(byLibrary)
      .output(z.array(sharingSchema).readonly())
      .query(({ input }) => handlers.shareData(input.libraryId)),
    /** Whoever has access already then has this level. */
    grantAccess: procedure
      .input(principalSchema.extend({ level: levelSchema }))
      .mutation(({ input }) => handlers.grantAccess(input)),
    removeAccess: procedure
      .input(principalSchema)
      .mutation(({ input }) => handlers.removeAccess(input)),

    getSupportedFiletypes: procedure
      .output(supportedFiletypesSchema)
      .query(() => handlers.getSupportedFiletypes()),
    /** Makes a library of its own of the form's `file`. */
    encapsulateFileInLibrary: procedure
      .input(
        z
          .instanceof(FormData)
          .transform((form) => form.get("file"))
          .pipe(z.instanceof(File))
      )
      .output(encapsulatedFileSchema)
      .mutation(({ input }) => handlers.encapsulateFileInLibrary(input))
  })
