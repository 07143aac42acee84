import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/** By locale. */
const localizedText = z.record(z.string(), z.string())

/** A model that can answer in work chats, with how much it thinks. */
const workModelConfigSchema = z.object({
  model_alias: z.string(),
  reasoning_effort: z.string().optional(),
  model_display_name: z.string(),
  model_selector_label: localizedText.optional(),
  model_selector_description: localizedText.optional()
})

export type WorkModelConfig = z.infer<typeof workModelConfigSchema>

export interface ChatWorkHandlers {
  readonly modelConfigs: () => WorkModelConfig[]
  readonly isMigrated: () => boolean
}

export const chatWorkRouter = (handlers: ChatWorkHandlers) =>
  router({
    /** The first one answers when nothing is chosen. */
    modelConfigs: procedure
      .output(z.array(workModelConfigSchema))
      .query(() => handlers.modelConfigs()),
    /** Whether the organization's chats have been merged into its work. */
    isMigrated: procedure.output(z.boolean()).query(() => handlers.isMigrated())
  })
