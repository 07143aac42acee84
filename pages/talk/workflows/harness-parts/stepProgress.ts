/*
 * Reduces a workflow step to what a list of steps shows: a status, a start, an end, a title and a
 * harness state. A step's status is first narrowed by getStepProgressStatus and then looked up in
 * baseStates. For a tool, the question about it and the status of its own result are weighed
 * before that path is taken.
 */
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

/** What steps are called that have no name of their own, in the person's language. */
export type StepTitles = Readonly<Record<WorkflowStep["type"], string>>

export function getStepTitle(step: WorkflowStep, titles: StepTitles): string {
  const own =
    step.type === "sub_agent"
      ? step.result?.name
      : step.type === "working"
        ? step.result?.title
        : null
  // An empty name counts as none, too, so the usual title of the type steps in.
  return own || titles[step.type]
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
  // The order decides: an open question hides any result, and a refusal gives "failed" even if the
  // step succeeded. Without a question, a "running" result keeps a finished step "running".
  if (confirmation?.status === "pending") return "pending"
  if (confirmation?.status === "denied" || toolResultStatus === "failed") return "failed"
  if (toolResultStatus === "running") return "running"
  return getBaseHarnessState({ status: stepStatus })
}
