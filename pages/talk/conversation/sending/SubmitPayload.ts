import type { ContentChunk, SendRequest } from "#shared/records/chat/index.ts"
import type { ChatInputFile } from "../../composer/index.ts"

/** How an answer is to be made, whatever it answers. */
export type AnswerSettings = Pick<
  SendRequest,
  "agentId" | "agentsApiAgentId" | "features" | "integrations" | "libraries" | "modelConfig"
>

/** What the user sends. */
export interface SubmitPayload extends AnswerSettings {
  readonly value: {
    readonly files: readonly ChatInputFile[]
    readonly inputValue: ContentChunk[]
    readonly quotedContent?: unknown
    readonly reviewComments?: unknown[]
    readonly transcriptionsMetadata?: unknown
  }
}
