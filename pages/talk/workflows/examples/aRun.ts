import type {
  WorkflowExecutionState,
  WorkflowStep,
  WorkflowStepOf
} from "#shared/records/workflows/index.ts"

/** A run that has done these steps, for tests and the gallery. */
export const aRun = (
  steps: readonly WorkflowStep[] = [],
  { status = "running", ...fields }: Partial<WorkflowExecutionState> & RunStatus = {}
): WorkflowExecutionState => ({
  id: "run",
  steps: steps.map(({ id }) => id),
  stepsById: Object.fromEntries(steps.map((step) => [step.id, step])),
  data: { status },
  ...fields
})

interface RunStatus {
  readonly status?: WorkflowExecutionState["data"]["status"]
}

/** When the steps began. */
export const startedAtTimestamp = Date.parse("2026-05-04T09:30:00Z")

/** A step that has succeeded after two seconds, unless the fields say otherwise. */
export function aStep<Type extends WorkflowStep["type"]>(
  type: Type,
  fields: {
    readonly id?: string
    readonly status?: WorkflowStep["status"]
    readonly result?: WorkflowStepOf<Type>["result"]
  } = {}
): WorkflowStepOf<Type> {
  const { status = "success" } = fields
  const endedAtTimestamp = startedAtTimestamp + 2000
  const times =
    status === "retrying"
      ? { sinceTimestamp: startedAtTimestamp }
      : { startedAtTimestamp, ...(status !== "running" && { endedAtTimestamp }) }
  const step: object = { id: type, type, status, ...times, ...fields }
  return step as WorkflowStepOf<Type>
}
