import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import type { PartOf } from "../../message-model/index.ts"
import type { FileOperationDisplay, HarnessStep } from "../../steps/index.ts"
import type { StepProgressStatus } from "./stepProgress.ts"

/** What a run is drawn from, in the order in which it is read. */
export type WorkflowHarnessPart =
  | WorkflowWorkingPart
  | WorkflowFilePart
  | WorkflowUserInputPart
  | WorkflowConnectorPart
  | PartOf<"text" | "canva" | "draft_canva" | "mcp_app_resource">

/** What a run did between two things that it showed. */
export interface WorkflowWorkingPart {
  readonly type: "workflow_harness_working_step"
  readonly steps: readonly HarnessStep[]
}

export interface WorkflowFilePart {
  readonly type: "file_tool_call"
  /** Of the first of its tool calls. */
  readonly toolId: string
  readonly operations: readonly FileOperationDisplay[]
  readonly status: WorkflowFileStatus
  /** The question that has to be answered before the files are touched. */
  readonly pendingConfirmation?: WorkflowAnswerTarget
}

export type WorkflowFileStatus = "pending" | StepProgressStatus

export interface WorkflowUserInputPart {
  readonly type: "user_input"
  readonly schema: JsonSchema
  /** What was filled in, or what the form begins with. */
  readonly content?: unknown
  /** The run has taken it. */
  readonly inputValidated: boolean
  readonly target: WorkflowStartTarget | WorkflowAnswerTarget
  /** Names the document that the input is about. */
  readonly canvasKey?: string
  /** JSON paths of fields that are not shown. */
  readonly hiddenFields?: readonly string[]
}

interface WorkflowStartTarget {
  readonly type: "workflow-start"
  readonly workflowVersionId: string
}

export interface WorkflowAnswerTarget {
  readonly type: "workflow-user-input"
  readonly executionId: string
  /** The id of the step that waits. */
  readonly taskId: string
}

export interface WorkflowConnectorPart {
  readonly type: "connector_auth"
  readonly connectorId: string
  readonly connector: { readonly name: string }
  readonly status: StepProgressStatus
}
