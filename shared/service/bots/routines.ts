import { z } from "zod"
import { mutation, nothing } from "../route.ts"

export const routineRoutes = {
  /** Refused with "thread_archived", or with "refused" where it must go on. */
  pause: mutation(
    z.object({
      botId: z.string(),
      /** "schedule:" or "trigger:", and its id. */
      routine: z.string(),
      paused: z.boolean()
    }),
    nothing
  )
}
