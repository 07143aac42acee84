import { z } from "zod"
import { mutation, pagedQuery, query } from "../../route.ts"
import { CallbackAnswerSchema, PendingAskSchema, SettledAskSchema } from "../callbacks.ts"

/** What agents on this machine wait for, in whatever session. */
export const pendingAskRoutes = {
  list: query(
    z.object({}),
    z.object({
      asks: z.array(PendingAskSchema),
      /** Why there may be more. */
      incomplete: z.enum(["not_multiplexed", "peer_unanswered"]).nullable()
    })
  ),
  history: pagedQuery({}, { asks: z.array(SettledAskSchema) }),
  /** A refusal is an answer, too. */
  answer: mutation(
    z.object({
      sessionId: z.string(),
      callbackId: z.string(),
      kind: z.enum(["approval", "user_input"]),
      result: CallbackAnswerSchema
    }),
    z.object({ answered: z.boolean(), reason: z.string().optional() })
  )
}
