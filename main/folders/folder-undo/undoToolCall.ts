import { readdir } from "node:fs/promises"
import { join } from "node:path"
import {
  APPLY_RECORD_NAMES,
  CHANGE_SET_UNDO_REASONS,
  CHANGE_SET_UNDO_STATES,
  type ApplyJournalRecord,
  type LandingNote,
  type UndoEnd
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { CHANGE_SET_ENTRY_TYPES } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { Logger } from "../../base/telemetry/index.ts"
import {
  areRecordsHeld,
  type FiledApply,
  readApplyJournal,
  readLandingNotes,
  readMountedRoot,
  readSealState,
  readUndoFolder,
  readUndoProgress,
  removeRecords,
  toStagePrefix,
  updateChangeSet
} from "../apply-records/index.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { requireFolderDiskPath, toFolderPath } from "../mount-paths/index.ts"
import { findChanged } from "./findChanged.ts"
import { inTurn } from "./inTurn.ts"
import { requireMount } from "./requireMount.ts"
import { reverseApply, type Reversal, type TellProgress } from "./reverseApply.ts"
import { readDiskPaths } from "./reverseRecord.ts"
import { readStandings } from "./UndoContext.ts"

export type UndoOutcome =
  | {
      readonly type: "undone"
      /** Entries that the call has moved to the Trash. They stay there. */
      readonly trashedCount: number
    }
  | {
      readonly type: "changed"
      /** Of the disk: the first of what somebody has changed since. */
      readonly paths: readonly string[]
      readonly changedCount: number
    }
  | {
      readonly type: "incomplete"
      /** Of the disk: the first of what could not go back. All else has. */
      readonly paths: readonly string[]
      readonly leftCount: number
    }
  /** Null when there is nothing to say. */
  | { readonly type: "not_undoable"; readonly status: UndoEnd | null }
  | { readonly type: "failed" }

/** An answer is for a person to read. */
const MAX_REPORTED_PATHS = 20

const DAMAGED: UndoEnd = {
  state: CHANGE_SET_UNDO_STATES.unavailable,
  reason: CHANGE_SET_UNDO_REASONS.recordsDamaged
}

/** Takes back all that a tool call did, or nothing when somebody has changed any of it since. */
export function undoToolCall(call: ToolCallToUndo): Promise<UndoOutcome> {
  return inTurn(() => undo(call))
}

interface ToolCallToUndo {
  readonly undoFolder: string
  readonly chatId: string
  readonly toolCallId: string
  readonly log: Logger
  readonly onProgress?: TellProgress
}

/** Records whose undo has begun since the app was started. When it fails, the user decides how it goes on. */
const begunHere = new Set<string>()

/** Ends an undo that the end of the app has stopped: what has changed since stays, all else goes back. */
export function finishUndo(apply: FiledApply): Promise<void> {
  return inTurn(async () => {
    if (begunHere.has(apply.recordsFolder)) return
    const { records } = await readApplyJournal(apply.recordsFolder)
    const settled = await readUndoProgress(apply.recordsFolder, records.length)
    // All that could go back is back. Only the user can say what becomes of the rest.
    if (records.length > 0 && settled.length === records.length && settled.includes(false)) return
    await reverseFiled(apply, false)
  })
}

async function undo(call: ToolCallToUndo): Promise<UndoOutcome> {
  const { undoFolder, chatId, toolCallId, log } = call
  try {
    const { filed } = await readUndoFolder(undoFolder)
    const ofCall = filed.filter(
      ({ changeSet }) => changeSet.chatId === chatId && changeSet.toolCallId === toolCallId
    )
    const applies = ofCall.filter(({ changeSet }) => changeSet.end === undefined)
    if (applies.length === 0) {
      return { type: "not_undoable", status: ofCall.at(-1)?.changeSet.end ?? DAMAGED }
    }
    // Somebody has cancelled the call, and it is on its way back already.
    if (applies.some(({ recordsFolder }) => areRecordsHeld(recordsFolder))) {
      return { type: "not_undoable", status: null }
    }
    const memories = (await Promise.all(applies.map(readMemory))).filter(
      (memory) => memory !== null
    )
    if (memories.length < applies.length) {
      // It stays so: nobody need try again.
      for (const { recordsFolder } of applies) {
        await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, end: DAMAGED }))
      }
      return { type: "not_undoable", status: DAMAGED }
    }
    const changed = await findChangedSince(memories)
    if (changed.length > 0) return toChanged(changed)

    const left = await reverseAll(applies, call)
    if (left.length > 0) {
      return {
        type: "incomplete",
        paths: left.slice(0, MAX_REPORTED_PATHS),
        leftCount: left.length
      }
    }
    const entries = applies.flatMap(({ changeSet }) => changeSet.entries)
    const trashed = entries.filter(({ type }) => type === CHANGE_SET_ENTRY_TYPES.trashed)
    return { type: "undone", trashedCount: trashed.length }
  } catch (error) {
    log.warn("Local Folder undo failed", { toolCallId, error })
    return { type: "failed" }
  }
}

