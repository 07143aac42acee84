import { z } from "zod"
import { MAX_USER_MESSAGE_LENGTH } from "../../records/bots/userMessages.ts"
import { appNeeds } from "../../records/mcp-apps/appNeeds.ts"
import { mutation, nothing, query } from "../route.ts"

/** A plugin as it was when a thread used it. */
const pluginVersion = { pluginId: z.string(), version: z.string() }
export type PluginVersion = z.infer<z.ZodObject<typeof pluginVersion>>

/** A tool that shows an app instead of words. */
export const AppToolSchema = z.object({
  ...pluginVersion,
  /** Of the plugin's servers. */
  server: z.string(),
  tool: z.string(),
  title: z.string()
})
export type AppTool = z.infer<typeof AppToolSchema>

/** A plugin that a bot can have. */
const CataloguePluginSchema = z.object({
  kind: z.string(),
  name: z.string(),
  on: z.boolean(),
  /** With the user, who hasn't made it. */
  shared: z.boolean(),
  /** Patterns of the documents that it shows. */
  opens: z.array(z.string())
})
export type CataloguePlugin = z.infer<typeof CataloguePluginSchema>

const ofThread = { botId: z.string(), threadId: z.string() }

/** What plugins bring to a bot: apps in its threads, and views of its documents. */
export const pluginRoutes = {
  catalogue: query(
    z.object({ botId: z.string() }),
    z.object({ plugins: z.array(CataloguePluginSchema) })
  ),
  /** All that are on from then on. */
  setEnabled: mutation(
    z.object({
      botId: z.string(),
      enabled: z.array(z.object({ kind: z.string(), name: z.string() }))
    }),
    nothing
  ),
  apps: query(
    z.object({ botId: z.string(), plugins: z.array(z.object(pluginVersion)) }),
    z.object({ apps: z.array(AppToolSchema) })
  ),
  appPage: query(
    z.object({
      botId: z.string(),
      ...pluginVersion,
      server: z.string(),
      tool: z.string()
    }),
    z.object({
      html: z.string(),
      ...appNeeds,
      /** Of the sandbox, for this plugin's apps alone. */
      domain: z.string()
    })
  ),
  /** The result comes in the thread, under the page's `callId`. */
  callAppTool: mutation(
    z.object({
      ...ofThread,
      ...pluginVersion,
      callId: z.string(),
      server: z.string(),
      tool: z.string(),
      arguments: z.record(z.string(), z.unknown())
    }),
    z.discriminatedUnion("decision", [
      z.object({ decision: z.literal("allowed") }),
      z.object({ decision: z.literal("refused"), message: z.string() })
    ])
  ),
  appMessage: mutation(
    z.object({
      ...ofThread,
      ...pluginVersion,
      text: z.string().min(1).max(MAX_USER_MESSAGE_LENGTH),
      idempotencyKey: z.string()
    }),
    nothing
  )
}
