import { z } from "zod"
import { procedure, router } from "./procedures.ts"
import { userSessionSchema, type UserSession } from "./session.ts"

/** Words that dictation would not know otherwise, in the user's order. */
const vocabularySchema = z.array(z.string())

type DictationVocabulary = z.infer<typeof vocabularySchema>

const trainingUseSchema = z.object({
  /** New models may learn from the user's conversations. */
  isAllowed: z.boolean()
})

export type TrainingUse = z.infer<typeof trainingUseSchema>

export interface UserHandlers {
  readonly session: () => UserSession
  readonly getDictationVocabulary: () => DictationVocabulary
  readonly setDictationVocabulary: (vocabulary: DictationVocabulary) => void
  readonly trainingUse: () => TrainingUse
  readonly setTrainingUse: (use: TrainingUse) => void
  readonly getKnowledgeToggleState: () => { readonly enabled: boolean }
  readonly delete: () => void
}

export const userRouter = (handlers: UserHandlers) =>
  router({
    session: procedure.output(userSessionSchema).query(() => handlers.session()),
    getDictationVocabulary: procedure
      .output(vocabularySchema)
      .query(() => handlers.getDictationVocabulary()),
    /** Replaces the whole list. */
    setDictationVocabulary: procedure
      .input(vocabularySchema)
      .mutation(({ input }) => handlers.setDictationVocabulary(input)),
    trainingUse: procedure.output(trainingUseSchema).query(() => handlers.trainingUse()),
    setTrainingUse: procedure
      .input(trainingUseSchema)
      .mutation(({ input }) => handlers.setTrainingUse(input)),
    /** Whether answers may draw on what the assistant has written down. */
    getKnowledgeToggleState: procedure
      .output(z.object({ enabled: z.boolean() }))
      .query(() => handlers.getKnowledgeToggleState()),
    /** Ends the account, for ever. */
    delete: procedure.mutation(() => handlers.delete())
  })
