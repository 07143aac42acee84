import type { HarnessStep, HarnessStepOf } from "./HarnessStep.ts"

/** What a page can open for a step: something that the session has started, or all of its kind. */
export type HarnessStepTarget =
  | { readonly kind: "collection"; readonly collection: StepCollection }
  | { readonly kind: "subagent"; readonly subagentId: string }
  | { readonly kind: "background_process"; readonly processId: string }

export type StepCollection = "loops" | "subagents" | "background_processes"

/** A step on the agents and processes of a session. */
export type SessionWorkStep = HarnessStepOf<
  "subagent_task" | "subagent_operation" | "process_operation"
>

export const isSessionWorkStep = (step: HarnessStep): step is SessionWorkStep =>
  step.kind === "subagent_task" ||
  step.kind === "subagent_operation" ||
  step.kind === "process_operation"

export function getHarnessStepTarget(step: SessionWorkStep): HarnessStepTarget | undefined {
  if (step.kind === "subagent_task") return undefined
  if (step.kind === "subagent_operation") {
    if (step.subagentId) return { kind: "subagent", subagentId: step.subagentId }
    return step.operation === "list" ? { kind: "collection", collection: "subagents" } : undefined
  }
  if (step.processId) return { kind: "background_process", processId: step.processId }
  return step.operation === "list"
    ? { kind: "collection", collection: "background_processes" }
    : undefined
}
