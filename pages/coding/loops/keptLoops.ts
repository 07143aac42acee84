import { z } from "zod"
import { kept } from "../../service/kept/index.ts"
import { LoopFormScheduleSchema } from "./loopForm.ts"

const EnteredLoopSchema = z.object({ prompt: z.string(), schedule: LoopFormScheduleSchema })
/** As it stands in the dialog. */
export type EnteredLoop = z.infer<typeof EnteredLoopSchema>

const KeptLoopSchema = z.object({
  entered: EnteredLoopSchema,
  /** Null for a new one. */
  loopId: z.string().nullable(),
  /** The prompt that the dialog came with: it may still stand in the composer. */
  begunWith: z.string()
})
export type KeptLoop = z.infer<typeof KeptLoopSchema>

/** What is entered in the dialog, by session. Saving or closing it takes it, the end of the app does not. */
export const keptLoops = kept("loops", KeptLoopSchema, { limit: 50 })
