import type { UndoResult } from "#shared/desktop/computer-access/UndoRow.ts"
import { toShownPath } from "../approvals/index.ts"
import type { UndoOutcome } from "../folder-undo/index.ts"

/** An outcome as people may read it: paths as they write them, and no more than a page needs. */
export async function toUndoResult(
  outcome: UndoOutcome,
  readDisplayHomePath: () => Promise<string>
): Promise<UndoResult> {
  switch (outcome.type) {
    case "undone":
      return { type: "undone", trashedCount: outcome.trashedCount }
    case "changed":
    case "incomplete": {
      const home = await readDisplayHomePath()
      return { ...outcome, paths: outcome.paths.map((path) => toShownPath(path, home)) }
    }
    case "not_undoable": {
      if (outcome.status === null) return { type: "not_undoable", status: null }
      const { state, reason } = outcome.status
      return {
        type: "not_undoable",
        status: reason === undefined ? { state } : { state, reason }
      }
    }
    default:
      return { type: "failed" }
  }
}
