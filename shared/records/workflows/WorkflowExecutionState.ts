import type { JsonSchema } from "../../helpers/json-schema/index.ts"
import type { StatePatch } from "../../helpers/state-patch/index.ts"
import type { ContentChunk } from "../chat/ContentChunk.ts"

/** The run of a workflow as its event stream tells it. */
export interface WorkflowExecutionState extends WorkflowSteps {
  readonly id: string
  readonly todoList?: { readonly items: readonly WorkflowTodo[] }
  /** By the address of a document, the key by which steps name it. */
  readonly canvasUriToKeys?: Readonly<Record<string, string>>
  /** What the run was started with. */
  readonly input?: unknown
  readonly data: {
    readonly status: WorkflowRunStatus
    /** Of the last event that was applied. The page writes it, not the service. */
    readonly lastBrokerSequence?: number
  }
}

export interface WorkflowSteps {
  /** In the order of the run. */
  readonly steps: readonly string[]
  /** An id that is missing here has no step to show yet. */
  readonly stepsById: Readonly<Record<string, WorkflowStep>>
}

export type WorkflowRunStatus = "running" | "completed" | "canceled" | "failed" | "timed_out"

export interface WorkflowTodo {
  readonly title: string
  readonly status: "todo" | "in_progress" | "done" | "failed"
}

export type WorkflowStep = {
  [Type in keyof StepResults]: {
    readonly id: string
    readonly type: Type
    readonly result?: StepResults[Type]
  } & StepProgress
}[keyof StepResults]

/** The step of a type, such as `WorkflowStepOf<"working">`. */
export type WorkflowStepOf<Type extends WorkflowStep["type"]> = Extract<
  WorkflowStep,
  { type: Type }
>

/** Times are milliseconds since the epoch. */
type StepProgress =
  | { readonly status: "running"; readonly startedAtTimestamp: number }
  /** `sinceTimestamp`: when it began anew. */
  | { readonly status: "retrying"; readonly sinceTimestamp: number }
  | {
      readonly status: "success" | "error" | "canceled"
      readonly startedAtTimestamp: number
      readonly endedAtTimestamp: number
    }

interface StepResults {
  readonly assistant_message: { readonly contentChunks: readonly ContentChunk[] }
  readonly sub_agent: WorkflowSteps & { readonly name: string }
  readonly wait_for_input: {
    readonly input_schema: JsonSchema
    /** Absent until somebody has answered. */
    readonly input?: unknown
  }
  /** With `type` "tool" it is the work of a tool, told by `toolUIState`. */
  readonly working: {
    readonly title?: string
    readonly type?: string
    readonly toolUIState?: unknown
  }
  readonly connector_auth: { readonly connector_id: string; readonly name?: string }
  readonly mcp_app: WorkflowMcpAppPayload
}

export interface WorkflowMcpAppPayload {
  readonly uri: string
  readonly tool_name?: string
  readonly tool_arguments?: Readonly<Record<string, unknown>>
  readonly tool_result?: unknown
  readonly connector_id?: string
}

/** One event of a run's stream. `id` is its number as decimal text. */
export interface WorkflowRunEvent {
  readonly id: string
  readonly data: readonly StatePatch<WorkflowExecutionState>[]
}
