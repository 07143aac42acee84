import type { LlmUIComponent } from "#shared/records/generated-ui/index.ts"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import type { HarnessStep } from "../../../talk/steps/index.ts"
import type { TodoList } from "./todoLists.ts"

/** What the answer of a coding session is drawn from, in the order in which it is read. */
export type CodeMessagePart =
  | CodeTextPart
  | HarnessStepsPart
  | RenderComponentPart
  | CodeMcpAppPart
  | ChunkOf<"task_callback">

export interface CodeTextPart {
  readonly type: "text"
  /** Unique within the message. It stays while the text grows. */
  readonly id: string
  readonly text: string
}

/** What the agent did between two things that it said. */
export interface HarnessStepsPart {
  readonly type: "harness_steps"
  readonly id: string
  /** Empty while nothing is known of the work but that it goes on. */
  readonly steps: readonly HarnessStep[]
  /** What the work waits for. */
  readonly pendingCallbackName?: string
}

/** A piece of interface that the agent has written. */
export interface RenderComponentPart {
  readonly type: "render_component"
  readonly id: string
  readonly component: LlmUIComponent
  readonly display: string | undefined
  readonly isPassiveNotice: boolean
  readonly isExperimental: boolean
}

export type McpAppState = "running" | "failed" | "completed"

/** An app that shows what a tool has done. */
export interface CodeMcpAppPart {
  readonly type: "mcp_app_resource"
  /** Of its page. */
  readonly uri: string
  readonly toolCall: ChunkOf<"tool_call">
  readonly provider?: AppProvider
  readonly status: McpAppState
}

export interface AssistantMessageContent {
  readonly parts: readonly CodeMessagePart[]
  readonly todoLists: readonly TodoList[]
}
