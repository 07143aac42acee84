import { Schema } from "effect"
import { ChangeSetEntry, ChangeSetEntryType } from "./ChangeSet.ts"
import { FolderNameFolding, MountedRoot } from "./MountedRoot.ts"
import { READ_SCOPES } from "./readScopes.ts"

/** Why a change set was not simply applied. */
export const ApprovalReasons = Schema.Struct({
  hasDeletes: Schema.Boolean,
  hasOutsideChanges: Schema.Boolean,
  hasProtectedChanges: Schema.Boolean
})
export type ApprovalReasons = typeof ApprovalReasons.Type

const approval = { approvalMode: Schema.String, reasons: ApprovalReasons }

/** The main process's answer to a change set, or to reads of protected files. */
export const Verdict = Schema.Union([
  Schema.Struct({
    type: Schema.Literals([
      "apply",
      "awaiting_approval",
      "inside_program",
      "protected_change_differs",
      "undecided"
    ])
  }),
  Schema.Struct({
    type: Schema.Literals(["approved_once", "approved_for_chat", "approved_for_project"]),
    ...approval
  }),
  Schema.Struct({ type: Schema.Literal("rejected"), words: Schema.optionalKey(Schema.String) }),
  Schema.Struct({
    type: Schema.Literals(["oska_data_refused", "read_only_refused"]),
    /** Of the disk: the layer names it as the assistant sees it. */
    folder: Schema.String
  }),
  Schema.Struct({ type: Schema.Literal("read_declined"), paths: Schema.Array(Schema.String) })
])
export type Verdict = typeof Verdict.Type

/** The layer changes the disk only after one of these. */
export const APPLYING_VERDICTS: ReadonlySet<Verdict["type"]> = new Set([
  "apply",
  "approved_once",
  "approved_for_chat",
  "approved_for_project"
])

/** A request of the assistant's, by the id of its message. */
const callId = Schema.Union([Schema.String, Schema.Number])
const requestId = Schema.Number
const jsonRpcMessage = Schema.Record(Schema.String, Schema.Unknown)
const paths = Schema.Array(Schema.String)

/** What the user's settings let the assistant read, and what they keep from it. */
export const ReadRules = Schema.Struct({
  readScope: Schema.Literals(Object.values(READ_SCOPES)),
  /** Of the disk. */
  settingsExcludedPaths: paths
})
export type ReadRules = typeof ReadRules.Type

export const MessageToFilesLayer = Schema.Union([
  Schema.Struct({
    kind: Schema.Literal("start"),
    folderPath: MountedRoot,
    approvedProtectedFiles: paths,
    undoFolder: Schema.optionalKey(Schema.String),
    /** Read by the folder session, which knows its own inputs. */
    inputs: Schema.Record(Schema.String, Schema.Unknown)
  }),
  Schema.Struct({ kind: Schema.Literal("ping") }),
  Schema.Struct({ kind: Schema.Literal("mcp"), message: jsonRpcMessage }),
  Schema.Struct({
    kind: Schema.Literal("approved_protected_files"),
    approvedProtectedFiles: paths
  }),
  Schema.Struct({ kind: Schema.Literal("authorized_folders"), folders: paths }),
  Schema.Struct({ kind: Schema.Literal("read_rules"), rules: ReadRules }),
  Schema.Struct({
    kind: Schema.Literal("change_set_folders_added"),
    callId: Schema.Number,
    folders: paths
  }),
  Schema.Struct({ kind: Schema.Literal("ruled"), requestId, verdict: Verdict }),
  Schema.Struct({
    kind: Schema.Literal("uploaded"),
    requestId,
    outcome: Schema.Literals(["completed", "canceled", "failed", "refused"])
  }),
  Schema.Struct({
    kind: Schema.Literal("trashed"),
    requestId,
    outcome: Schema.Literals(["trashed", "failed", "timed_out", "refused"])
  }),
  Schema.Struct({
    kind: Schema.Literal("downloaded"),
    requestId,
    outcome: Schema.Literals(["completed", "canceled", "refused", "too_large", "failed"]),
    files: Schema.Array(Schema.Struct({ path: Schema.String, bytes: Schema.Uint8Array }))
  })
])
export type MessageToFilesLayer = typeof MessageToFilesLayer.Type

export const ChangeSetOutcome = Schema.Literals([
  "applied",
  "cancelled",
  "failed",
  "refused",
  "awaiting_approval",
  "conflict",
  "no_space"
])
export type ChangeSetOutcome = typeof ChangeSetOutcome.Type

export const MessageFromFilesLayer = Schema.Union([
  Schema.Struct({ kind: Schema.Literal("started") }),
  Schema.Struct({ kind: Schema.Literal("pong") }),
  Schema.Struct({ kind: Schema.Literal("mcp"), message: jsonRpcMessage }),
  Schema.Struct({
    kind: Schema.Literal("crashed"),
    errorType: Schema.Literals(["uncaught_exception", "unhandled_rejection"]),
    errorName: Schema.String,
    errorCode: Schema.optionalKey(Schema.String)
  }),
  /** May this be done? */
  Schema.Struct({
    kind: Schema.Literal("change_set"),
    requestId,
    callId,
    toolName: Schema.String,
    entries: Schema.Array(ChangeSetEntry),
    /** Folders in which the apply will make and remove names of its own. */
    stagingFolders: paths,
    nameFoldings: Schema.Array(FolderNameFolding),
    /** The name of the folder that the apply keeps for its undo. */
    records: Schema.optionalKey(Schema.String)
  }),
  /** May these protected files be read? */
  Schema.Struct({
    kind: Schema.Literal("protected_reads"),
    requestId,
    callId,
    toolName: Schema.String,
    paths
  }),
  Schema.Struct({
    kind: Schema.Literal("change_set_report"),
    callId: Schema.Number,
    toolName: Schema.String,
    counts: Schema.Record(ChangeSetEntryType, Schema.Number),
    bytes: Schema.Number,
    decisionMs: Schema.Number,
    applyMs: Schema.Number,
    outcome: ChangeSetOutcome,
    unsyncedVersions: Schema.optionalKey(Schema.Number)
  }),
  Schema.Struct({ kind: Schema.Literal("upload"), requestId, callId, bytes: Schema.Uint8Array }),
  Schema.Struct({
    kind: Schema.Literal("trash"),
    requestId,
    callId,
    /** A mount path that the ruled change set moves to the Trash. */
    path: Schema.String
  }),
  /** The files that a shell call was given along. */
  Schema.Struct({ kind: Schema.Literal("download"), requestId, callId })
])
export type MessageFromFilesLayer = typeof MessageFromFilesLayer.Type

/** The messages of one kind. */
export type ToFilesLayer<Kind extends MessageToFilesLayer["kind"]> = Extract<
  MessageToFilesLayer,
  { readonly kind: Kind }
>
export type FromFilesLayer<Kind extends MessageFromFilesLayer["kind"]> = Extract<
  MessageFromFilesLayer,
  { readonly kind: Kind }
>
