import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const Ids = Schema.Array(Schema.String)
const MaybeText = Schema.optional(Schema.NullOr(Schema.String))

/** One measurement of what coding keeps on this disk. Sizes are in bytes, times in milliseconds. */
export const StorageSnapshot = Schema.Struct({
  sessions: Schema.Array(
    Schema.Struct({
      sessionId: Schema.String,
      title: MaybeText,
      archived: Schema.Boolean,
      lastActivityAt: Schema.Number,
      worktreeIds: Ids,
      /** Counts while `worktreeIds` is empty. */
      worktreeId: MaybeText,
      historyBytes: Schema.Number,
      startedBySessionId: MaybeText,
      pinned: Schema.optional(Schema.Boolean),
      isWorking: Schema.optional(Schema.Boolean)
    })
  ),
  worktrees: Schema.Array(
    Schema.Struct({
      id: Schema.String,
      path: Schema.String,
      /** Null when it was not measured. */
      bytes: Schema.NullOr(Schema.Number),
      /** The sessions that use it. */
      sessionIds: Ids,
      /** No session uses it any more. */
      leftover: Schema.Boolean,
      /** Made for sessions. Any other one is the user's own. */
      managed: Schema.Boolean,
      branch: MaybeText,
      repoName: Schema.String
    })
  ),
  totals: Schema.Struct({
    activeSessionsBytes: Schema.Number,
    archivedSessionsBytes: Schema.Number,
    leftoverWorktreesBytes: Schema.Number,
    otherOskaDataBytes: Schema.Number
  }),
  deleteSuggestion: Schema.Struct({
    sessionIds: Ids,
    reclaimableBytes: Schema.Number,
    /** The real number may be larger. */
    reclaimableAtLeast: Schema.Boolean
  }),
  leftoverCleanup: Schema.Struct({
    worktreeIds: Ids,
    /** Work could be lost with them, also with one that is still used. */
    unverifiedWorktreeIds: Ids,
    brokenWorktreeIds: Ids,
    /** Folders among the worktrees that belong to none of them. */
    unknownFolders: Schema.Array(
      Schema.Struct({
        id: Schema.String,
        path: Schema.String,
        bytes: Schema.NullOr(Schema.Number),
        unverified: Schema.Boolean
      })
    )
  }),
  measuredAt: Schema.Number,
  skippedEntryCount: Schema.Number,
  notMeasuredCount: Schema.Number
})
export type StorageSnapshot = typeof StorageSnapshot.Type

const DiskSpace = Schema.Struct({ freeBytes: Schema.Number, totalBytes: Schema.Number })
export type DiskSpace = typeof DiskSpace.Type

export const StorageUsage = Schema.Struct({
  /** "refreshing" while it is being measured again. */
  status: Schema.String,
  /** Null before the first measurement. */
  snapshot: Schema.NullOr(StorageSnapshot),
  disk: DiskSpace,
  /** Something has changed since. */
  stale: Schema.Boolean
})
export type StorageUsage = typeof StorageUsage.Type

const StorageEvent = Schema.Union([
  /** What measures has ended. */
  Schema.Struct({ type: Schema.Literal("backendGone") }),
  /** Everything, as another one knows it that has begun since. */
  Schema.Struct({ type: Schema.Literal("read"), usage: StorageUsage }),
  Schema.Struct({ type: Schema.Literal("scan"), update: StorageUsage })
])
export type StorageEvent = typeof StorageEvent.Type

/** What somebody has chosen, and what they were told of it. */
const StorageRequest = Schema.Struct({
  sessionIds: Ids,
  /** Where it was chosen: in a review of many, or in the list. */
  source: Schema.Literals(["review", "row"]),
  suggestedCount: Schema.NullOr(Schema.Number),
  estimatedFreedBytes: Schema.Number
})
export type StorageRequest = typeof StorageRequest.Type

const ArchiveAnswer = Schema.Struct({ archived: Ids, refused: Ids })
export type ArchiveAnswer = typeof ArchiveAnswer.Type

const DeleteAnswer = Schema.Struct({
  removed: Ids,
  kept: Ids,
  freedBytes: Schema.Number,
  freedBytesAtLeast: Schema.Boolean
})
export type DeleteAnswer = typeof DeleteAnswer.Type

const CleanupAnswer = Schema.Struct({
  removed: Ids,
  /** With work that would be lost. */
  uncommitted: Ids,
  tooLarge: Ids,
  freedBytes: Schema.Number
})
export type CleanupAnswer = typeof CleanupAnswer.Type

/** Nobody codes on this machine, or what does is away. */
export class StorageUnavailable extends Schema.TaggedError<StorageUnavailable>()(
  "StorageUnavailable",
  {}
) {}

/** The space that coding takes on this machine's disk, and how to get it back. */
export class LocalCodeStorageRpcs extends RpcGroup.make(
  /** Null where nothing is measured. */
  Rpc.make("localCodeStorage.read", {
    success: Schema.NullOr(StorageUsage),
    error: StorageUnavailable
  }),
  Rpc.make("localCodeStorage.events", { success: StorageEvent, stream: true }),
  Rpc.make("localCodeStorage.refresh", { error: StorageUnavailable }),
  Rpc.make("localCodeStorage.archive", {
    payload: StorageRequest,
    success: ArchiveAnswer,
    error: StorageUnavailable
  }),
  Rpc.make("localCodeStorage.deleteSessions", {
    payload: StorageRequest,
    success: DeleteAnswer,
    error: StorageUnavailable
  }),
  Rpc.make("localCodeStorage.cleanUp", {
    payload: {
      worktreeIds: Ids,
      folderIds: Ids,
      /** Also worktrees with work that is nowhere else: their user was asked. */
      withChanges: Schema.optionalKey(Schema.Boolean)
    },
    success: CleanupAnswer,
    error: StorageUnavailable
  }),
  /** Shows "worktree:ID", "folder:ID", "history:SESSION" or "other:KIND" in the file manager. */
  Rpc.make("localCodeStorage.reveal", {
    payload: { entryId: Schema.String },
    error: StorageUnavailable
  }),
  /** Null while there is room, or once its user has read it. */
  Rpc.make("localCodeStorage.lowDisk", { success: Schema.NullOr(DiskSpace), stream: true }),
  Rpc.make("localCodeStorage.dismissLowDisk")
) {}
