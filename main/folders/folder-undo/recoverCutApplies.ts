import { existsSync } from "node:fs"
import { rm } from "node:fs/promises"
import { basename, join } from "node:path"
import {
  APPLY_RECORD_NAMES,
  CHANGE_SET_UNDO_STATES
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import {
  ApplyRecordsDamaged,
  areRecordsHeld,
  type FiledApply,
  readApplyJournal,
  readLandingNotes,
  readMountedRoot,
  readSealState,
  readUndoFolder,
  removeRecords,
  updateChangeSet
} from "../apply-records/index.ts"
import { rollBackApply } from "./rollBackApply.ts"
import { finishUndo } from "./undoToolCall.ts"

/** How much longer than its last record an apply may have lived, with a slow disk at worst. */
const LONGEST_STEP_MS = 5000
const SLOWEST_BYTES_PER_MS = 10_000

/** As long as people remember what they had deleted. Its room on the disk is theirs then. */
const KEPT_FOR_MS = 30 * 24 * 60 * 60 * 1000

/**
 * Ends what an earlier run of the app has left in the middle: an apply is taken back, and an undo is
 * finished. Before anything new is built on those files. What is too old for an undo goes.
 */
export async function recoverCutApplies(
  undoFolder: string,
  boot: {
    /** When the machine has started, in milliseconds. */
    readonly bootedAt?: number
  } = {}
): Promise<void> {
  const { filed, unfiled } = await readUndoFolder(undoFolder)
  const cut = [
    ...unfiled.map(({ recordsFolder, preparedAt }) => ({
      recordsFolder,
      preparedAt,
      end: () => takeBack(recordsFolder, isOld(preparedAt), boot)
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
  if (failures.length > 0) throw new AggregateError(failures, "Some changes were not taken back")
}

function isOld(time: number): boolean {
  return time < Date.now() - KEPT_FOR_MS
}

async function expire({ recordsFolder, changeSet }: FiledApply): Promise<void> {
  const end = { state: CHANGE_SET_UNDO_STATES.expired }
  await updateChangeSet(recordsFolder, (current) => ({ ...current, end }))
  await removeRecords({ recordsFolder, changeSet })
}

async function takeBack(
  recordsFolder: string,
  isExpired: boolean,
  boot: { readonly bootedAt?: number }
): Promise<void> {
  if ((await readLandingNotes(recordsFolder)).some(({ isEnded }) => isEnded)) {
    // Until then the old versions of what stays can be had by hand.
    if (isExpired) await rm(recordsFolder, { force: true, recursive: true })
    return
  }
  const mountedRoot = await readMountedRoot(recordsFolder)
  const { records, lastRecordAt } = await readApplyJournal(recordsFolder)
  const isBroken = (await readSealState(recordsFolder)) === "broken"
  if (isBroken || (mountedRoot === null && lastRecordAt !== null)) {
    throw new ApplyRecordsDamaged({ recordsFolder })
  }
  if (mountedRoot === null || lastRecordAt === null) {
    // It was cut off before it could change anything.
    await rm(recordsFolder, { force: true, recursive: true })
    return
  }
  const mostBytes = records.reduce(
    (most, { entry }) => Math.max(most, traitsOf(entry).newBytes(entry)),
    0
  )
  const cutAt = lastRecordAt + LONGEST_STEP_MS + mostBytes / SLOWEST_BYTES_PER_MS
  await rollBackApply({ recordsFolder, mountedRoot, cutAt, ...boot })
}
