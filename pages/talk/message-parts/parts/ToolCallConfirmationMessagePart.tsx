/*
 * Lists the tool calls that wait for consent, without any buttons. Each call is converted to a
 * working step part, the steps of all calls are joined in order, and the joined list is adapted
 * once to the lines that are drawn.
 */
import { memo } from "react"
import { useLocale } from "../../../base/i18n/index.ts"
import {
  adaptWorkingStepsToHarnessSteps,
  toolCallChunkToWorkingStepPart
} from "../../message-model/index.ts"
import { HarnessStepLine } from "../../steps/index.ts"
import type { PartProps } from "./PartProps.ts"

/** Calls that the user has not allowed yet. They are answered above the composer. */
export const ToolCallConfirmationMessagePart = memo(function ToolCallConfirmationMessagePart({
  part
}: PartProps<"tool_call_confirmation_step">) {
  const locale = useLocale()
  const steps = part.toolCalls.flatMap(
    (toolCall) => toolCallChunkToWorkingStepPart(toolCall, locale).steps
  )
  return (
    <ul className="text-ui-sm text-muted">
      {adaptWorkingStepsToHarnessSteps(steps).map((step) => (
        <HarnessStepLine key={step.id} step={step} />
      ))}
    </ul>
  )
})
