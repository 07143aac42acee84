import { z } from "zod"
import { mutation, nothing, resumable, subscription } from "../../route.ts"
import { CallbackAnswerSchema } from "../callbacks.ts"
import { MessageContextSchema, UserContentInputSchema } from "../content.ts"
import { QueueItemSchema } from "../messages.ts"

const sent = {
  sessionId: z.string(),
  content: z.array(UserContentInputSchema),
  messageContext: MessageContextSchema.optional(),
  /** The page's name for the message. It is taken once, however often it comes. */
  idempotencyKey: z.string()
}
const queued = { sessionId: z.string(), queueItemId: z.string() }
const rewritten = {
  ...queued,
  clientMessageId: z.string(),
  content: z.array(UserContentInputSchema),
  attachmentMessageIdempotencyKey: z.string().optional(),
  idempotencyKey: z.string()
}
/** The page's name for one edit of a queued message. */
const edit = { editId: z.string() }
const place = z.object({ queueItemId: z.string() })
const started = z.object({ queueItemId: z.string(), turnId: z.string().optional() })

/** Messages, turns, and messages that wait for their turn. */
export const sessionTurnRoutes = {
  sendMessage: mutation(z.object(sent), nothing),
  /** Says something while the agent works. */
  steerMessage: mutation(z.object({ ...sent, expectedTurnId: z.string() }), nothing),
  enqueueMessage: mutation(z.object(sent), started),
  replaceQueuedMessage: mutation(z.object(rewritten), place),
  /** The message comes first. It waits while the subscription lives. */
  startQueuedMessageEdit: subscription(
    z.object({ ...queued, ...edit, ...resumable }),
    QueueItemSchema
  ),
  saveQueuedMessageEdit: mutation(z.object({ ...rewritten, ...edit }), place),
  cancelQueuedMessageEdit: mutation(z.object({ ...queued, ...edit }), nothing),
  steerQueuedMessage: mutation(z.object({ ...queued, expectedTurnId: z.string() }), started),
  removeQueuedMessage: mutation(z.object(queued), nothing),
  /** A turn that was stopped or has failed holds the queue. From here on it begins what waits. */
  resumeQueue: mutation(z.object({ sessionId: z.string() }), nothing),
  interrupt: mutation(
    z.object({ sessionId: z.string(), idempotencyKey: z.string().optional() }),
    nothing
  ),
  retryTurn: mutation(
    z.object({ sessionId: z.string(), turnId: z.string(), idempotencyKey: z.string() }),
    nothing
  ),
  /** Asks again in other words. What came after the message goes. */
  editMessage: mutation(
    z.object({ ...sent, entryId: z.string(), stopBackgroundProcesses: z.boolean() }),
    nothing
  ),
  respondToCallback: mutation(
    z.object({ sessionId: z.string(), callbackId: z.string(), result: CallbackAnswerSchema }),
    nothing
  )
}
