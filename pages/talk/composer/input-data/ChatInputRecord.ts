import type { Annotation } from "./Annotation.ts"
import type { ChatInputData } from "./ChatInputData.ts"
import type { ReviewComment } from "./ReviewComment.ts"

/** Something chosen beside the text, with what its control shows of it. */
export interface ChosenItem {
  readonly id: string
  readonly name: string
  readonly iconUrl?: string
}

/** Of an answer in work chats. */
export interface WorkModelSelection {
  readonly model_alias: string
  readonly reasoning_effort?: string | undefined
}

/** Facts about how the text came to be. */
export interface RecordedEvents {
  /** In the order of the pastes. */
  readonly pastedTextLengths: readonly number[]
}

/** All that one message will carry, as the composer keeps it. */
export interface ChatInputRecord extends ChatInputData {
  readonly quote: string | null
  readonly reviewComments: readonly ReviewComment[]
  readonly annotations: readonly Annotation[]
  readonly connectors: readonly ChosenItem[]
  readonly libraries: readonly ChosenItem[]
  readonly project: ChosenItem | null
  readonly workflow: ChosenItem | null
  readonly modelConfig: WorkModelSelection | null
  readonly recordedEvents: RecordedEvents
  /** The chat whose files the uploads will be. */
  readonly uploadTargetChatId: string | null
}

export const FORM_DEFAULT_VALUES: ChatInputRecord = {
  message: [],
  files: [],
  annotations: [],
  reviewComments: [],
  workflow: null,
  mode: "fast",
  modelConfig: null,
  libraries: [],
  project: null,
  agent: null,
  connectors: [],
  tools: {},
  quote: null,
  recordedEvents: { pastedTextLengths: [] },
  transcriptionsMetadata: null,
  uploadTargetChatId: null
}
