import { z } from "zod"
import {
  pluginComponentKindSchema,
  pluginComponentNameSchema,
  pluginIdSchema
} from "../plugins/pluginIds.ts"
import { procedure, router } from "./procedures.ts"
import { proposalRequestSchema, type ProposalRequest } from "./proposals.ts"

const pluginSchema = z.object({
  id: pluginIdSchema,
  /** By which texts mention it. */
  name: z.string(),
  displayName: z.string(),
  description: z.string(),
  /** A drawing that its author has made. */
  icon: z.unknown().optional(),
  /** "ready" once it can be used. */
  status: z.string(),
  components: z.array(
    z.object({ kind: pluginComponentKindSchema, name: z.string(), description: z.string() })
  ),
  sharing: z.object({ scope: z.enum(["private", "workspace"]) })
})

const componentRequest = z.object({
  pluginId: pluginIdSchema,
  kind: pluginComponentKindSchema,
  name: pluginComponentNameSchema
})

const componentSchema = z.object({
  kind: pluginComponentKindSchema,
  name: z.string(),
  markdown: z.string().nullable()
})

export type Plugin = z.infer<typeof pluginSchema>
export type PluginComponentRequest = z.infer<typeof componentRequest>

export interface PluginsHandlers {
  readonly list: () => Plugin[]
  readonly get: (pluginId: string) => Plugin
  readonly saveProposal: (request: ProposalRequest) => Plugin
  readonly component: (request: PluginComponentRequest) => z.infer<typeof componentSchema>
}

export const pluginsRouter = (handlers: PluginsHandlers) =>
  router({
    list: procedure
      .output(z.object({ plugins: z.array(pluginSchema) }))
      .query(() => ({ plugins: handlers.list() })),
    get: procedure
      .input(z.object({ pluginId: pluginIdSchema }))
      .output(pluginSchema)
      .query(({ input }) => handlers.get(input.pluginId)),
    component: procedure
      .input(componentRequest)
      .output(componentSchema)
      .query(({ input }) => handlers.component(input)),
    /** Saves it as the answer proposes it. Whoever saves it again gets the same plugin. */
    saveProposal: procedure
      .input(proposalRequestSchema)
      .output(pluginSchema)
      .mutation(({ input }) => handlers.saveProposal(input))
  })
