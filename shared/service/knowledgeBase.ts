import { z } from "zod"
import { dateTime } from "../records/chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

const pathSchema = z.array(z.string())

const accessSchema = z.object({
  type: z.enum(["enabled", "disabled_by_admin", "unavailable"])
})

/** One folder or document, as the reader lists it. */
const readerEntrySchema = z.object({
  /** A "page" can hold others, a "file" cannot. */
  type: z.enum(["root", "page", "file"]),
  label: z.string(),
  /** Below the root, which has no segment. */
  path: pathSchema,
  absolutePath: z.string(),
  description: z.string().nullable(),
  managedBy: z.string().nullable(),
  readOnly: z.boolean(),
  updatedAt: dateTime.nullable()
})

const readerNodeSchema = readerEntrySchema.extend({
  /** Markdown; null for a folder. */
  content: z.string().nullable()
})

/** How the reader heads a document. */
const readerPresentationSchema = z.object({
  title: z.string(),
  description: z.string().nullable(),
  /** From the root down to the folder that holds it. */
  breadcrumbs: z.array(z.object({ label: z.string(), path: pathSchema }))
})

export interface KnowledgeBaseHandlers {
  readonly access: () => z.infer<typeof accessSchema>
  readonly readerNode: (path: readonly string[]) => z.input<typeof readerNodeSchema>
  readonly getReaderPresentation: (
    path: readonly string[]
  ) => z.infer<typeof readerPresentationSchema>
  readonly listReaderEntries: () => z.input<typeof readerEntrySchema>[]
}

export const knowledgeBaseRouter = (handlers: KnowledgeBaseHandlers) =>
  router({
    access: procedure.output(accessSchema).query(() => handlers.access()),
    readerNode: procedure
      .input(z.object({ path: pathSchema }))
      .output(readerNodeSchema)
      .query(({ input }) => handlers.readerNode(input.path)),
    getReaderPresentation: procedure
      .input(z.object({ path: pathSchema }))
      .output(readerPresentationSchema)
      .query(({ input }) => handlers.getReaderPresentation(input.path)),
    listReaderEntries: procedure
      .output(z.object({ entries: z.array(readerEntrySchema) }))
      .query(() => ({ entries: handlers.listReaderEntries() }))
  })
