import { z } from "zod"
import { appProviderSchema } from "./AppProvider.ts"

/** The app of one tool call. */
const interactionSourceSchema = z.object({
  toolCallId: z.string(),
  toolName: z.string(),
  /** Absent for a server that the user has set up: its integration names it. */
  provider: appProviderSchema.optional(),
  /** Of the app's page. */
  resourceUri: z.string(),
  integrationId: z.string().optional(),
  integrationName: z.string()
})

/** What an app once told the model. */
const interactionSchema = z.object({
  content: z.array(z.object({ type: z.literal("text"), text: z.string() }))
})

/** What people did in one app since their last message, as the next one carries it. */
export const appInteractionsFeatureSchema = z.object({
  type: z.literal("feature"),
  feature: z.object({
    type: z.literal("mcp_app_interactions"),
    id: z.string(),
    source: interactionSourceSchema,
    interactions: z.array(interactionSchema)
  })
})

export type McpAppInteractionSource = z.infer<typeof interactionSourceSchema>
export type McpAppInteraction = z.infer<typeof interactionSchema>
export type McpAppInteractionsFeature = z.infer<typeof appInteractionsFeatureSchema>

/** What one app has told since the last message. */
export interface McpAppInteractionEntry {
  readonly id: string
  readonly source: McpAppInteractionSource
  readonly interactions: readonly McpAppInteraction[]
}
