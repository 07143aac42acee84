import { z } from "zod"
import { dateTime } from "../records/chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

/** Of a page of the reader, below the root, which has no segment. */
const routePathSchema = z.array(z.string())

const accessSchema = z.object({
  type: z.enum(["enabled", "disabled_by_admin", "unavailable"])
})

/** One folder or document, as the reader lists it. A topic's first document is its folder. */
const readerEntrySchema = z.object({
  /** A "page" can hold others, a "file" cannot. */
  type: z.enum(["root", "page", "file"]),
  label: z.string(),
  path: routePathSchema,
  absolutePath: z.string(),
  description: z.string().nullable(),
  managedBy: z.string().nullable(),
  readOnly: z.boolean(),
  updatedAt: dateTime.nullable()
})

/** How the reader heads a document. */
const readerPresentationSchema = z.object({
  title: z.string(),
  description: z.string().nullable(),
  /** From the root down to the folder that holds it. */
  breadcrumbs: z.array(z.object({ label: z.string(), path: routePathSchema }))
})

/** A text that people and the assistant write. */
const documentSchema = z.object({
  presentation: readerPresentationSchema,
  routePath: routePathSchema,
  target: z.object({ path: z.string() }),
  downloadUrl: z.string(),
  /** Who writes it, where nobody else may. */
  managedBy: z.string().nullable(),
  readOnly: z.boolean(),
  updatedAt: dateTime,
  /** Markdown. */
  content: z.string(),
  /** Each save makes another one. */
  versionId: z.string()
})

const readerNodeSchema = z.discriminatedUnion("type", [
  z.object({ type: z.enum(["page", "file"]), document: documentSchema }),
  /** A folder in which nothing is written, or a file that is no text. */
  z.object({
    type: z.enum(["root", "folder", "asset"]),
    title: z.string(),
    breadcrumbs: readerPresentationSchema.shape.breadcrumbs,
    path: routePathSchema,
    absolutePath: z.string(),
    downloadUrl: z.string().nullable()
  })
])

const versionSchema = z.object({
  id: z.string(),
  createdAt: dateTime,
  author: z.object({ type: z.enum(["user", "assistant"]), name: z.string() }),
  /** In lines, against the version before. */
  added: z.int(),
  removed: z.int()
})

/** In characters. */
const MAX_KNOWLEDGE_DOCUMENT_LENGTH = 2_000_000

const ofDocument = z.object({ path: z.string() })
const ofVersion = ofDocument.extend({ versionId: z.string() })
const saveSchema = ofDocument.extend({
  content: z.string().max(MAX_KNOWLEDGE_DOCUMENT_LENGTH),
  /** All saves of one sitting are one version in the history. */
  editSessionId: z.string(),
  /** The text that was changed. With another one at the head, the service refuses with CONFLICT. */
  expectedCurrentVersionId: z.string()
})
const applySchema = ofVersion.extend({ expectedCurrentVersionId: z.string() })
const savedSchema = z.object({ versionId: z.string(), updatedAt: dateTime })

export type KnowledgeAccess = z.infer<typeof accessSchema>
export type KnowledgeReaderEntry = z.infer<typeof readerEntrySchema>
export type KnowledgeReaderPresentation = z.infer<typeof readerPresentationSchema>
export type KnowledgeReaderNode = z.infer<typeof readerNodeSchema>
export type KnowledgeDocument = z.infer<typeof documentSchema>
export type KnowledgeVersion = z.infer<typeof versionSchema>
export type KnowledgeSave = z.infer<typeof saveSchema>
export type KnowledgeApply = z.infer<typeof applySchema>
export type SavedKnowledge = z.infer<typeof savedSchema>

export interface KnowledgeBaseHandlers {
  readonly access: () => KnowledgeAccess
  readonly readerNode: (path: readonly string[]) => KnowledgeReaderNode
  readonly getReaderPresentation: (path: readonly string[]) => KnowledgeReaderPresentation
  readonly listReaderEntries: () => KnowledgeReaderEntry[]
  readonly listVersions: (path: string) => KnowledgeVersion[]
  readonly readVersion: (version: z.infer<typeof ofVersion>) => { readonly content: string }
  readonly save: (save: KnowledgeSave) => SavedKnowledge
  readonly applyVersion: (apply: KnowledgeApply) => SavedKnowledge
}

export const knowledgeBaseRouter = (handlers: KnowledgeBaseHandlers) =>
  router({
    access: procedure.output(accessSchema).query(() => handlers.access()),
    readerNode: procedure
      .input(z.object({ path: routePathSchema }))
      .output(readerNodeSchema)
      .query(({ input }) => handlers.readerNode(input.path)),
    getReaderPresentation: procedure
      .input(z.object({ path: routePathSchema }))
      .output(readerPresentationSchema)
      .query(({ input }) => handlers.getReaderPresentation(input.path)),
    listReaderEntries: procedure
      .output(z.object({ entries: z.array(readerEntrySchema) }))
      .query(() => ({ entries: handlers.listReaderEntries() })),
    /** The newest first: that one is the document as it is. */
    listVersions: procedure
      .input(ofDocument)
      .output(z.object({ versions: z.array(versionSchema) }))
      .query(({ input }) => ({ versions: handlers.listVersions(input.path) })),
    readVersion: procedure
      .input(ofVersion)
      .output(z.object({ content: z.string() }))
      .query(({ input }) => handlers.readVersion(input)),
    save: procedure
      .input(saveSchema)
      .output(savedSchema)
      .mutation(({ input }) => handlers.save(input)),
    /** Its text becomes a new version, over the one that the user has seen. */
    applyVersion: procedure
      .input(applySchema)
      .output(savedSchema)
      .mutation(({ input }) => handlers.applyVersion(input))
  })
