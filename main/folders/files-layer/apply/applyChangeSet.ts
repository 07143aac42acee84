import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  type ApplyRecords,
  type JournaledStep,
  openApplyRecords
} from "../../apply-records/index.ts"
import { type DiskFolder, type HandleStat, readErrorCode } from "../../disk-access/index.ts"
import { foldFully } from "../../mount-paths/index.ts"
import { limitConcurrency } from "../limits/limitConcurrency.ts"
import { allEnded } from "./allEnded.ts"
import { createPreviousVersions } from "./ApplyContext.ts"
import type { ApplyStep } from "./ApplyStep.ts"
import { isChangedMeanwhile } from "./changedMeanwhile.ts"
import { createPathMap } from "./createPathMap.ts"
import { makeTemporaryToken } from "./pickTemporaryName.ts"
import { planSteps } from "./planSteps.ts"

/** Neighbours of one type are looked at, kept and journaled together, for the price of a few syncs. */
const MAX_STEPS_AT_ONCE = 64

const MAX_FILES_AT_ONCE = 8

/** Whatever has not been applied whole is for the main process to take back. */
export type ApplyOutcome =
  | { readonly type: "applied"; readonly unsyncedVersions: number }
  | { readonly type: "cancelled" }
  | {
      readonly type: "failed"
      /** The mount path at which it ended. */
      readonly path: string
      readonly error: unknown
    }

/** Lands an approved change set on the user's folders. It never covers what others have done meanwhile. */
export async function applyChangeSet({
  changeSet,
  folder,
  readPendingBytes,
  recordsFolder,
  signal,
  moveToTrash
}: {
  readonly changeSet: ChangeSet
  readonly folder: DiskFolder
  /** The new bytes of an entry: all of them, or those that follow the old ones. */
  readonly readPendingBytes: (entry: ChangeSetEntry) => Uint8Array
  /** What is kept for the undo. Null when nobody could take the changes back. */
  readonly recordsFolder: string | null
  readonly signal: AbortSignal
  /** Takes a mount path. */
  readonly moveToTrash?: (path: string) => Promise<void>
}): Promise<ApplyOutcome> {
  const records =
    recordsFolder === null ? null : await openApplyRecords(recordsFolder, folder.diskRoot)
  const versions = createPreviousVersions(folder, records)
  let failedEntry: ChangeSetEntry | undefined
  try {
    const plan = planSteps({
      changeSet,
      folder,
      readPendingBytes,
      makeToken: makeTemporaryToken,
      staged: new Map(),
      paths: createPathMap(),
      signal,
      versions,
      ...(moveToTrash === undefined ? {} : { moveToTrash })
    })
    for (const group of inGroups(plan.steps)) {
      await allEnded(group.map(async (step) => step.look?.()))
    }
    for (const listSteps of [() => plan.steps, plan.listLastSteps]) {
      for (const group of inGroups(listSteps())) await runGroup(group)
    }
    await records?.settle()
    return { type: "applied", unsyncedVersions: versions.unsyncedCount() }
  } catch (error) {
    if (signal.aborted) return { type: "cancelled" }
    return { type: "failed", path: failedEntry?.path ?? LOCAL_MOUNT_PATH, error }
  } finally {
    records?.close()
  }

  async function runGroup(group: readonly ApplyStep[]) {
    await allEnded(group.map((step) => tellWhere(step, async () => step.prepare?.())))
    const journaled = await allEnded(group.map((step) => writeRecord(step, records)))
    const atOnce = limitConcurrency(haveOwnFiles(group) ? MAX_FILES_AT_ONCE : 1)
    await allEnded(
      group.map((step, index) =>
        atOnce(async () => {
          signal.throwIfAborted()
          // One has failed, and all will be taken back.
          if (failedEntry !== undefined) return
          await tellWhere(step, () => runStep(step, journaled[index] ?? UNJOURNALED))
        })
      )
    )
  }

  async function tellWhere(step: ApplyStep, run: () => Promise<void>) {
    try {
      await run()
    } catch (error) {
      failedEntry ??= step.entry
      throw error
    }
  }
}

const UNJOURNALED: JournaledStep = {
  begin: () => {},
  withdraw: () => {},
  finish: async () => {}
}

/** Runs up to the append without a pause, so that the lines stand in the order of the steps. */
async function writeRecord(step: ApplyStep, records: ApplyRecords | null): Promise<JournaledStep> {
  const record = step.record?.() ?? null
  return record === null || records === null ? UNJOURNALED : records.journal.append(record)
}

/** Tells the records what the step has changed, if anything. */
async function runStep(step: ApplyStep, journaled: JournaledStep): Promise<void> {
  let changeCount = 0
  let left: HandleStat | void
  const withdraw = () => {
    changeCount = 0
    journaled.withdraw()
  }
  try {
    left = await step.run({
      ...journaled,
      begin() {
        if (changeCount++ === 0) journaled.begin()
      },
      withdraw
    })
  } catch (error) {
    const isUntouched = isChangedMeanwhile(error) || readErrorCode(error) === "EEXIST"
    if (isUntouched && changeCount === 1) withdraw()
    throw error
  }
  if (changeCount > 0) await journaled.finish(left ?? undefined)
}

/** Steps that have their files to themselves need not wait for each other. */
function haveOwnFiles(group: readonly ApplyStep[]): boolean {
  const places = new Set<string>()
  const sources = new Set<string>()
  let placeCount = 0
  for (const { entry } of group) {
    const isOfFile = "kind" in entry ? entry.kind === "file" : entry.type.startsWith("file_")
    // The Trash takes one after the other.
    if (!isOfFile || entry.type === "trashed") return false
    const own = entry.type === "moved" ? [entry.path, entry.from] : [entry.path]
    // Two spellings may be one name.
    for (const path of own) places.add(foldFully(path))
    placeCount += own.length
    if (entry.type === "copied") sources.add(foldFully(entry.from))
  }
  return places.size === placeCount && ![...sources].some((path) => places.has(path))
}

function* inGroups(steps: readonly ApplyStep[]): Generator<readonly ApplyStep[]> {
  let group: ApplyStep[] = []
  for (const step of steps) {
    if (step.isBarrier === true) continue
    const [first] = group
    const isNeighbour = first?.entry.type === step.entry.type && first.phase === step.phase
    if (first !== undefined && (!isNeighbour || group.length === MAX_STEPS_AT_ONCE)) {
      yield group
      group = []
    }
    group.push(step)
  }
  if (group.length > 0) yield group
}
