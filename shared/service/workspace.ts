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

const workspaceSettingsSchema = z.object({
  /** The workspace's conversations are told to its administrators' own monitoring. */
  otel_instrumentation_enabled: z.boolean()
})

export type WorkspaceSettings = z.infer<typeof workspaceSettingsSchema>

const settingsRequest = z.object({ workspaceId: z.string() })

const settingsChange = settingsRequest.extend({ settings: workspaceSettingsSchema.partial() })

export interface WorkspaceHandlers {
  readonly search: (request: z.output<typeof searchRequest>) => z.infer<typeof searchPage>
  readonly settings: (request: z.output<typeof settingsRequest>) => WorkspaceSettings
  readonly changeSettings: (change: z.output<typeof settingsChange>) => void
}

export const workspaceRouter = (handlers: WorkspaceHandlers) =>
  router({
    /** The person's workspaces in the active organization. */
    search: procedure
      .input(searchRequest)
      .output(searchPage)
      .query(({ input }) => handlers.search(input)),
    /** Only for those who administer the workspace, as is changing them. */
    settings: procedure
      .input(settingsRequest)
      .output(workspaceSettingsSchema)
      .query(({ input }) => handlers.settings(input)),
    changeSettings: procedure
      .input(settingsChange)
      .mutation(({ input }) => handlers.changeSettings(input))
  })
