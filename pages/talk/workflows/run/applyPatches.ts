import { apply, isRootPatch, type StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { WorkflowExecutionState } from "#shared/records/workflows/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"

type Patch = StatePatch<WorkflowExecutionState>

/**
 * The state after one batch. A whole state in it is what all its other patches change, also those that
 * stand before it.
 */
export function applyPatches(
  state: WorkflowExecutionState | null,
  patches: readonly Patch[]
): WorkflowExecutionState | null {
  const base = patches.findLast(isRootPatch)?.value ?? state
  if (!base) {
    logFailure("No state to apply patch to")
    return state
  }
  return apply(
    base,
    patches.filter((patch) => !isRootPatch(patch))
  )
}
