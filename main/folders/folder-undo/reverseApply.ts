import { realpath, stat } from "node:fs/promises"
import { uptime } from "node:os"
import { basename, join } from "node:path"
import {
  APPLY_RECORD_NAMES,
  type ApplyJournalRecord,
  type LandingNote
} from "#shared/desktop/files-layer/ApplyRecords.ts"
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
  syncLanded
} from "../apply-records/index.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { requireMount } from "./requireMount.ts"
import { readDiskPaths, reverseRecord } from "./reverseRecord.ts"
import { restoreFolderStates } from "./takeBackFolders.ts"
import { createUndoContext } from "./UndoContext.ts"

export interface Reversal {
  readonly reversed: number
  /** Disk paths of what somebody has changed since. */
  readonly kept: readonly string[]
  readonly failed: number
}

/** Gets the share that is dealt with, from 0 to 1. */
export type TellProgress = (share: number) => void

/** An end of the power may have taken the last notes along, but no record. */
const readBootTime = () => Date.now() - uptime() * 1000

/** Takes back what the records tell, from the last to the first, and goes on where it was stopped. */
export async function reverseApply({
  recordsFolder,
  mountedRoot,
  cutAt,
  isUndo,
  triesKeptAgain = false,
  onProgress,
  bootedAt = readBootTime()
}: {
  readonly recordsFolder: string
  readonly mountedRoot: MountedRoot
  /** In milliseconds. */
  readonly cutAt: number
  readonly isUndo: boolean
  /** The user asks again, and may have made way for what was kept the last time. */
  readonly triesKeptAgain?: boolean
  readonly onProgress?: TellProgress | undefined
  readonly bootedAt?: number
}): Promise<Reversal> {
  const folder = await realpath(recordsFolder)
  // What it would take back is a part of the work, and what it keeps would go with the records.
  if ((await readSealState(folder)) === "broken") throw new ApplyRecordsDamaged({ recordsFolder })
  // As the files layer knew it: a real path.
  const root = (await readMountedRoot(folder)) ?? mountedRoot
  const { records, lastRecordAt } = await readApplyJournal(folder)
  await requireMount(root, records)
  const settled = await readUndoProgress(folder, records.length)
  const hasBegunBefore = await isThere(join(folder, APPLY_RECORD_NAMES.undoProgress))
  const notes = await readLandingNotes(folder)
  const stepStates = readStepStates(notes)
  const hasLostNotes = lastRecordAt !== null && lastRecordAt < bootedAt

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
    cutAt
  })
  const toPath = (index: number) => {
    const [path] = readDiskPaths(context, records[index] as ApplyJournalRecord)
    return path ?? folder
  }

  const firstOpen = records.length - 1 - settled.length
  const keptBefore = settled.flatMap((isReversed, line) =>
    isReversed ? [] : [records.length - 1 - line]
  )
  let reversed = 0
  let failed = 0
  const kept = triesKeptAgain ? [] : keptBefore.map(toPath)
  try {
    if (triesKeptAgain) {
      // Their lines stand already. A stop in the middle costs another look.
      for (const index of keptBefore) await takeBack(index, true)
    }
    for (let index = firstOpen; index >= 0; index--) {
      try {
        await settle(index, await takeBack(index, hasBegunBefore && index === firstOpen))
      } catch (error) {
        // The user can ask again, and the next start does: a full disk may have room by then.
        if (isUndo || hasNoRoom(error)) throw error
        failed++
        await settle(index, false)
      }
      onProgress?.(1 - index / records.length)
    }
    await restoreFolderStates(context)
    await syncLanded(context.standings, root)
    if (!isUndo && kept.length + failed > 0) landingNotes.end()
  } finally {
    landingNotes.close()
    await progress.close()
  }
  return { reversed, kept, failed }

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

  async function settle(index: number, isReversed: boolean) {
    try {
      await progress.settle(index, isReversed)
    } catch (error) {
      // Taking back makes room, and does no harm when it is done twice.
      if (isUndo || !hasNoRoom(error)) throw error
    }
  }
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
  const path = join(folder, APPLY_RECORD_NAMES.mount)
  return (await isThere(path))
    ? (await stat(path)).mtimeMs - 20
    : Number.parseInt(basename(folder), 10)
}

async function isThere(path: string): Promise<boolean> {
  return stat(path).then(
    () => true,
    (error: unknown) => {
      if (readErrorCode(error) === "ENOENT") return false
      throw error
    }
  )
}
