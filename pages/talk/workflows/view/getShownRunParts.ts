/*
 * Turns the harness parts of a run into the entries that a view shows. Parts that should stay
 * hidden drop out first, then neighbouring work is joined into groups, and each group becomes one
 * entry with a key and a flag for activity. File calls are rewritten as harness steps on the way,
 * so that they mix with the steps of working parts. Two module-wide stores, `fileSteps` and
 * `keepSame`, carry objects over from one call to the next.
 */
import type { WorkflowExecutionState, WorkflowStepOf } from "#shared/records/workflows/index.ts"
import { createKeepSame } from "../../message-model/index.ts"
import type { HarnessStep } from "../../steps/index.ts"
import { getWorkflowHarnessPartKey } from "../harness-parts/getWorkflowHarnessPartKey.ts"
import {
  isPendingPartInChatInput,
  isUserInputPartDisplayedInline
} from "../harness-parts/inputSchemas.ts"
import { isWorkflowHarnessWorkingPartActive } from "../harness-parts/isWorkflowHarnessWorkingPartActive.ts"
import type {
  WorkflowAnswerTarget,
  WorkflowFilePart,
  WorkflowFileStatus,
  WorkflowHarnessPart,
  WorkflowUserInputPart,
  WorkflowWorkingPart
} from "../harness-parts/WorkflowHarnessPart.ts"
import { isWorkflowExecutionFinished } from "../run/runStatus.ts"

export interface ShownRunPart {
  /** Stays with the part while the run goes on. */
  readonly key: string
  /**
   * Work never comes out as the part it was: even a single working step is wrapped in `ShownWork`.
   */
  readonly part: Exclude<WorkflowHarnessPart, WorkPart> | ShownWork
  /** The run is still at it. */
  readonly isActive: boolean
}

/** Steps under one line that sums them up. */
interface ShownWork {
  readonly type: "work"
  readonly steps: readonly HarnessStep[]
  /** It asks before the last of them begins. */
  readonly question: WorkflowStepOf<"wait_for_input"> | undefined
}

const keepSame = createKeepSame()

/** What a run shows. Work with files is read together with the other work around it. */
export function getShownRunParts(
  state: WorkflowExecutionState,
  parts: readonly WorkflowHarnessPart[],
  hasComposer: boolean
): readonly ShownRunPart[] {
  const isExecutionActive = !isWorkflowExecutionFinished(state)
  // Filtering has to come first. A hidden form between two pieces of work would otherwise split
  // them, and a hidden last part would take `isLastDisplayedPart` from the one on screen.
  const groups = groupWork(parts.filter((part) => isDisplayed(part, state, hasComposer)))
  return groups.map((group, index) => {
    // The key hangs on the first part and the group's place, so work that joins at the end changes
    // neither.
    const [first] = group
    const key = getWorkflowHarnessPartKey(first, index)
    const isLastDisplayedPart = index === groups.length - 1
    if (!isWork(first)) {
      return { key, part: first, isActive: isExecutionActive && isLastDisplayedPart }
    }
    // Drops nothing, since only work joins work; it narrows the type.
    const work = group.filter(isWork)
    const steps = work.flatMap((part) =>
      part.type === "file_tool_call" ? [toStep(part)] : part.steps
    )
    // Looking at the last part is enough, because a question closes its group.
    const asking = state.stepsById[getQuestion(work.at(-1))?.taskId ?? ""]
    const question = asking?.type === "wait_for_input" ? asking : undefined
    const made: ShownWork = { type: "work", steps, question }
    return {
      key,
      part: steps[0] ? keepSame(steps[0], made) : made,
      isActive: isWorkflowHarnessWorkingPartActive({
        isExecutionActive,
        isLastDisplayedPart,
        parts,
        steps
      })
    }
  })
}

type Group = [WorkflowHarnessPart, ...WorkflowHarnessPart[]]
type WorkPart = WorkflowWorkingPart | WorkflowFilePart

/** A question ends its group: it stands right below what it is about. */
function groupWork(parts: readonly WorkflowHarnessPart[]): readonly Group[] {
  const groups: Group[] = []
  for (const part of parts) {
    const group = groups.at(-1)
    const last = group?.at(-1)
    // Working step, file call with a question, working step: the second joins the first, the third
    // opens a new group.
    if (group && last && isWork(last) && isWork(part) && !getQuestion(last)) group.push(part)
    else groups.push([part])
  }
  return groups
}

const isWork = (part: WorkflowHarnessPart): part is WorkPart =>
  part.type === "workflow_harness_working_step" || part.type === "file_tool_call"

const getQuestion = (part: WorkPart | undefined): WorkflowAnswerTarget | undefined =>
  part?.type === "file_tool_call" ? part.pendingConfirmation : undefined

/** A form that nobody has answered goes with the step that asked. */
function isDisplayed(
  part: WorkflowHarnessPart,
  { stepsById }: WorkflowExecutionState,
  hasComposer: boolean
): boolean {
  if (part.type !== "user_input") return true
  const { target, inputValidated } = part
  // A start form is never open in this sense, so it shows only once its input is validated.
  const isOpen =
    target.type === "workflow-user-input" && stepsById[target.taskId]?.status === "running"
  return (isOpen || inputValidated) && isInputShown(part, hasComposer)
}

/** What nobody can type in the composer any more needs a form after all. */
export const isInputShown = (part: WorkflowUserInputPart, hasComposer: boolean): boolean =>
  isUserInputPartDisplayedInline(part) || (!hasComposer && isPendingPartInChatInput(part))

const fileSteps = new WeakMap<WorkflowFilePart, HarnessStep>()

function toStep(part: WorkflowFilePart): HarnessStep {
  // Found by the part object itself: a part changed in place would keep its old step.
  const known = fileSteps.get(part)
  if (known) return known
  const { toolId: id, operations, status, pendingConfirmation } = part
  // One create among ten reads makes the whole call a write; an empty list counts as a read.
  const isRead = operations.every(({ operationType }) => operationType === "read")
  // An open confirmation outranks the status: a running call that still asks is pending.
  const step: HarnessStep = {
    id,
    kind: isRead ? "read_file" : "write_file",
    operations,
    state: pendingConfirmation ? "pending" : states[status]
  }
  fileSteps.set(part, step)
  return step
}

const states: Readonly<Record<WorkflowFileStatus, HarnessStep["state"]>> = {
  pending: "pending",
  running: "running",
  success: "done",
  failed: "failed",
  canceled: "interrupted"
}
