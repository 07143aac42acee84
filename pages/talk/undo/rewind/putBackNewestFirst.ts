import type { ChangeSetUndos } from "../ChangeSetUndos.tsx"
import { isTrouble, toStep, type UndoTrouble } from "../toStep.ts"

export interface PutBackProgress {
  /** Calls that are dealt with, from the newest. */
  readonly answeredCount: number
  /** Those of them that had something to put back. */
  readonly putBackCount: number
  /** Why it has stopped before the end. */
  readonly stop: UndoTrouble | null
}

interface CallsToPutBack {
  /** The newest first: an older change may be one to the same file. */
  readonly toolCallIds: readonly string[]
  readonly undo: ChangeSetUndos["undo"]
}

/** Goes on from where it has stopped before. Null when nobody waits for it any more. */
export async function putBackNewestFirst(
  { toolCallIds, undo }: CallsToPutBack,
  progress: PutBackProgress,
  isOpen: () => boolean
): Promise<PutBackProgress | null> {
  let { answeredCount, putBackCount } = progress
  for (const toolCallId of toolCallIds.slice(answeredCount)) {
    const step = toStep(await undo(toolCallId).catch(() => null))
    if (!isOpen()) return null
    if (isTrouble(step)) return { answeredCount, putBackCount, stop: step }
    answeredCount += 1
    if (step.type === "put_back") putBackCount += 1
  }
  return { answeredCount, putBackCount, stop: null }
}
