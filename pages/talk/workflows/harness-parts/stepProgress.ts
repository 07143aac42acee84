import type { WorkflowStep } from "#shared/records/workflows/index.ts"
import type { HarnessStepState } from "../../steps/index.ts"
import type { WorkflowToolConfirmation } from "./toolConfirmations.ts"

export type StepProgressStatus = "running" | "success" | "failed" | "canceled"

export function getStepProgressStatus({
  status
}: Pick<WorkflowStep, "status">): StepProgressStatus {
  if (status === "retrying") return "running"
  return status === "error" ? "failed" : status
}

/** Milliseconds since the epoch. A retry begins anew. */
export const getStepStartTime = (step: WorkflowStep): number =>
  step.status === "retrying" ? step.sinceTimestamp : step.startedAtTimestamp

export const getStepEndTime = (step: WorkflowStep): number | undefined =>
  step.status === "running" || step.status === "retrying" ? undefined : step.endedAtTimestamp

export function getStepTitle(step: WorkflowStep): string {
  switch (step.type) {
    case "assistant_message":
      return "Writing response"
    case "sub_agent":
      return step.result?.name || "Running sub-workflow"
    case "wait_for_input":
      return "Waiting for input"
    case "working":
      return step.result?.title || "Working"
    case "connector_auth":
      return "Authenticating connector"
    default:
      return "Showing app"
  }
}

const baseStates = {
  running: "running",
  success: "done",
  failed: "failed",
  canceled: "interrupted"
} as const satisfies Record<StepProgressStatus, HarnessStepState>

export const getBaseHarnessState = (step: Pick<WorkflowStep, "status">): HarnessStepState =>
  baseStates[getStepProgressStatus(step)]

/** A tool can wait for leave, or go without it, whatever its step says. */
export function getToolHarnessState({
  confirmation,
  stepStatus,
  toolResultStatus
}: {
  readonly confirmation: Pick<WorkflowToolConfirmation, "status"> | undefined
  readonly stepStatus: WorkflowStep["status"]
  readonly toolResultStatus: string | undefined
}): HarnessStepState {
  if (confirmation?.status === "pending") return "pending"
  if (confirmation?.status === "denied" || toolResultStatus === "failed") return "failed"
  if (toolResultStatus === "running") return "running"
  return getBaseHarnessState({ status: stepStatus })
}
