/*
 * Adapts the part's steps for display and passes the remaining props through. The adapted list is
 * kept until the part's steps array is a new one.
 */
import { memo, useMemo } from "react"
import { adaptWorkingStepsToHarnessSteps } from "../../message-model/index.ts"
import { HarnessSteps } from "../harness/HarnessSteps.tsx"
import type { PartProps } from "./PartProps.ts"

/** What the assistant has done, or does. */
export const WorkingStepMessagePart = memo(function WorkingStepMessagePart({
  part,
  ...state
}: PartProps<"working_step">) {
  const steps = useMemo(() => adaptWorkingStepsToHarnessSteps(part.steps), [part.steps])
  return <HarnessSteps steps={steps} {...state} />
})
