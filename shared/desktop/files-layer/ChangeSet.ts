import { Schema } from "effect"

export const CHANGE_SET_ENTRY_TYPES = {
  fileCreated: "file_created",
  fileModified: "file_modified",
  fileDeleted: "file_deleted",
  folderCreated: "folder_created",
  folderRemoved: "folder_removed",
  entryRemoved: "entry_removed",
  moved: "moved",
  copied: "copied",
  metadataChanged: "metadata_changed",
  trashed: "trashed"
} as const
export const ChangeSetEntryType = Schema.Literals(Object.values(CHANGE_SET_ENTRY_TYPES))
export type ChangeSetEntryType = typeof ChangeSetEntryType.Type

export const DiskEntryKind = Schema.Literals(["file", "folder", "symlink", "special"])
export type DiskEntryKind = typeof DiskEntryKind.Type

/** An entry of the disk as the call saw it. Whoever changes it gives way when it is another by now. */
export const SeenEntry = Schema.Struct({
  /** "real:" with device and file number, or "windows:" with volume and file id. */
  identity: Schema.String,
  /** Of files: a folder's changes with what lies in it. */
  size: Schema.optionalKey(Schema.Number),
  /** Of files, in nanoseconds: a decimal number that is too large for one of JavaScript's. */
  modifiedNs: Schema.optionalKey(Schema.String)
})
export type SeenEntry = typeof SeenEntry.Type

/** In milliseconds. */
export const EntryTimes = Schema.Struct({ atimeMs: Schema.Number, mtimeMs: Schema.Number })
export type EntryTimes = typeof EntryTimes.Type

/** Permission bits. */
const mode = Schema.Number
const times = Schema.optionalKey(EntryTimes)
const seen = Schema.optionalKey(SeenEntry)
/** Present when new bytes follow the old ones, which then stay where they are. */
const appendedBytes = Schema.optionalKey(Schema.Number)

const common = {
  /** Of the entry that changes, under the mount, when all is done. */
  path: Schema.String,
  isProtected: Schema.optionalKey(Schema.Boolean),
  protectedSide: Schema.optionalKey(Schema.Literals(["path", "source", "both"]))
}

const ofReference = {
  ...common,
  /** Where it stood before the call. A path outside the mount for what the call brought in. */
  from: Schema.String,
  /** How the source was. */
  was: seen,
  /** It takes the place of a file that the call removed, or that stood there. */
  replaces: Schema.Boolean,
  /** How that file was. */
  replaced: seen
}

export const ChangeSetEntry = Schema.Union([
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.fileCreated),
    size: Schema.Number,
    mode,
    times
  }),
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.fileModified),
    /** The new one. */
    size: Schema.Number,
    appendedBytes,
    was: seen
  }),
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.fileDeleted),
    size: Schema.Number,
    was: seen
  }),
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.folderCreated),
    mode,
    times
  }),
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.folderRemoved),
    was: seen
  }),
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.entryRemoved),
    kind: Schema.Literals(["symlink", "special"]),
    was: seen
  }),
  Schema.Struct({
    ...ofReference,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.moved),
    kind: Schema.Literals(["file", "folder", "special"])
  }),
  Schema.Struct({
    ...ofReference,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.copied),
    kind: Schema.Literals(["file", "folder"]),
    /** Of a folder: all files in it. */
    size: Schema.Number,
    appendedBytes,
    mode: Schema.optionalKey(mode),
    times
  }),
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.metadataChanged),
    kind: DiskEntryKind,
    mode: Schema.optionalKey(mode),
    times,
    was: seen
  }),
  Schema.Struct({
    ...common,
    type: Schema.Literal(CHANGE_SET_ENTRY_TYPES.trashed),
    kind: Schema.Literals(["file", "folder"]),
    innerFileCount: Schema.Number,
    was: seen
  })
])
export type ChangeSetEntry = typeof ChangeSetEntry.Type
export type ChangeSetEntryOf<Type extends ChangeSetEntryType> = Extract<
  ChangeSetEntry,
  { readonly type: Type }
>

/**
 * What one call would do to the user's folders, in the order of its paths. What is removed to make room for
 * a moved folder stands before it, what is changed within that folder after it.
 */
export const ChangeSet = Schema.Struct({ entries: Schema.Array(ChangeSetEntry) })
export type ChangeSet = typeof ChangeSet.Type
