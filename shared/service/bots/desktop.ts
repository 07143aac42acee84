import { z } from "zod"
import { BotNoteSchema } from "../../records/bots/BotNote.ts"
import { mutation } from "../route.ts"

/** Under it an order is carried out once, and told to be done. */
const order = { idempotencyKey: z.string(), threadId: z.string() }

/** What a bot wants done on a machine of its user. */
const DesktopOrderSchema = z.discriminatedUnion("kind", [
  z.object({
    ...order,
    kind: z.literal("start"),
    /** Of the ask that must have allowed exactly this. */
    inboxItemId: z.string(),
    title: z.string().nullish(),
    folder: z.string(),
    prompt: z.string(),
    /** It can only make a session ask more than its user's own policy does. */
    approvalPolicy: z.string().nullish()
  }),
  z.object({
    ...order,
    kind: z.literal("send"),
    localSessionId: z.string(),
    text: z.string(),
    senderSessionId: z.string()
  }),
  /** Ends the turn. The session stays for its user. */
  z.object({ ...order, kind: z.literal("stop"), localSessionId: z.string() })
])
export type DesktopOrder = z.infer<typeof DesktopOrderSchema>

const DesktopReportSchema = z.union([
  /** What became of an order. */
  z.object({
    idempotencyKey: z.string(),
    result: z.discriminatedUnion("kind", [
      z.object({ kind: z.literal("done"), localSessionId: z.string().nullable() }),
      z.object({ kind: z.literal("declined") }),
      z.object({ kind: z.literal("failed"), reason: z.string() })
    ])
  }),
  /** How one of the bot's sessions stands. */
  z.object({
    localSessionId: z.string(),
    threadId: z.string(),
    status: z.enum(["working", "waiting", "idle", "failed", "gone"]),
    /** Of its agent. */
    lastWords: z.string().nullable(),
    updatedAt: z.number()
  })
])
export type DesktopReport = z.infer<typeof DesktopReportSchema>

/** The app gives up a call that isn't answered within 30 s. */
export const PASS_HELD_MS = 20_000

export const desktopRoutes = {
  /**
   * Held by the service until there is something to do or to say. Whoever has something to report ends
   * it and begins the next one. Orders and notes come until a later pass reports or follows them.
   */
  pass: mutation(
    z.object({
      botId: z.string(),
      /** This installation, the same after each start. */
      clientId: z.string(),
      machine: z.string(),
      /** Older services don't know it. */
      canStartLocal: z.boolean().optional(),
      reports: z.array(DesktopReportSchema),
      /** The last note that has come. */
      afterNote: z.string().nullish()
    }),
    z.object({
      outcome: z.enum(["continue", "ended", "ended_for_good"]),
      orders: z.array(DesktopOrderSchema),
      notes: z.array(BotNoteSchema)
    })
  )
}
