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

export type Library = z.infer<typeof librarySchema>

export interface LibraryHandlers {
  readonly get: (id: string) => Library
  readonly project: (id: string) => z.infer<typeof libraryProjectSchema> | null
}

export const libraryRouter = (handlers: LibraryHandlers) =>
  router({
    get: procedure
      .input(z.object({ id: z.string() }))
      .output(librarySchema)
      .query(({ input }) => handlers.get(input.id)),
    /** The project whose documents the library holds, if it belongs to one. */
    project: procedure
      .input(z.object({ id: z.string() }))
      .output(libraryProjectSchema.nullable())
      .query(({ input }) => handlers.project(input.id))
  })
