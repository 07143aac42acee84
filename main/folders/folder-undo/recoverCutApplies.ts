import { existsSync } from "node:fs"
import { rm } from "node:fs/promises"
import { basename, join } from "node:path"
import {
  APPLY_RECORD_NAMES,
  CHANGE_SET_UNDO_STATES
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import {
  ApplyRecordsDamaged,
  areRecordsHeld,
  readApplyJournal,
  readLandingNotes,
  readMountedRoot,
  readSealState,
  readUndoFolder,
  removeRecords
} from "../apply-records/index.ts"
import { expire, expireBeyondLimit, isBeyondLimit } from "./keptRoom.ts"
import { readBootTime } from "./readBootTime.ts"
import { rollBackApply } from "./rollBackApply.ts"
import { finishUndo } from "./undoToolCall.ts"

/** How much longer than its last sign of life an apply may have lived, on a disk that keeps it waiting. */
const LONGEST_SILENCE_MS = 5000
/** Volumes count in steps of their own, and may be behind. */
const CLOCK_STEP_MS = 20
/** With the power, a volume loses what it was told so long before. */
const LONGEST_UNSYNCED_MS = 35_000

/** As long as people remember what they had deleted. Its room on the disk is theirs then. */
const KEPT_FOR_MS = 30 * 24 * 60 * 60 * 1000

/**
 * Ends what an earlier run of the app has left in the middle: an apply is taken back, and an undo is
 * finished. Before anything new is built on those files. What is too old for an undo goes, and what is too large.
 */
export async function recoverCutApplies(
  undoFolder: string,
  { bootedAt = readBootTime() }: { readonly bootedAt?: number } = {}
): Promise<void> {
  const { filed, unfiled } = await readUndoFolder(undoFolder)
  const cut = [
    ...unfiled.map(({ recordsFolder, preparedAt }) => ({
      recordsFolder,
      preparedAt,
      end: () => takeBack(recordsFolder, isOld(preparedAt), bootedAt)
    })),
    ...filed.flatMap((apply) => {
      const { recordsFolder, changeSet } = apply
      const preparedAt = Number.parseInt(basename(recordsFolder), 10)
      if (changeSet.end !== undefined) {
        // Old versions that can't be put back can be had by hand, until they are too old.
        const isKept = changeSet.end.state === CHANGE_SET_UNDO_STATES.unavailable
        if (isKept && !isOld(changeSet.appliedAt)) return []
        // The app ended before it had tidied up.
        const hasRecords = existsSync(join(recordsFolder, APPLY_RECORD_NAMES.previousVersions))
        return hasRecords ? [{ recordsFolder, preparedAt, end: () => removeRecords(apply) }] : []
      }
      if (changeSet.undoing === true) {
        return [{ recordsFolder, preparedAt, end: () => finishUndo(apply) }]
      }
      return isOld(changeSet.appliedAt)
        ? [{ recordsFolder, preparedAt, end: () => expire(apply) }]
        : []
    })
  ]
  const failures: unknown[] = []
  // The last first: it may stand on what an earlier one has made.
  for (const { recordsFolder, end } of cut.toSorted(
    (one, other) => other.preparedAt - one.preparedAt
  )) {
    // Another window is at it right now.
    if (areRecordsHeld(recordsFolder)) continue
    try {
      await end()
    } catch (error) {
      failures.push(error)
    }
  }
  if (isBeyondLimit(filed)) await expireBeyondLimit(undoFolder, { isLastKept: false })
  if (failures.length > 0) throw new AggregateError(failures, "Some changes were not taken back")
}

function isOld(time: number): boolean {
  return time < Date.now() - KEPT_FOR_MS
}

async function takeBack(
  recordsFolder: string,
  isExpired: boolean,
  bootedAt: number
): Promise<void> {
  const notes = await readLandingNotes(recordsFolder)
  if (notes.some(({ isEnded }) => isEnded)) {
    // Until then the old versions of what stays can be had by hand.
    if (isExpired) await rm(recordsFolder, { force: true, recursive: true })
    return
  }
  const mountedRoot = await readMountedRoot(recordsFolder)
  const { lastRecordAt } = await readApplyJournal(recordsFolder)
  const isBroken = (await readSealState(recordsFolder)) === "broken"
  if (isBroken || (mountedRoot === null && lastRecordAt !== null)) {
    throw new ApplyRecordsDamaged({ recordsFolder })
  }
  if (mountedRoot === null || lastRecordAt === null) {
    // It was cut off before it could change anything.
    await rm(recordsFolder, { force: true, recursive: true })
    return
  }
  const aliveAt = notes.find((note) => note.aliveAt !== undefined)?.aliveAt ?? lastRecordAt
  const hasLostPower = aliveAt < bootedAt
  const cutAt = aliveAt + (hasLostPower ? LONGEST_UNSYNCED_MS : LONGEST_SILENCE_MS)
  await rollBackApply({
    recordsFolder,
    mountedRoot,
    cutAt,
    aliveAt: aliveAt - CLOCK_STEP_MS,
    bootedAt
  })
}
