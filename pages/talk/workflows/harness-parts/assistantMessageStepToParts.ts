/*
 * Turns the content chunks of an assistant message into the parts of a run. The chunks become
 * message parts, the run's questions are attached to the tool calls among them, and the calls
 * become work rows or file parts. File parts are then bundled with the run's steps at hand, as the
 * questions stand in those and not in the message.
 */
import type { WorkflowStep, WorkflowStepOf } from "#shared/records/workflows/index.ts"
import {
  type MessagePart,
  type WorkingStep,
  processAssistantMessageChunks,
  adaptWorkingStepsToHarnessSteps,
  toolCallChunkToWorkingStepPart
} from "../../message-model/index.ts"
import type { HarnessStep } from "../../steps/index.ts"
import type { WorkflowFileStatus, WorkflowHarnessPart } from "./WorkflowHarnessPart.ts"
import { attachWorkflowToolConfirmations, bundleFileToolCallParts } from "./workingStepForm.ts"

interface RunOfMessage {
  readonly steps: readonly WorkflowStep[]
  readonly executionId: string
  readonly locale?: string | undefined
}

/** What the assistant says and does in a run, as in any other answer. */
export function assistantMessageStepToParts(
  { result }: WorkflowStepOf<"assistant_message">,
  { steps, executionId, locale = "en" }: RunOfMessage
): readonly WorkflowHarnessPart[] {
  // Without a result there is nothing to draw yet.
  if (!result) return []
  const parts = processAssistantMessageChunks({ contentChunks: result.contentChunks, locale })
  const shown = attachWorkflowToolConfirmations(parts, steps, executionId)
  return bundleFileToolCallParts(
    shown.flatMap((part) => toHarnessParts(part, locale)),
    steps,
    executionId
  )
}

function toHarnessParts(part: MessagePart, locale: string): readonly WorkflowHarnessPart[] {
  switch (part.type) {
    case "text":
    case "canva":
    case "draft_canva":
      return [part]
    case "working_step":
      return workToParts(part.steps)
    // Calls that wait for leave take the same way as other work, so a waiting call can stand in
    // one row with its neighbours.
    case "tool_call_confirmation_step":
      return workToParts(
        part.toolCalls.flatMap((call) => toolCallChunkToWorkingStepPart(call, locale).steps)
      )
    default:
      return []
  }
}

/**
 * Each step becomes a part of its own here. PartList joins neighbouring ones when
 * getWorkflowHarnessParts adds them.
 */
const workToParts = (steps: readonly WorkingStep[]): readonly WorkflowHarnessPart[] =>
  adaptWorkingStepsToHarnessSteps(steps).map((step) =>
    step.kind === "read_file" || step.kind === "write_file"
      ? {
          type: "file_tool_call",
          toolId: step.id,
          operations: step.operations,
          status: fileStatuses[step.state]
        }
      : { type: "workflow_harness_working_step", steps: [step] }
  )

/**
 * The satisfies clause makes a harness state without an entry a compile error, so the lookup by
 * state has a result for each.
 */
const fileStatuses = {
  pending: "pending",
  running: "running",
  done: "success",
  failed: "failed",
  interrupted: "canceled"
} as const satisfies Record<HarnessStep["state"], WorkflowFileStatus>
