/*
 * Brings the questions of a run to the calls they are about, in two forms. In chat messages,
 * attachWorkflowToolConfirmations replaces an asked step by a part of its own and splits the group
 * around it; in harness parts, bundleFileToolCallParts sets pendingConfirmation on file work. Both
 * look calls up by id in a map built anew from the run's steps.
 */
import type { WorkflowStep } from "#shared/records/workflows/index.ts"
import type {
  MessagePart,
  ToolCallConfirmationPart,
  WorkingStep,
  WorkingStepPart
} from "../../message-model/index.ts"
import { PartList } from "./PartList.ts"
import {
  buildToolConfirmationMap,
  toPendingConfirmation,
  type WorkflowToolConfirmation
} from "./toolConfirmations.ts"
import type { WorkflowHarnessPart } from "./WorkflowHarnessPart.ts"

/** Takes the calls that the run asks about out of the chat's groups of steps. */
export function attachWorkflowToolConfirmations(
  parts: readonly MessagePart[],
  steps: readonly WorkflowStep[],
  executionId: string
): readonly MessagePart[] {
  const confirmations = buildToolConfirmationMap(steps, executionId)
  if (confirmations.size === 0) return parts
  return parts.flatMap((part): readonly MessagePart[] => {
    if (part.type !== "working_step") return [part]
    const items = part.steps.map((step) => {
      // Answered questions take their step out of the group as well; the new part carries the
      // status.
      const confirmation = step.toolCall && confirmations.get(step.toolCall.id)
      return confirmation ? createToolConfirmationPart(step, confirmation) : step
    })
    return groupConsecutiveWorkingSteps(items)
  })
}

/** Groups of steps, and between them the questions, each in its place. */
function groupConsecutiveWorkingSteps(
  items: readonly (WorkingStep | ToolCallConfirmationPart)[]
): readonly (WorkingStepPart | ToolCallConfirmationPart)[] {
  const parts: (WorkingStepPart | ToolCallConfirmationPart)[] = []
  let group: WorkingStep[] = []
  for (const item of items) {
    if (!isConfirmationPart(item)) {
      // The group enters the result with its first step and is filled afterwards through the same
      // array, so no empty group appears. Steps a, b, asked c and d become [a, b], c, [d].
      if (group.push(item) === 1) parts.push({ type: "working_step", steps: group })
    } else {
      parts.push(item)
      // It has to be a new array: clearing the old one would empty the group already placed in
      // parts.
      group = []
    }
  }
  return parts
}

/** Gives file work the questions about it, and joins what needs no answer. */
export function bundleFileToolCallParts(
  parts: readonly WorkflowHarnessPart[],
  steps: readonly WorkflowStep[],
  executionId: string
): readonly WorkflowHarnessPart[] {
  const confirmations = buildToolConfirmationMap(steps, executionId)
  const list = new PartList()
  for (const part of parts) {
    if (part.type === "file_tool_call") {
      // Matches only if toolId is the id of the call that the question names.
      const confirmation = confirmations.get(part.toolId)
      const pendingConfirmation = confirmation && toPendingConfirmation(confirmation)
      list.add({ ...part, ...(pendingConfirmation && { pendingConfirmation }) })
    } else {
      list.add(part)
    }
  }
  return list.parts
}

const createToolConfirmationPart = (
  { toolCall }: WorkingStep,
  { status }: WorkflowToolConfirmation
): ToolCallConfirmationPart => ({
  type: "tool_call_confirmation_step",
  toolCalls: toolCall ? [{ ...toolCall, confirmationStatus: status }] : []
})

const isConfirmationPart = (
  item: WorkingStep | ToolCallConfirmationPart
): item is ToolCallConfirmationPart => item.type === "tool_call_confirmation_step"
