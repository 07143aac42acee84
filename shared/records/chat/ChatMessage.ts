import { z } from "zod"
import { dateTime } from "../../helpers/values/dateTime.ts"
import { visibilitySchema } from "./ChatRecord.ts"
import { contentChunkSchema } from "./ContentChunk.ts"
import { REACTIONS } from "./kinds.ts"
import { messageReferenceSchema } from "./MessageReference.ts"
import { workflowExecutionSchema } from "./workflowRecords.ts"

export const reactionSchema = z.enum(REACTIONS)
const generationStatusSchema = z.enum(["in-progress", "success", "canceled", "error"])

/** Names one version of a message. */
export const messageKeySchema = z.object({ id: z.string(), version: z.int() })

export const messageFileSchema = z.looseObject({
  type: z.string(),
  name: z.string(),
  url: z.string(),
  inlineId: z.string().nullable()
})

/** A rule of the organization that acted on the message. */
const guardrailSchema = z.object({
  /** Whether it stopped something or only noted it. */
  action: z.enum(["block", "notify"]),
  /** Where it acted. */
  point: z.string(),
  toolName: z.string().optional(),
  rules: z.array(z.object({ name: z.string(), url: z.string().optional() })).optional()
})

/** One version of one message. All versions of an `id` are alternatives for the same place. */
export const chatMessageSchema = z.object({
  ...messageKeySchema.shape,
  versionCount: z.int(),
  prevVersion: z.int().nullable(),
  nextVersion: z.int().nullable(),
  chatId: z.string(),
  /** The message version that this one follows. */
  parentId: z.string().nullable(),
  parentVersion: z.int().nullable(),
  /** From 0. A user's message and its answers share one. */
  turn: z.int(),
  role: z.enum(["user", "assistant"]),
  /** Whether this version is the one that is shown. */
  status: z.enum(["active", "inactive"]),
  generationStatus: generationStatusSchema,
  createdAt: dateTime,
  createdById: z.string().nullable(),
  /** Plain text, read where there are no chunks. */
  content: z.string().nullable(),
  contentChunks: z.array(contentChunkSchema).nullable(),
  /** The list came without the content: `message.get` has it. */
  contentOmitted: z.boolean().optional(),
  files: z.array(messageFileSchema),
  model: z.string().nullable(),
  agentId: z.string().nullable(),
  agentsApiAgentId: z.string().nullable(),
  reaction: reactionSchema,
  /** A `ModerationCategory`, or one that came later. */
  moderationCategory: z.string().nullable(),
  memories: z.array(z.unknown()).nullable(),
  references: z.array(messageReferenceSchema).nullable(),
  visibility: visibilitySchema,
  isAcceleratedAnswer: z.boolean(),
  followups: z.array(z.unknown()),
  /** The quote that the user sent along. */
  quotedContent: z.unknown(),
  reviewComments: z.array(z.unknown()).optional(),
  guardrails: z.array(guardrailSchema).optional(),
  /** The access to the computer that the service recorded for a user's message. */
  computerAccess: z.unknown().optional(),
  /** The run of a workflow that the answer hosts. */
  workflowExecution: workflowExecutionSchema.nullish()
})

export const chatMessagesListSchema = z.object({
  items: z.array(chatMessageSchema),
  /** Older messages are in the turns below this one. Absent when there are none. */
  nextCursor: z.int().optional(),
  hasPrivateFiles: z.boolean().optional(),
  hasWorkflowExecutions: z.boolean().optional(),
  hasModerationBlockedMessages: z.boolean().optional(),
  /** Messages that hold documents and are not on the active branch. */
  canvasMessagesOffActiveBranch: z.array(messageKeySchema).optional()
})

export type MessageKey = z.infer<typeof messageKeySchema>
export type MessageFile = z.infer<typeof messageFileSchema>
export type ChatMessage = z.infer<typeof chatMessageSchema>
export type ChatMessagesList = z.infer<typeof chatMessagesListSchema>
export type GenerationStatus = z.infer<typeof generationStatusSchema>
export type GuardrailBlock = z.infer<typeof guardrailSchema>
export type Reaction = z.infer<typeof reactionSchema>
