import type { StepBase } from "./HarnessStep.ts"
import { omitAbsent } from "./omitAbsent.ts"

/** What every step has, whatever its kind. */
export const toStepBase = (step: StepBase): StepBase =>
  omitAbsent({
    id: step.id,
    state: step.state,
    approvalNote: step.approvalNote,
    endTime: step.endTime,
    pendingCallbackName: step.pendingCallbackName,
    startTime: step.startTime,
    warnings: step.warnings
  })
