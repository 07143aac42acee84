import type { UndoResult } from "#shared/desktop/computer-access/UndoRow.ts"
import {
  CHANGE_SET_UNDO_REASONS,
  CHANGE_SET_UNDO_STATES
} from "#shared/desktop/files-layer/ApplyRecords.ts"

/** Why the changes of a tool call are still there. */
export type UndoTrouble =
  | Extract<UndoResult, { readonly type: "changed" | "incomplete" }>
  | { readonly type: "not_undoable"; readonly reason: string | undefined }
  /** The desktop has refused, or could not be asked. */
  | { readonly type: "unanswered" }

/** What became of one call on the way back. */
export type PutBackStep =
  | { readonly type: "put_back" }
  /** It was taken back before, or has changed nothing. */
  | { readonly type: "skipped" }
  | UndoTrouble

export function toStep(result: UndoResult | null): PutBackStep {
  switch (result?.type) {
    case "undone":
      return { type: "put_back" }
    case "changed":
    case "incomplete":
      return result
    case "failed":
      return { type: "not_undoable", reason: CHANGE_SET_UNDO_REASONS.undoFailed }
    case "not_undoable": {
      const { status } = result
      return status === null || status.state === CHANGE_SET_UNDO_STATES.undone
        ? { type: "skipped" }
        : { type: "not_undoable", reason: status.reason }
    }
    default:
      return { type: "unanswered" }
  }
}

export const isTrouble = (step: PutBackStep): step is UndoTrouble =>
  step.type !== "put_back" && step.type !== "skipped"
