import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"
import { ContentChunkSchema } from "./chunks.ts"
import { MessageContextSchema, UserContentInputSchema } from "./content.ts"
import { GoalSchema } from "./sessions.ts"

/** One message of a coding session. */
export const CodeSessionMessageSchema = z.object({
  id: z.string(),
  sessionId: z.string(),
  /** Under which the page has sent it. Copies of one message have the same. */
  idempotencyKey: z.string().optional(),
  /** Bots have "tool" and "system", too. */
  role: knownText<"user" | "assistant" | "tool" | "system">(),
  /** Grows within a session, with gaps. A question and its answer share it. */
  turn: z.number(),
  status: knownText<"generating" | "complete">(),
  contentChunks: z.array(ContentChunkSchema),
  /** ISO text. */
  createdAt: z.string().optional(),
  messageContext: MessageContextSchema.optional(),
  /** "turn_steer" for one that came while its turn was running. */
  source: z.string().optional(),
  /** Of a message that nobody typed. */
  origin: z
    .object({
      kind: knownText<"loop">(),
      loopId: z.string().optional(),
      /** Milliseconds since the epoch. */
      firedAt: z.number().optional()
    })
    .optional(),
  /** What ended the turn. */
  turnError: z.object({ message: z.string(), code: z.string().nullable() }).optional(),
  turnHookStop: z.object({ hookName: z.string(), message: z.string() }).optional(),
  /** To try the turn again with. */
  turnId: z.string().optional(),
  /** To fork the session with: the last answer that the copy keeps. */
  forkEntryId: z.string().optional()
})
export type CodeSessionMessage = z.infer<typeof CodeSessionMessageSchema>

/** A message that waits for its turn. */
export const QueueItemSchema = z.object({
  queueItemId: z.string(),
  clientMessageId: z.string().nullable(),
  content: z.array(UserContentInputSchema),
  /** Of the message that the attachments were uploaded for. */
  attachmentMessageIdempotencyKey: z.string().optional()
})
export type QueueItem = z.infer<typeof QueueItemSchema>

/** An open session as it is now. */
export const CodeSessionStateSchema = z.object({
  /** Any other status is an end: the session does nothing more until it is told to. */
  status: knownText<"starting" | "running" | "waiting">(),
  failureCode: z.string().optional(),
  failureReason: z.string().optional(),
  /** The oldest first. */
  messages: z.array(CodeSessionMessageSchema),
  activeTurn: z
    .object({
      id: z.string(),
      queueItemId: z.string().nullable(),
      /** The agent has not read them yet. */
      pendingSteerMessageIds: z.array(z.string())
    })
    .optional(),
  turnQueue: z.object({ paused: z.boolean(), items: z.array(QueueItemSchema) }).optional(),
  pendingCallbackIds: z.array(z.string()).optional(),
  goal: GoalSchema.optional(),
  backgroundProcesses: z.array(
    z.object({
      processId: z.string(),
      command: z.string(),
      status: knownText<"running" | "completed" | "failed" | "stopped">(),
      exitCode: z.number().optional(),
      /** Milliseconds since the epoch. */
      startedAt: z.number()
    })
  ),
  subagents: z.array(z.object({ id: z.string(), name: z.string(), status: z.string() })),
  integrationWarnings: z.array(z.object({ id: z.string(), message: z.string() })).optional(),
  sessionNotices: z.array(z.object({ level: z.string(), message: z.string() })).optional(),
  promptSuggestion: z
    .object({
      text: z.string(),
      turnId: z.string(),
      /** The later suggestion has the higher one. */
      sequence: z.number()
    })
    .optional(),
  /** Turns that are no longer part of the conversation, both ends included. */
  historyCuts: z.array(z.object({ fromTurn: z.number(), throughTurn: z.number() })).optional(),
  contextWindow: z.object({ usedTokens: z.number().nullable(), sizeTokens: z.number() }).optional()
})
export type CodeSessionState = z.infer<typeof CodeSessionStateSchema>
