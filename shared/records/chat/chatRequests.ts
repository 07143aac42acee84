import { Schema } from "effect"
import { z } from "zod"
import {
  AppProvidedToolsCatalogSchema,
  type AppProvidedToolsCatalog
} from "../app-provided-tools/index.ts"
import { enteredValuesSchema } from "../generated-ui/OpenUiState.ts"
import { appInteractionsFeatureSchema } from "../mcp-apps/AppInteractions.ts"
import { messageFileSchema, messageKeySchema } from "./ChatMessage.ts"
import { productTypeSchema } from "./ChatRecord.ts"
import { contentChunkSchema } from "./ContentChunk.ts"

const requestIdSchema = z.uuid()

/** A user's message as it is sent. */
const sentMessageSchema = z.object({
  contentChunks: z.array(contentChunkSchema),
  files: z.array(
    z.union([
      messageFileSchema.pick({ type: true, name: true, url: true }),
      z.object({ type: z.string(), name: z.string(), attachmentId: z.string() }),
      z.object({
        type: z.string(),
        name: z.string(),
        libraryId: z.string(),
        libraryDocumentId: z.string()
      })
    ])
  ),
  quotedContent: z.unknown().optional(),
  reviewComments: z.array(z.unknown()).optional(),
  transcriptionsMetadata: z.unknown().optional()
})

/** What the answer may reach on the computer that asks. */
const computerAccess = {
  computerAccess: z.unknown().optional(),
  /** The computer shares folders, but not with the page that asks. */
  isComputerAccessUnasked: z.boolean().optional(),
  /** There may be folders, and nobody could tell. */
  hasComputerAccessFailed: z.boolean().optional(),
  computerAccessFailureCode: z.string().optional()
}

/** What has been said so far in the meeting that the question is about. */
const liveMeetingTranscriptSchema = z.object({
  meetingId: z.string(),
  /** A line for each passage, such as "[4:07] Me: Good morning". */
  transcriptMarkdown: z.string(),
  coveredThroughSeconds: z.number(),
  segmentCount: z.int(),
  hasDiarizedSpeakers: z.boolean()
})

const common = {
  ...computerAccess,
  /**
   * Of the page's making. The same one twice is one message: whoever got no answer sends the request
   * again as it was.
   */
  requestId: requestIdSchema,
  agentId: z.string().nullable(),
  agentsApiAgentId: z.string().nullable(),
  features: z.array(z.string()),
  disabledFeatures: z.array(z.string()).optional(),
  integrations: z.array(z.string()),
  libraries: z.array(z.string()),
  modelConfig: z.unknown().optional(),
  /** What the service's makers try out in place of its own choices. */
  completionOverrides: z.unknown().optional(),
  /** What apps lend to the answer. It stops at each call of them with a "client_tool_call". */
  appProvidedTools: z
    .custom<AppProvidedToolsCatalog>(Schema.is(AppProvidedToolsCatalogSchema))
    .optional(),
  mcpAppInteractions: z.array(appInteractionsFeatureSchema).optional(),
  enteredValues: z.array(enteredValuesSchema).optional(),
  liveMeetingTranscript: liveMeetingTranscriptSchema.optional()
}

export const sendRequestSchema = z.discriminatedUnion("mode", [
  /** A new message at the end of a chat, or of a new chat. */
  z.object({
    ...common,
    mode: z.literal("append"),
    /** Null makes a new chat. The bootstrap tells its id. */
    chatId: z.string().nullable(),
    /** Of a new chat. */
    productType: productTypeSchema,
    projectId: z.string().nullable().optional(),
    isTemporary: z.boolean().optional(),
    /** Of a new chat: about which it is. */
    meetingId: z.string().optional(),
    /** The newest message that the page shows. When the chat has gone on, it refuses. */
    after: messageKeySchema.nullable(),
    message: sentMessageSchema
  }),
  /** Another version of a user's message, and an answer to it. */
  z.object({
    ...common,
    mode: z.literal("edit"),
    chatId: z.string(),
    edited: messageKeySchema,
    message: sentMessageSchema
  }),
  /** Another version of an answer. */
  z.object({
    ...common,
    mode: z.literal("retry"),
    chatId: z.string(),
    retried: messageKeySchema
  })
])

const taskCallbackAnswerSchema = z.object({
  callbackId: z.string(),
  callbackName: z.string(),
  /** The value that the callback is then "submitted" with. */
  result: z.unknown(),
  rememberScope: z.string().optional()
})

/** Goes on with an answer: where its stream broke, or where it waits for callbacks. */
export const resumeRequestSchema = z.object({
  ...computerAccess,
  chatId: z.string(),
  messageId: z.string(),
  messageVersion: z.int(),
  callbackResults: z.array(taskCallbackAnswerSchema).optional()
})

/** Names the answer by its request while the page knows no more of it. */
export const stopRequestSchema = z.union([
  z.object({ requestId: requestIdSchema }),
  z.object({ chatId: z.string(), messageId: z.string(), messageVersion: z.int() })
])

export type SendRequest = z.infer<typeof sendRequestSchema>
export type ResumeRequest = z.infer<typeof resumeRequestSchema>
export type LiveMeetingTranscript = z.infer<typeof liveMeetingTranscriptSchema>
export type StopRequest = z.infer<typeof stopRequestSchema>
/** The answer to one callback. */
export type TaskCallbackAnswer = z.infer<typeof taskCallbackAnswerSchema>
