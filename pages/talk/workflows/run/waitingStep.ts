/*
 * Finds steps that wait for a person's input, and builds the state that an answer leads to before
 * the service has confirmed it. Both exported functions rely on one check, that a step is of the
 * waiting type and still running.
 */
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import type {
  WorkflowExecutionState,
  WorkflowStepOf,
  WorkflowSteps
} from "#shared/records/workflows/index.ts"

type WaitStep = WorkflowStepOf<"wait_for_input">
type RunningWaitStep = Extract<WaitStep, { readonly status: "running" }>

export function getMostRecentRunningWaitForInputStep({
  steps,
  stepsById
}: WorkflowSteps): RunningWaitStep | null {
  // The search runs from the end, so of several waiting steps the latest wins. The second lookup
  // gives the step its narrowed type.
  const id = steps.findLast((id) => toRunningWaitStep(stepsById[id]))
  return id === undefined ? null : toRunningWaitStep(stepsById[id])
}

/** The state once the service has taken an answer. Null when the step does not wait for one. */
export function buildOptimisticHumanInputState(
  state: WorkflowExecutionState | null | undefined,
  taskId: string,
  inputSchema: JsonSchema,
  input: unknown
): WorkflowExecutionState | null {
  const waiting = toRunningWaitStep(state?.stepsById[taskId])
  if (!state || !waiting) return null
  // The schema that the step itself carries goes before the caller's, which only fills a gap.
  const answered: WaitStep = {
    type: "wait_for_input",
    id: waiting.id,
    status: "success",
    result: { input_schema: waiting.result?.input_schema ?? inputSchema, input },
    startedAtTimestamp: waiting.startedAtTimestamp,
    endedAtTimestamp: Date.now()
  }
  // State and step map are copied, so the state passed in stays as it was. The run's own status is
  // not changed.
  return { ...state, stepsById: { ...state.stepsById, [taskId]: answered } }
}

function toRunningWaitStep(step: WorkflowSteps["stepsById"][string] | undefined) {
  return step?.type === "wait_for_input" && step.status === "running" ? step : null
}
