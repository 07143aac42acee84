import { memo } from "react"
import { HarnessSteps } from "../harness/HarnessSteps.tsx"
import type { PartProps } from "./PartProps.ts"

/** What the assistant has done, or does. */
export const WorkingStepMessagePart = memo(function WorkingStepMessagePart({
  part,
  ...state
}: PartProps<"working_step">) {
  return <HarnessSteps steps={part.steps} {...state} />
})
