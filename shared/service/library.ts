import { z } from "zod"
import { procedure, router } from "./procedures.ts"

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
  workspace_sharing_role: z.string().nullable()
})

const libraryProjectSchema = z.object({ id: z.string(), name: z.string() })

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

export type SupportedFiletypes = z.infer<typeof supportedFiletypesSchema>
export type EncapsulatedFile = z.infer<typeof encapsulatedFileSchema>
export type Library = z.infer<typeof librarySchema>

export interface LibraryHandlers {
  /** Those that the user may read. */
  readonly all: () => { readonly data: readonly Library[] }
  readonly get: (id: string) => Library
  readonly project: (id: string) => z.infer<typeof libraryProjectSchema> | null
  readonly getSupportedFiletypes: () => SupportedFiletypes
  readonly encapsulateFileInLibrary: (file: File) => Promise<EncapsulatedFile>
}

export const libraryRouter = (handlers: LibraryHandlers) =>
  router({
    all: procedure
      .output(z.object({ data: z.array(librarySchema).readonly() }))
      .query(() => handlers.all()),
    get: procedure
      .input(z.object({ id: z.string() }))
      .output(librarySchema)
      .query(({ input }) => handlers.get(input.id)),
    /** The project whose documents the library holds, if it belongs to one. */
    project: procedure
      .input(z.object({ id: z.string() }))
      .output(libraryProjectSchema.nullable())
      .query(({ input }) => handlers.project(input.id)),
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
