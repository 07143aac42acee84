import { Schema } from "effect"
import { ChangeSet, ChangeSetEntry, DiskEntryKind, EntryTimes, SeenEntry } from "./ChangeSet.ts"
import { MountedRoot } from "./MountedRoot.ts"

/** What lies in the folder that an apply keeps for its undo. */
export const APPLY_RECORD_NAMES = {
  journal: "journal.jsonl",
  previousVersions: "previous-versions",
  changeSet: "change-set.json",
  undoProgress: "undo-progress.jsonl",
  /** How the steps left what they changed, so that nobody's later work is taken for theirs. */
  landings: "landings.jsonl",
  /** Where the changes belong, written before the first of them. An apply that was cut off has no change set. */
  mount: "mount.json",
  /** The mount's name once all is done but the change set could not be filed: a rename needs no room. */
  landedMount: "landed-mount.json"
} as const

/** New bytes of a file without themselves, so that a part of them is known again. */
export const NewBytes = Schema.Struct({
  /** Where they begin: behind the old ones when they were appended. */
  from: Schema.Number,
  /** A digest for each `NEW_BYTES_PIECE` of them. */
  digests: Schema.Array(Schema.String)
})
export type NewBytes = typeof NewBytes.Type
export const NEW_BYTES_PIECE = 1024 * 1024

/** When it was prepared, in milliseconds, and a few random letters. */
export const APPLY_RECORDS_NAME_PATTERN = /^\d{13,15}-[0-9a-f]{8,32}$/

/** A line of the journal, on disk before its step changes anything. */
export const ApplyJournalRecord = Schema.Struct({
  entry: ChangeSetEntry,
  /** The mount path of the name that the entry went through, when others were in its way. */
  temporary: Schema.optionalKey(Schema.String),
  /** The kept file, by its name in the folder of previous versions. */
  previousVersion: Schema.optionalKey(Schema.String),
  mode: Schema.optionalKey(Schema.Number),
  times: Schema.optionalKey(EntryTimes),
  /** Where a removed link led. */
  linkTarget: Schema.optionalKey(Schema.String),
  newBytes: Schema.optionalKey(NewBytes)
})
export type ApplyJournalRecord = typeof ApplyJournalRecord.Type

/** An entry of the disk as an apply or its undo has left it. */
export const LeftEntry = Schema.Struct({
  ...SeenEntry.fields,
  kind: DiskEntryKind,
  /** When anything about it changed last, in nanoseconds. No program can set this time. */
  changedNs: Schema.String
})
export type LeftEntry = typeof LeftEntry.Type

export const Landing = Schema.Struct({
  /** Under the mount. */
  path: Schema.String,
  /** Where it stood until then, with all that it holds. */
  from: Schema.optionalKey(Schema.String),
  /** Null when nothing stands there any more. */
  entry: Schema.NullOr(LeftEntry),
  /** A folder in which nothing stands but what has landings of its own. */
  isMade: Schema.optionalKey(Schema.Boolean),
  /** What an undo gives a folder once all is back in it: until then it has to be open. */
  later: Schema.optionalKey(Schema.Struct({ mode: Schema.Number, times: EntryTimes }))
})
export type Landing = typeof Landing.Type

export const LandingNote = Schema.Struct({
  /** When the apply was last known to be at work, in milliseconds. */
  aliveAt: Schema.optionalKey(Schema.Number),
  /** Of the journal's record, from 0. An undo's own notes have none. */
  index: Schema.optionalKey(Schema.Number),
  /** From here on the disk may hold a part of the step. False again when it has changed nothing. */
  isBegun: Schema.optionalKey(Schema.Boolean),
  /** Present when the step is done. */
  landed: Schema.optionalKey(Schema.Array(Landing)),
  /** All that could go back is back, and somebody else has changed the rest. */
  isEnded: Schema.optionalKey(Schema.Boolean)
})
export type LandingNote = typeof LandingNote.Type

/** What can be, or has been, done about a change set that was applied. */
export const CHANGE_SET_UNDO_STATES = {
  undoable: "undoable",
  undone: "undone",
  expired: "expired",
  unavailable: "unavailable"
} as const

/** Why a change set is in its state, where the state alone does not say it. */
export const CHANGE_SET_UNDO_REASONS = {
  /** What was kept for the undo is gone, or can't be read. */
  recordsDamaged: "recordsDamaged",
  /** An undo has begun and not ended; the next one goes on from there. */
  undoStopped: "undoStopped",
  undoFailed: "undoFailed"
} as const

/** The last word of an undo. Until there is one, the change set is undoable. */
export const UndoEnd = Schema.Struct({
  state: Schema.Literals(Object.values(CHANGE_SET_UNDO_STATES)),
  reason: Schema.optionalKey(Schema.String)
})
export type UndoEnd = typeof UndoEnd.Type

export const AppliedChangeSet = Schema.Struct({
  ...ChangeSet.fields,
  chatId: Schema.NullOr(Schema.String),
  /** All change sets of one call are undone as one. */
  toolCallId: Schema.NullOr(Schema.String),
  /** In milliseconds. Of two applies the later one always has the larger number. */
  appliedAt: Schema.Number,
  mountedRoot: MountedRoot,
  /** What the undo is called. It may come after the filing. */
  title: Schema.optionalKey(Schema.String),
  /** An undo has begun and not ended. */
  undoing: Schema.optionalKey(Schema.Boolean),
  end: Schema.optionalKey(UndoEnd)
})
export type AppliedChangeSet = typeof AppliedChangeSet.Type

/** A line of the undo's progress. Records are settled from the last to the first. */
export const UndoProgressRecord = Schema.Struct({
  /** Of the journal's record, from 0. */
  index: Schema.Number,
  /** False when somebody has changed the entry since, and it stays. */
  isReversed: Schema.Boolean
})
export type UndoProgressRecord = typeof UndoProgressRecord.Type

/** Stands in every name that an apply leaves beside the user's files for a moment, before a random token. */
export const TEMPORARY_NAME_MARK = "Oska temp"
export const TEMPORARY_NAME_PATTERN = /(?:^| \()Oska temp [0-9a-f]{16}(?:\)|\.|$)/
