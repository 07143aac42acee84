import { z } from "zod"
import { kept } from "../../service/kept/index.ts"

/** As it stands in the dialog, also where it is no budget yet. */
const EnteredGoalSchema = z.object({
  objective: z.string(),
  tokens: z.string(),
  cost: z.string()
})
export type EnteredGoal = z.infer<typeof EnteredGoalSchema>

const KeptGoalSchema = z.object({
  entered: EnteredGoalSchema,
  /** It was a change of the goal that there was. */
  isEdit: z.boolean(),
  /** The objective that the dialog came with: it may still stand in the composer. */
  begunWith: z.string()
})
export type KeptGoal = z.infer<typeof KeptGoalSchema>

/**
 * What is entered in the dialog, by session or by the composer's draft. Setting the goal or closing the dialog
 * takes it, the end of the app does not.
 */
export const keptGoals = kept("goals", KeptGoalSchema, { limit: 50 })
