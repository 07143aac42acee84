import { z } from "zod"
import {
  pluginComponentKindSchema,
  pluginComponentNameSchema,
  pluginIdSchema
} from "../plugins/pluginIds.ts"
import { procedure, router } from "./procedures.ts"

const pluginSchema = z.object({
  id: pluginIdSchema,
  name: z.string(),
  description: z.string(),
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
  readonly component: (request: PluginComponentRequest) => z.infer<typeof componentSchema>
}

export const pluginsRouter = (handlers: PluginsHandlers) =>
  router({
    list: procedure.output(z.array(pluginSchema)).query(() => handlers.list()),
    get: procedure
      .input(z.object({ pluginId: pluginIdSchema }))
      .output(pluginSchema)
      .query(({ input }) => handlers.get(input.pluginId)),
    component: procedure
      .input(componentRequest)
      .output(componentSchema)
      .query(({ input }) => handlers.component(input))
  })
