import { z } from "zod"
import { HIRE_LEVELS, InboxAnswerSchema } from "../../records/bots/InboxItem.ts"
import { mutation, nothing, query } from "../route.ts"

const ofItem = { botId: z.string(), inboxItemId: z.string() }
/** Read with `readInbox`, so that one that is damaged costs no other one. */
const item = z.unknown()

/** In characters, of each text. */
export const MAX_INBOX_ANSWER_LENGTH = 20_000

/** What bots put before their user. Each write gives the item as it is then. */
export const inboxRoutes = {
  all: query(
    nothing,
    z.object({
      items: z.array(z.object({ botId: z.string(), item, threadTitle: z.string().nullish() })),
      chonks: z.array(z.object({ botId: z.string(), name: z.string() }))
    })
  ),
  /** Null for one that was never there. */
  item: query(z.object(ofItem), item),
  /**
   * Refused with PRECONDITION_FAILED when somebody else was first. The same answer twice is one. For an
   * approval `choice` is a word of the wire, for a question the label of a choice.
   */
  answer: mutation(
    z.object({
      ...ofItem,
      ...InboxAnswerSchema.shape,
      /** Of a bot that is taken on: what it may do, by server. Older services refuse it. */
      access: z
        .record(
          z.string(),
          z.object({
            level: z.enum(HIRE_LEVELS),
            /** Tools that may act by themselves though they would ask first. */
            allowed: z.array(z.string())
          })
        )
        .optional()
    }),
    item
  ),
  dismiss: mutation(z.object(ofItem), item),
  /** `now` is the page's clock, in milliseconds: "tomorrow morning" is that of its user. */
  snooze: mutation(z.object({ ...ofItem, now: z.number(), timezone: z.string() }), item),
  decidePlugin: mutation(
    z.object({ ...ofItem, decision: z.enum(["save", "discard"]) }),
    z.object({ item })
  )
}