/** From the last to the first. Gives the disk paths of what could not go back. */
async function reverseAll(
  applies: readonly FiledApply[],
  { toolCallId, log, onProgress }: ToolCallToUndo
): Promise<readonly string[]> {
  for (const { recordsFolder } of applies) {
    begunHere.add(recordsFolder)
    await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, undoing: true }))
  }
  const left: string[] = []
  for (const [index, apply] of applies.toReversed().entries()) {
    const tell = (share: number) => onProgress?.((index + share) / applies.length)
    const { kept, failed } = await reverseFiled(apply, true, tell)
    left.push(...kept, ...failed.map(({ diskPath }) => diskPath))
    if (failed.length > 0) {
      const [{ error } = {}] = failed
      log.warn("Local Folder undo left something", { toolCallId, count: failed.length, error })
    }
  }
  return left
}

/** With anything that is left, the change set stays undoable. */
async function reverseFiled(
  { recordsFolder, changeSet }: FiledApply,
  isAsked: boolean,
  onProgress?: TellProgress
): Promise<Reversal> {
  const { mountedRoot, appliedAt } = changeSet
  const reversal = await reverseApply({
    recordsFolder,
    mountedRoot,
    cutAt: appliedAt,
    isUndo: true,
    triesKeptAgain: isAsked,
    onProgress
  })
  if (reversal.kept.length + reversal.failed.length > 0) return reversal
  await updateChangeSet(recordsFolder, (changeSet) => ({
    ...changeSet,
    undoing: false,
    end: { state: CHANGE_SET_UNDO_STATES.undone }
  }))
  await removeRecords({ recordsFolder, changeSet })
  return reversal
}

/** What an apply has left for its undo. */
interface Memory extends FiledApply {
  readonly mountedRoot: MountedRoot
  readonly records: readonly ApplyJournalRecord[]
  readonly notes: readonly LandingNote[]
  /** The record that a stopped undo was at. */
  readonly halfUndone: ApplyJournalRecord | undefined
}

/** Null when something is missing of what has to come back. */
async function readMemory(apply: FiledApply): Promise<Memory | null> {
  try {
    return await readWholeMemory(apply)
  } catch (error) {
    const code = readErrorCode(error)
    // What can't be understood stays so. The disk may answer the next time.
    if (code === undefined || code === "ENOENT") return null
    throw error
  }
}

async function readWholeMemory(apply: FiledApply): Promise<Memory | null> {
  const { recordsFolder, changeSet } = apply
  const { records } = await readApplyJournal(recordsFolder)
  const settled = await readUndoProgress(recordsFolder, records.length)
  const notes = await readLandingNotes(recordsFolder)
  const versions = new Set(await readdir(join(recordsFolder, APPLY_RECORD_NAMES.previousVersions)))
  const open = records.slice(0, records.length - settled.length)
  const halfUndone = changeSet.undoing === true ? open.at(-1) : undefined
  const isKept = (record: ApplyJournalRecord) =>
    record === halfUndone ||
    record.previousVersion === undefined ||
    versions.has(record.previousVersion)
  if (!open.every(isKept) || (await readSealState(recordsFolder)) !== "whole") return null
  return {
    ...apply,
    mountedRoot: (await readMountedRoot(recordsFolder)) ?? changeSet.mountedRoot,
    records,
    notes,
    halfUndone
  }
}

async function findChangedSince(memories: readonly Memory[]): Promise<readonly string[]> {
  const [first] = memories
  const last = memories.at(-1)
  if (first === undefined || last === undefined) return []
  for (const { mountedRoot, records } of memories) await requireMount(mountedRoot, records)
  // The calls of a chat all have the same folders.
  const toDisk = (path: string) => requireFolderDiskPath(toFolderPath(path), first.mountedRoot)
  const temporaries = new Set(
    memories.flatMap(({ records }) => records.flatMap(({ temporary }) => temporary ?? []))
  )
  const halfUndone = new Set(
    memories.flatMap(({ halfUndone }) =>
      halfUndone === undefined ? [] : readDiskPaths({ toDisk, temporaries }, halfUndone)
    )
  )
  const prefixes = memories.map(({ recordsFolder }) => toStagePrefix(recordsFolder))
  return findChanged({
    standings: readStandings(memories),
    appliedAt: last.changeSet.appliedAt,
    toDisk,
    isStage: (name) => prefixes.some((prefix) => name.startsWith(prefix)),
    isHalfUndone: (diskPath) => halfUndone.has(diskPath)
  })
}

function toChanged(paths: readonly string[]): UndoOutcome {
  return {
    type: "changed",
    paths: paths.slice(0, MAX_REPORTED_PATHS),
    changedCount: paths.length
  }
}
