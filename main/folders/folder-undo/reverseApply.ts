import { realpath, stat } from "node:fs/promises"
import { basename, join } from "node:path"
import {
  APPLY_RECORD_NAMES,
  type ApplyJournalRecord,
  type LandingNote
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { CHANGE_SET_ENTRY_TYPES } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  ApplyRecordsDamaged,
  openLandingNotes,
  openUndoProgress,
  readApplyJournal,
  readLandingNotes,
  readMountedRoot,
  readSealState,
  readUndoProgress,
  syncEntries,
  syncFolders
} from "../apply-records/index.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { allEnded } from "../files-layer/index.ts"
import { readBootTime } from "./readBootTime.ts"
import { requireMount } from "./requireMount.ts"
import { readDiskPaths, reverseRecord } from "./reverseRecord.ts"
import { restoreFolderStates } from "./takeBackFolders.ts"
import { createUndoContext } from "./UndoContext.ts"

export interface Reversal {
  readonly reversed: number
  /** Disk paths of what somebody has changed since. */
  readonly kept: readonly string[]
  readonly failed: readonly FailedReversal[]
}

export interface FailedReversal {
  readonly diskPath: string
  readonly error: unknown
}

/** Gets the share that is dealt with, from 0 to 1. */
export type TellProgress = (share: number) => void

/** A sync for each record would take longer than all else. */
const RECORDS_PER_SYNC = 64
const MAX_RECORDS_AT_ONCE = 16

interface ReversalOptions {
  readonly recordsFolder: string
  readonly mountedRoot: MountedRoot
  /** Both in milliseconds. Without the second one, the apply is known to have been at work until the cut. */
  readonly cutAt: number
  readonly aliveAt?: number
  readonly isUndo: boolean
}

/** Takes back what the records tell, from the last to the first, and goes on where it was stopped. */
export async function reverseApply({
  triesKeptAgain = false,
  onProgress,
  bootedAt = readBootTime(),
  ...options
}: ReversalOptions & {
  /** The user asks again, and may have made way for what was kept the last time. */
  readonly triesKeptAgain?: boolean
  readonly onProgress?: TellProgress | undefined
  readonly bootedAt?: number
}): Promise<Reversal> {
  const { isUndo } = options
  const opened = await openReversal(options)
  const { folder, root, records, settled, lastSettledAt, landingNotes, progress, context } = opened
  const stepStates = readStepStates(opened.notes)
  // An end of the power may have taken the last notes along, but no record.
  const hasLostNotes = opened.lastRecordAt !== null && opened.lastRecordAt < bootedAt
  const toPath = (index: number) => {
    const [path] = readDiskPaths(context, records[index] as ApplyJournalRecord)
    return path ?? folder
  }

  const firstOpen = records.length - 1 - settled.length
  const keptBefore = settled.flatMap((isReversed, line) =>
    isReversed ? [] : [records.length - 1 - line]
  )
  let reversed = 0
  const failed: FailedReversal[] = []
  const kept = triesKeptAgain ? [] : keptBefore.map(toPath)
  try {
    if (triesKeptAgain) {
      // Their lines stand already. A stop in the middle costs another look.
      for (const index of keptBefore) await tryToTakeBack(index, true)
    }
    let unsyncedCount = 0
    for (let index = firstOpen; index >= 0;) {
      const group = readGroup(records, index)
      // The last undo was in the middle of its first ones, and an end of the power has taken its last words along.
      const isResumed =
        lastSettledAt !== null &&
        (index === firstOpen ||
          (lastSettledAt < bootedAt && firstOpen - index < RECORDS_PER_SYNC + MAX_RECORDS_AT_ONCE))
      const areReversed = await allEnded(group.map((one) => tryToTakeBack(one, isResumed)))
      for (const isReversed of areReversed) {
        const settled = index--
        await write(() => progress.settle(settled, isReversed))
        onProgress?.(1 - settled / records.length)
      }
      unsyncedCount += group.length
      if (unsyncedCount < RECORDS_PER_SYNC) continue
      await sync()
      unsyncedCount = 0
    }
    await restoreFolderStates(context)
    await sync()
    await syncFolders(context.standings, root)
    if (!isUndo && kept.length + failed.length > 0) landingNotes.end()
  } finally {
    landingNotes.close()
    await progress.close()
  }
  return { reversed, kept, failed }

  /** What can't go back keeps nothing else from it. */
  async function tryToTakeBack(index: number, isResumed: boolean): Promise<boolean> {
    try {
      return await takeBack(index, isResumed)
    } catch (error) {
      // The user can ask again, and the next start does: a full disk may have room by then.
      if (hasNoRoom(error)) throw error
      failed.push({ diskPath: toPath(index), error })
      return false
    }
  }

  async function takeBack(index: number, isResumed: boolean): Promise<boolean> {
    const record = records[index] as ApplyJournalRecord
    const state = stepStates.get(index)
    const isCut = !isUndo && state !== "landed"
    const isUntouched = state === "withdrawn" || (state === undefined && (isUndo || !hasLostNotes))
    const isReversed =
      isUntouched || (await reverseRecord(context, { record, index, isCut, isResumed }))
    if (isReversed) reversed++
    else kept.push(toPath(index))
    return isReversed
  }

  /** What has come back, and then the word of it. */
  async function sync() {
    await syncEntries([...context.unsynced])
    context.unsynced.clear()
    await write(landingNotes.sync)
    await write(progress.sync)
  }

  async function write(run: () => Promise<void>) {
    try {
      await run()
    } catch (error) {
      // Taking back makes room, and does no harm when it is done twice.
      if (isUndo || !hasNoRoom(error)) throw error
    }
  }
}

