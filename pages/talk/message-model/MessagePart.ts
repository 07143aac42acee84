import type { ChunkOf } from "#shared/records/chat/index.ts"
import type { McpAppPart } from "./McpAppPart.ts"
import type { DelegateExecution } from "./workflows/getPendingHarnessDelegateExecution.ts"
import type { WorkflowToolCall } from "./workflows/getWorkflowToolCall.ts"

/** What an answer is drawn from, in the order in which it is read. */
export type MessagePart =
  | TextPart
  | WorkingStepPart
  | ToolCallConfirmationPart
  | FilesPart
  | WorkflowRunPart
  | McpAppPart
  | ChunkOf<
      | "task_callback"
      | "canva"
      | "draft_canva"
      | "skill_change_proposal"
      | "plugin_change_proposal"
      | "scheduled_task"
      | "generated_image"
    >

export type PartOf<Type extends MessagePart["type"]> = Extract<MessagePart, { type: Type }>

/** Markdown, with its citations as custom elements. */
export interface TextPart {
  readonly type: "text"
  /** Stays while the text grows. */
  readonly id: string
  readonly text: string
}

/** What the assistant did between two things that it said. */
export interface WorkingStepPart {
  readonly type: "working_step"
  /** Empty while nothing is known of the work but that it goes on. */
  readonly steps: readonly WorkingStep[]
}

/** Tool calls that wait until the user allows them. */
export interface ToolCallConfirmationPart {
  readonly type: "tool_call_confirmation_step"
  readonly toolCalls: readonly ChunkOf<"tool_call">[]
}

export interface FilesPart {
  readonly type: "files"
  readonly files: readonly ChunkOf<"file_url">[]
}

/** The run of a workflow. */
export interface WorkflowRunPart {
  readonly type: "workflow"
  readonly workflowVersionId: string
  /** What its form begins with. */
  readonly workflowDefaultInput?: unknown
  /** Null in older answers, which name the workflow in another way. */
  readonly workflowToolCall: WorkflowToolCall | null
  /** Of a run that the assistant has started by itself, and whose end it waits for. */
  readonly delegateExecution?: DelegateExecution | undefined
}

export interface WorkingStep {
  readonly id: string
  readonly type: "toolCall" | "reasoning" | "commentary" | "compaction"
  /** Of the tool, or the type again. */
  readonly name: string
  readonly content?: string | undefined
  readonly isDone: boolean
  readonly isInterrupted?: boolean | undefined
  /** Absent while the step runs. */
  readonly success?: boolean | undefined
  /** Milliseconds since the epoch. */
  readonly startTime?: number | undefined
  readonly endTime?: number | undefined
  /** Address of a picture. */
  readonly icon?: string | undefined
  readonly toolCall?: ChunkOf<"tool_call"> | undefined
  readonly turn?: number | undefined
  /** What the service says of the call while it runs and when it is done, in the user's language. */
  readonly workingDescription?: string | undefined
  readonly doneDescription?: string | undefined
}
