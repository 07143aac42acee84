import { waitForChatStreamResume } from "../../../base/wake/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { WorkflowRun } from "./WorkflowRun.ts"

/** By execution id, the one that was asked for last at the end. */
const runs = new Map<string, WorkflowRun>()
/** A run that is shown again has its state at once. */
const mostKept = 20

keepForAccount({
  stop: () => runs.forEach((run) => run.end()),
  reset: () => runs.clear()
})

/** The same one for all who show the run. */
export function getWorkflowRun(executionId: string): WorkflowRun {
  const run =
    runs.get(executionId) ??
    new WorkflowRun(executionId, {
      fetch: globalThis.fetch.bind(globalThis),
      wait: waitForChatStreamResume
    })
  runs.delete(executionId)
  runs.set(executionId, run)
  for (const [id, { isLeft }] of runs) {
    if (runs.size <= mostKept) break
    if (isLeft) runs.delete(id)
  }
  return run
}
