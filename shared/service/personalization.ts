import { z } from "zod"
import {
  INSTRUCTION_PRESETS,
  MAX_CUSTOM_INSTRUCTIONS_LENGTH
} from "../records/personalization/instructions.ts"
import { procedure, router } from "./procedures.ts"

const styleSchema = z.object({
  preset: z.enum(INSTRUCTION_PRESETS),
  custom: z.string().max(MAX_CUSTOM_INSTRUCTIONS_LENGTH).optional()
})

const instructionsSchema = styleSchema.extend({
  /** For all answers, or for those in one project. */
  type: z.enum(["global", "project"])
})

const chatSettingsSchema = z.object({
  /** Answers are written faster, */
  flashAnswers: z.boolean(),
  /** and draw on what the assistant has kept about the user, */
  memories: z.boolean(),
  /** on the organization's documents, */
  knowledge: z.boolean(),
  /** and on the user's country. */
  localisation: z.boolean()
})

const chatSettingChange = z.object({
  setting: chatSettingsSchema.keyof(),
  isOn: z.boolean()
})

const previewRequest = z.object({
  style: styleSchema,
  /** Which of the sample prompts; after the last comes the first again. */
  sample: z.int().nonnegative()
})

const previewSchema = z.object({ prompt: z.string(), answer: z.string() })

export type AnswerStyle = z.infer<typeof styleSchema>
export type PersonalizationInstructions = z.infer<typeof instructionsSchema>
export type ChatSettings = z.infer<typeof chatSettingsSchema>
export type ChatSettingChange = z.infer<typeof chatSettingChange>
export type PreviewRequest = z.infer<typeof previewRequest>
export type PersonalizationPreview = z.infer<typeof previewSchema>

export interface PersonalizationHandlers {
  readonly instructions: () => PersonalizationInstructions
  readonly saveInstructions: (instructions: PersonalizationInstructions) => void
  readonly preview: (request: PreviewRequest) => PersonalizationPreview
  readonly chatSettings: () => ChatSettings
  readonly changeChatSetting: (change: ChatSettingChange) => void
}

export const personalizationRouter = (handlers: PersonalizationHandlers) =>
  router({
    /** The user's own, for all answers. */
    instructions: procedure.output(instructionsSchema).query(() => handlers.instructions()),
    saveInstructions: procedure
      .input(instructionsSchema)
      .mutation(({ input }) => handlers.saveInstructions(input)),
    /** An answer as it would be with other instructions. */
    preview: procedure
      .input(previewRequest)
      .output(previewSchema)
      .query(({ input }) => handlers.preview(input)),
    chatSettings: procedure.output(chatSettingsSchema).query(() => handlers.chatSettings()),
    changeChatSetting: procedure
      .input(chatSettingChange)
      .mutation(({ input }) => handlers.changeChatSetting(input))
  })
