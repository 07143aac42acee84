import { join } from "node:path"
import {
  type AppliedChangeSet,
  APPLY_RECORD_NAMES,
  type ApplyJournalRecord,
  type Landing,
  type LandingNote,
  type LeftEntry
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  createStandings,
  type LandingNotes,
  readLanding,
  type Standings,
  toStagePrefix
} from "../apply-records/index.ts"
import { diskError } from "../disk-access/index.ts"
import { rulesOf, toDiskPath, toLocalMountPath } from "../mount-paths/index.ts"

/** Of one undo or roll back. Its paths are those of the disk. */
export interface UndoContext {
  readonly versionsFolder: string
  /** Mount paths of the apply's own temporary names. */
  readonly temporaries: ReadonlySet<string>
  readonly isTemporary: (diskPath: string) => boolean
  /** The user's, and not a roll back. */
  readonly isUndo: boolean
  /** What has changed earlier, or later, is not the apply's work. In nanoseconds. */
  readonly startedAtNs: bigint
  readonly cutAtNs: bigint
  /** From here on to the cut, nobody knows whether the apply was still at work. */
  readonly aliveAtNs: bigint
  readonly toDisk: (mountPath: string) => string
  /** A name beside the path for a copy that will replace it. It may be removed at any time. */
  readonly toStagePath: (diskPath: string, step: UndoStep) => string
  /** A name beside the path where somebody's entry waits for a moment. */
  readonly toAsidePath: (diskPath: string, step: UndoStep) => string
  readonly leftAt: (diskPath: string) => LeftEntry | null | undefined
  /** How this undo has left an entry. */
  readonly note: (diskPath: string, more?: LeftMore) => Promise<void>
  /** Files whose bytes have come back, and may be lost with the power. */
  readonly unsynced: Set<string>
  readonly standings: Standings
  /** By identity: a folder may still move before it gets them. */
  readonly folderStates: ReadonlyMap<string, FolderState>
}

export interface LeftMore {
  readonly from?: string
  readonly later?: FolderState
}

type FolderState = NonNullable<Landing["later"]>

/** A record of the journal on its way back. */
export interface UndoStep {
  readonly record: ApplyJournalRecord
  readonly index: number
  /** Nobody knows how far the apply came with it. */
  readonly isCut: boolean
  /** An earlier undo has stopped, perhaps in the middle of it. */
  readonly isResumed: boolean
}

export function createUndoContext({
  recordsFolder,
  mountedRoot,
  records,
  notes,
  landingNotes,
  isUndo,
  startedAt,
  aliveAt,
  cutAt
}: {
  readonly recordsFolder: string
  readonly mountedRoot: MountedRoot
  readonly records: readonly ApplyJournalRecord[]
  readonly notes: readonly LandingNote[]
  readonly landingNotes: LandingNotes
  readonly isUndo: boolean
  /** All in milliseconds. */
  readonly startedAt: number
  readonly aliveAt: number
  readonly cutAt: number
}): UndoContext {
  const standings = createStandings()
  const folderStates = new Map<string, FolderState>()
  const land = (landing: Landing) => {
    standings.land(landing)
    if (landing.later && landing.entry) folderStates.set(landing.entry.identity, landing.later)
  }
  for (const { landed = [] } of notes) for (const landing of landed) land(landing)

  const prefix = toStagePrefix(recordsFolder)
  const toMount = (diskPath: string) => {
    const path = toLocalMountPath(diskPath, mountedRoot)
    if (path === null) throw diskError("ENOENT", "outside of the mounted folder", diskPath)
    return path
  }

  const temporaries = new Set(records.flatMap(({ temporary }) => temporary ?? []))

  return {
    versionsFolder: join(recordsFolder, APPLY_RECORD_NAMES.previousVersions),
    temporaries,
    isTemporary: (diskPath) => temporaries.has(toMount(diskPath)),
    isUndo,
    startedAtNs: BigInt(Math.floor(startedAt)) * 1_000_000n,
    cutAtNs: BigInt(Math.ceil(cutAt)) * 1_000_000n,
    aliveAtNs: BigInt(Math.ceil(aliveAt)) * 1_000_000n,
    toDisk(mountPath) {
      const diskPath = toDiskPath(mountPath, mountedRoot)
      if (diskPath === null) throw diskError("ENOENT", "drive unavailable", mountPath)
      return diskPath
    },
    toStagePath: (diskPath, { index }) => toSibling(diskPath, `${prefix}${index}`),
    toAsidePath: (diskPath, { index }) => toSibling(diskPath, `${prefix}${index}-aside`),
    leftAt: (diskPath) => standings.at(toMount(diskPath)),
    async note(diskPath, { from, later } = {}) {
      const path = toMount(diskPath)
      const landing = {
        path,
        entry: await readLanding(path, mountedRoot),
        ...(from !== undefined && { from: toMount(from) }),
        ...(later && { later })
      }
      land(landing)
      try {
        landingNotes.land([landing])
      } catch (error) {
        // A roll back makes room on a full disk, and must not wait for it.
        if (isUndo) throw error
      }
    },
    unsynced: new Set(),
    standings,
    folderStates
  }
}

function toSibling(diskPath: string, name: string): string {
  const rules = rulesOf(diskPath)
  return rules.join(rules.dirname(diskPath), name)
}

/** All that the records of a tool call say of the disk, as it should stand now. */
export function readStandings(
  applies: readonly {
    readonly changeSet: AppliedChangeSet
    readonly notes: readonly LandingNote[]
  }[]
): Standings {
  const standings = createStandings()
  const land = (notes: readonly LandingNote[], isOfUndo: boolean) => {
    for (const { index, landed = [] } of notes) {
      if ((index === undefined) === isOfUndo) for (const landing of landed) standings.land(landing)
    }
  }
  for (const { notes } of applies) land(notes, false)
  // Undone in the other order.
  for (const { notes } of applies.toReversed()) land(notes, true)
  return standings
}