/** Reads the records, and opens those that tell how far it comes. */
async function openReversal({
  recordsFolder,
  mountedRoot,
  cutAt,
  aliveAt = cutAt,
  isUndo
}: ReversalOptions) {
  const folder = await realpath(recordsFolder)
  // What it would take back is a part of the work, and what it keeps would go with the records.
  if ((await readSealState(folder)) === "broken") throw new ApplyRecordsDamaged({ recordsFolder })
  // As the files layer knew it: a real path.
  const root = (await readMountedRoot(folder)) ?? mountedRoot
  const { records, lastRecordAt } = await readApplyJournal(folder)
  await requireMount(root, records)
  const settled = await readUndoProgress(folder, records.length)
  const lastSettledAt = await readTime(join(folder, APPLY_RECORD_NAMES.undoProgress))
  const notes = await readLandingNotes(folder)

  const landingNotes = openLandingNotes(folder)
  const progress = await openUndoProgress(folder).catch((error: unknown) => {
    landingNotes.close()
    throw error
  })
  const context = createUndoContext({
    recordsFolder: folder,
    mountedRoot: root,
    records,
    notes,
    landingNotes,
    isUndo,
    startedAt: await readStartTime(folder),
    aliveAt,
    cutAt
  })
  return {
    folder,
    root,
    records,
    lastRecordAt,
    settled,
    lastSettledAt,
    notes,
    landingNotes,
    progress,
    context
  }
}

/** Files that were changed where they stand don't wait for each other on their way back. */
const IN_PLACE: ReadonlySet<string> = new Set([
  CHANGE_SET_ENTRY_TYPES.fileCreated,
  CHANGE_SET_ENTRY_TYPES.fileModified,
  CHANGE_SET_ENTRY_TYPES.fileDeleted
])

/** The indexes of records that can be taken back side by side, from a place on towards the first. */
function readGroup(records: readonly ApplyJournalRecord[], from: number): readonly number[] {
  const typeAt = (index: number) => records[index]?.entry.type ?? ""
  const group = [from]
  if (!IN_PLACE.has(typeAt(from))) return group
  for (let index = from - 1; group.length < MAX_RECORDS_AT_ONCE; index--) {
    if (typeAt(index) !== typeAt(from)) break
    group.push(index)
  }
  return group
}

type StepState = "begun" | "withdrawn" | "landed"

/** A step that has begun and told no end is cut off; one that never began has changed nothing. */
function readStepStates(notes: readonly LandingNote[]): ReadonlyMap<number, StepState> {
  const states = new Map<number, StepState>()
  for (const { index, isBegun, landed } of notes) {
    if (index === undefined) continue
    states.set(index, landed !== undefined ? "landed" : isBegun === true ? "begun" : "withdrawn")
  }
  return states
}

function hasNoRoom(error: unknown): boolean {
  const code = readErrorCode(error)
  return code === "ENOSPC" || code === "EDQUOT"
}

/** A little before the first change: volumes count in steps of their own. */
async function readStartTime(folder: string): Promise<number> {
  const mountedAt = await readTime(join(folder, APPLY_RECORD_NAMES.mount))
  return mountedAt === null ? Number.parseInt(basename(folder), 10) : mountedAt - 20
}

/** Null when nothing stands there. */
async function readTime(path: string): Promise<number | null> {
  return stat(path).then(
    ({ mtimeMs }) => mtimeMs,
    (error: unknown) => {
      if (readErrorCode(error) === "ENOENT") return null
      throw error
    }
  )
}
