import { z } from "zod"

/** Who brings an app: a connected service, a plugin, or a server that the user has set up. */
export const appProviderSchema = z.object({
  type: z.enum(["connector", "plugin", "mcp_server"]),
  /** Of a connected service. */
  integrationId: z.string().optional(),
  pluginName: z.string().optional(),
  /** Of a session on this machine: which of its servers brings the app. */
  server: z.string().optional(),
  /** Plugins may show something else in each chat. */
  chatId: z.string().optional()
})

export type AppProvider = z.infer<typeof appProviderSchema>
