/*
 * Pairs the name of each request about an agent's turns with two zod schemas, one for its params
 * and one for its result. One table covers turns that are started, steered, retried or
 * interrupted, the other the messages that wait in a queue. A queued message is followed by its
 * `queueItemId`: enqueueing returns it, and replacing, removing, steering or editing the message
 * takes it. The small schemas at the top go into the params by shorthand, so their constant names
 * are also the field names on the wire, and renaming one changes the protocol.
 */
import { z } from "zod"
import { AppServerCallbackOutputSchema } from "./callbacks.ts"
import { AppServerQueueEntrySchema, AppServerQueueItemSchema } from "./content.ts"
import { ack, idempotencyKey, sessionId, sessionIdOnly, userMessage } from "./fields.ts"

const queueItemId = z.string()
/**
 * Required wherever it appears, so a caller has to know a turn's id before it can steer, retry or
 * interrupt.
 */
const expectedTurnId = z.string()
/**
 * An empty array passes this check too.
 */
const entries = z.array(AppServerQueueEntrySchema)
/**
 * Chosen by the caller: the answer to `edit/start` holds only the item, and save and cancel take
 * the id again.
 */
const editId = z.string()

export const TurnStartResponseSchema = z.object({ turn: z.object({ id: z.string() }) })
/**
 * A retry answers with a turn id in the same shape as a start.
 */
export const TurnRetryResponseSchema = TurnStartResponseSchema
/**
 * Accepts any object and keeps its unknown keys, so added fields do not fail the parse.
 */
export const TurnSteerResponseSchema = z.looseObject({})
/**
 * `outcome` is plain text, so a new kind of outcome still parses.
 */
export const SessionSubagentsInterruptResponseSchema = z.object({
  results: z.array(
    z.object({ name: z.string(), outcome: z.string(), error: z.string().optional() })
  )
})
/**
 * Missing, null and empty text all pass, so callers have to handle each.
 */
export const SuggestPromptResponseSchema = z.object({ text: z.string().nullish() })
export const TurnEnqueueResponseSchema = z.object({
  queueItemId,
  /** Of the turn that it went into at once. */
  turnId: z.string().optional()
})
export const TurnQueueReplaceResponseSchema = z.object({ queueItemId })
export const TurnQueueEditSaveResponseSchema = z.object({ queueItemId })
/**
 * Unlike the answer to enqueueing, this one must name a turn.
 */
export const TurnQueueSteerResponseSchema = z.object({ queueItemId, turnId: z.string() })

export const turnMethods = {
  "turn/start": {
    params: z.object({ sessionId, idempotencyKey, ...userMessage }),
    result: TurnStartResponseSchema
  },
  "turn/steer": {
    params: z.object({ sessionId, idempotencyKey, ...userMessage, expectedTurnId }),
    result: TurnSteerResponseSchema
  },
  "turn/retry": {
    params: z.object({ sessionId, idempotencyKey, expectedTurnId }),
    result: TurnRetryResponseSchema
  },
  "turn/interrupt": { params: z.object({ sessionId, expectedTurnId }), result: ack },
  "session/subagents/interrupt": {
    params: z.object({ sessionId, reason: z.string() }),
    result: SessionSubagentsInterruptResponseSchema
  },
  "session/suggestPrompt": { params: sessionIdOnly, result: SuggestPromptResponseSchema },
  "callback/result": {
    params: z.object({
      /** Who asks: maybe a subagent. */
      sessionId,
      result: z.object({ callbackId: z.string(), output: AppServerCallbackOutputSchema })
    }),
    result: ack
  }
}

/** Messages that wait for their turn. */
export const queueMethods = {
  "session/turn/enqueue": {
    params: z.object({
      sessionId,
      idempotencyKey,
      entries,
      /** Another session that writes. */
      sender: z.object({ sessionId, title: z.string().optional() }).optional(),
      delivery: z.string().optional()
    }),
    result: TurnEnqueueResponseSchema
  },
  "session/turn/queue/replace": {
    params: z.object({ sessionId, idempotencyKey, queueItemId, entries }),
    result: TurnQueueReplaceResponseSchema
  },
  "session/turn/queue/remove": { params: z.object({ sessionId, queueItemId }), result: ack },
  "session/turn/queue/resume": { params: sessionIdOnly, result: ack },
  "session/turn/queue/steer": {
    params: z.object({ sessionId, queueItemId, expectedTurnId }),
    result: TurnQueueSteerResponseSchema
  },
  /** Holds the message until the edit is saved or cancelled, or the connection ends. */
  "session/turn/queue/edit/start": {
    params: z.object({ sessionId, queueItemId, editId }),
    result: z.object({ item: AppServerQueueItemSchema })
  },
  "session/turn/queue/edit/save": {
    params: z.object({ sessionId, idempotencyKey, queueItemId, editId, entries }),
    result: TurnQueueEditSaveResponseSchema
  },
  "session/turn/queue/edit/cancel": {
    params: z.object({ sessionId, queueItemId, editId }),
    result: ack
  }
}
