import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { WorkflowExecutionState } from "#shared/records/workflows/index.ts"
import { getWorkflowRun } from "./workflowRuns.ts"

export interface FollowedRun {
  /** Null until the service has told the whole of it. */
  readonly state: WorkflowExecutionState | null
  /** The service does not know the run any more. */
  readonly isMissing: boolean
}

/** Follows a run while the component is there. */
export function useWorkflowExecutionState(executionId: string | null): FollowedRun {
  const run = executionId === null ? null : getWorkflowRun(executionId)
  const subscribe = run?.subscribe ?? hearNothing
  return {
    state: useSyncExternalStore(subscribe, () => run?.getState() ?? null),
    isMissing: useSyncExternalStore(subscribe, () => run?.getIsMissing() ?? false)
  }
}
