import { z } from "zod"
import { contentChunkSchema } from "../chat/ContentChunk.ts"

export const PROMPT_CONFIG_VERSION = 1

/** What a task asks the assistant each time, and what the answer may draw on. */
export const promptConfigSchema = z.object({
  version: z.literal(PROMPT_CONFIG_VERSION),
  message: z.array(contentChunkSchema),
  /** By id. */
  libraries: z.array(z.string()).max(200),
  /** The project that its chats belong to. */
  projectId: z.string().nullable(),
  /** The service's own choice when absent. */
  modelConfig: z
    .object({ model_alias: z.string(), reasoning_effort: z.string().optional() })
    .exactOptional()
})

export type PromptConfig = z.infer<typeof promptConfigSchema>
