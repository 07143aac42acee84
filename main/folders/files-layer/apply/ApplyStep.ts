import type { ApplyJournalRecord } from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { JournaledStep } from "../../apply-records/index.ts"
import type { HandleStat } from "../../disk-access/index.ts"

/** Of the steps that are free to run, those with the lowest number go first. */
export const PHASES = {
  /** Others lose their rights to a folder before anything new lands in it. */
  tightening: 0,
  references: 1,
  removals: 2,
  folders: 3,
  contents: 4,
  metadata: 5
} as const

/**
 * A unit of the apply. Its paths are mount paths of two times: before the apply, and after it. Between
 * them a name may have gone from one entry to another.
 */
export interface ApplyStep {
  readonly entry: ChangeSetEntry
  readonly phase: number
  /** Before: the source of a move or a copy. Only a step that has one can go through a temporary name. */
  readonly reads?: string
  /** Before: the place that the step empties. */
  readonly movesAway?: string
  /** After. */
  readonly landsAt?: string
  /** Before: what the step changes or covers. Nothing for a place in a new folder. */
  readonly changes?: string
  /** After: the nearest landing at or above the step's place, which has to stand first. */
  readonly inside?: string
  /** What has to run first for reasons that no path tells. */
  readonly follows?: readonly ApplyStep[]
  /** Changes of metadata that need no step of their own, because this one makes them. */
  readonly completes?: readonly ChangeSetEntry[]
  /** Folders that hold a temporary name for a moment. */
  readonly stagedIn?: readonly string[]
  readonly isPreparation?: boolean
  readonly isBarrier?: boolean
  /** Reads what the first steps of all would already change. */
  readonly look?: () => Promise<void>
  /** What can be read and kept ahead, while the neighbours of the same type do the same. */
  readonly prepare?: () => Promise<void>
  /** Its line in the journal. A step without one changes nothing that an undo has to take back. */
  readonly record?: () => ApplyJournalRecord | null
  /** A step that has written a file gives it as it has left it. */
  readonly run: (journaled: JournaledStep) => Promise<HandleStat | void>
}

/** Each step with those that have to run after it. */
export type StepGraph = Map<ApplyStep, ApplyStep[]>
