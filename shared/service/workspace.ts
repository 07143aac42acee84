import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const workspaceSchema = z.object({
  id: z.string(),
  name: z.string(),
  /** An emoji. */
  icon: z.string().nullable(),
  /** Everybody in the organization is in this one. */
  isDefault: z.boolean()
})

export type Workspace = z.infer<typeof workspaceSchema>

const searchRequest = z.object({
  query: z.string().optional(),
  /** The page, from 1. */
  cursor: z.number().int().positive().default(1)
})

const searchPage = z.object({
  items: z.array(workspaceSchema),
  /** Absent on the last page. */
  nextCursor: z.number().int().optional()
})

export interface WorkspaceHandlers {
  readonly search: (request: z.output<typeof searchRequest>) => z.infer<typeof searchPage>
}

export const workspaceRouter = (handlers: WorkspaceHandlers) =>
  router({
    /** The person's workspaces in the active organization. */
    search: procedure
      .input(searchRequest)
      .output(searchPage)
      .query(({ input }) => handlers.search(input))
  })
