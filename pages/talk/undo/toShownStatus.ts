import type { UndoResult, UndoStatus } from "#shared/desktop/computer-access/UndoRow.ts"
import { CHANGE_SET_UNDO_STATES } from "#shared/desktop/files-layer/ApplyRecords.ts"

const { undoable, undone, unavailable } = CHANGE_SET_UNDO_STATES

/** An undo shows at once, before the desktop tells of it. */
export function toShownStatus(status: UndoStatus, outcome: UndoResult | null): UndoStatus {
  if (status.state !== undoable) return status
  if (outcome?.type === "undone") return { state: undone }
  if (outcome?.type === "not_undoable") return outcome.status ?? { state: unavailable }
  return status
}
