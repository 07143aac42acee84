import type { UndoStatus } from "#shared/desktop/computer-access/UndoRow.ts"
import {
  CHANGE_SET_UNDO_REASONS,
  CHANGE_SET_UNDO_STATES,
  type UndoEnd
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { FiledUndo } from "./FiledUndo.ts"

const { undoable, undone, expired, unavailable } = CHANGE_SET_UNDO_STATES

/** A call is undone whole or not at all: one change set that must stay keeps all others. */
const STATE_PRECEDENCE = [unavailable, expired, undoable, undone] as const

type UndoProgress = Pick<FiledUndo, "undoing" | "end">

/** What can be done about all change sets of a tool call. */
export function readCallUndoState(changeSets: readonly UndoProgress[]): UndoStatus {
  const ends = changeSets.map(({ end }): UndoEnd => end ?? { state: undoable })
  const [first] = STATE_PRECEDENCE.flatMap((state) => ends.filter((end) => end.state === state))
  if (!first) return { state: unavailable, reason: CHANGE_SET_UNDO_REASONS.recordsDamaged }
  const { state, reason } = first
  if (reason !== undefined) return { state, reason }
  const isStopped = changeSets.some(({ end, undoing }) => !end && undoing === true)
  return state === undoable && isStopped
    ? { state, reason: CHANGE_SET_UNDO_REASONS.undoStopped }
    : { state }
}

/** Why a call can't be undone any more. Null when it can, when it was, and when it has changed nothing. */
export function readCallEnd(changeSets: readonly UndoProgress[]): UndoEnd | null {
  const { state } = readCallUndoState(changeSets)
  if (state !== unavailable && state !== expired) return null
  return changeSets.find(({ end }) => end?.state === state)?.end ?? null
}
