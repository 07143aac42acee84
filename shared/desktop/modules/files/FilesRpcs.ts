import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { FilesError } from "../workspace/FilesError.ts"
import { SaveFileResult } from "../workspace/SaveFileResult.ts"
import { workspace, workspaceItem, WorkspaceItemRpcs } from "../workspace/WorkspaceItemRpcs.ts"
import { FileLinkTarget } from "./fileLinkTargets.ts"
import { FilesViewState, FilesViewUpdate } from "./FilesViewState.ts"

const FolderEntry = Schema.Struct({
  name: Schema.String,
  path: Schema.String,
  kind: Schema.Literals(["file", "directory", "symlink", "other"]),
  /** Where a link leads. "unavailable": nowhere, or out of the workspace. */
  targetKind: Schema.optionalKey(Schema.Literals(["file", "directory", "other", "unavailable"]))
})
export type FolderEntry = typeof FolderEntry.Type

const FolderListing = Schema.Struct({
  entries: Schema.Array(FolderEntry),
  /** The folder holds more than can be shown. */
  isTruncated: Schema.Boolean,
  /** The workspace's own folder was moved or deleted. It may come back. */
  isGone: Schema.optionalKey(Schema.Literal(true))
})
export type FolderListing = typeof FolderListing.Type

/** Tells one content of a file from another. */
const digest = { digest: Schema.String }

const FileContent = Schema.Union([
  Schema.TaggedStruct("Text", {
    ...digest,
    text: Schema.String,
    isReadOnly: Schema.Boolean,
    /** Of a file that is too large to be shown whole: how much of it this is. */
    shownBytes: Schema.optionalKey(Schema.Int),
    /** Of a file in another one than UTF-8. */
    encoding: Schema.optionalKey(Schema.String)
  }),
  Schema.TaggedStruct("Bytes", { ...digest, base64: Schema.String, mimeType: Schema.String }),
  Schema.TaggedStruct("TooLarge", { size: Schema.Number, limitBytes: Schema.Number }),
  /** Asked for as text, and is none. */
  Schema.TaggedStruct("Unsupported", {}),
  Schema.TaggedStruct("Missing", {}),
  /** Something else stands there. */
  Schema.TaggedStruct("NoFile", {
    what: Schema.Literals([
      /** Leads out of the workspace. */
      "outer_link",
      "dead_link",
      "folder",
      "pipe",
      "socket",
      "device"
    ])
  })
])
export type FileContent = typeof FileContent.Type

/** From `start` up to `end`, without it. */
const range = { start: Schema.Int, end: Schema.Int }

const NameSearch = Schema.Struct({
  /** Where the text stands in the whole path. */
  matches: Schema.Array(Schema.Struct({ path: Schema.String, ...range })),
  /** More paths match than are told. */
  truncated: Schema.Boolean,
  /** The workspace holds more files than were searched. */
  isListingTruncated: Schema.Boolean
})
export type NameSearch = typeof NameSearch.Type

const ContentMatch = Schema.Struct({
  path: Schema.String,
  /** From 1, as editors count. */
  line: Schema.Int,
  startColumn: Schema.Int,
  endColumn: Schema.Int,
  /** The line, or the part of a long one that holds the match. */
  preview: Schema.String,
  /** Within the preview, in order. */
  ranges: Schema.Array(Schema.Struct(range))
})
export type ContentMatch = typeof ContentMatch.Type

const ContentSearch = Schema.Struct({
  /** All that was found so far. */
  matches: Schema.Array(ContentMatch),
  truncated: Schema.Boolean,
  isDone: Schema.Boolean
})
export type ContentSearch = typeof ContentSearch.Type

const search = { ...workspace, text: Schema.String }
const fileLink = { url: Schema.URLFromString }

const FileLines = Schema.Struct({
  line: Schema.Int,
  column: Schema.NullOr(Schema.Int),
  endLine: Schema.Int
})

/** The folder that a session works in. Everything that is followed stays current. */
export class FilesRpcs extends RpcGroup.make(
  Rpc.make("Workspace", {
    success: Schema.Struct({
      ...workspace,
      /** Absolute. */
      folder: Schema.String,
      viewState: FilesViewState
    }),
    error: FilesError,
    stream: true
  }),
  Rpc.make("UpdateViewState", { payload: { ...workspace, update: FilesViewUpdate } }),
  /** The workspace's own folder is ".". */
  Rpc.make("Folder", {
    payload: workspaceItem,
    success: FolderListing,
    error: FilesError,
    stream: true
  }),
  Rpc.make("File", {
    payload: { ...workspaceItem, as: Schema.Literals(["text", "bytes"]) },
    success: FileContent,
    error: FilesError,
    stream: true
  }),
  /**
   * Writes a text file, unless it is another one by now than that which was edited. Without a digest, a file
   * that is gone is made anew.
   */
  Rpc.make("SaveFile", {
    payload: { ...workspaceItem, text: Schema.String, baseDigest: Schema.NullOr(Schema.String) },
    success: SaveFileResult,
    error: FilesError
  }),
  Rpc.make("SearchNames", {
    payload: search,
    success: NameSearch,
    error: FilesError,
    stream: true
  }),
  /** Ends when nobody follows it any more. */
  Rpc.make("SearchContent", {
    payload: search,
    success: ContentSearch,
    error: FilesError,
    stream: true
  }),
  /** The file of the workspace that a link names. */
  Rpc.make("RevealFile", {
    payload: fileLink,
    success: Schema.Struct({ ...workspaceItem, lines: Schema.NullOr(FileLines) }),
    error: FilesError
  }),
  /** A file of this machine that a link names, also outside of the workspace. It can only be read. */
  Rpc.make("LinkedFile", {
    payload: { ...fileLink, as: Schema.Literals(["text", "bytes"]) },
    success: FileContent,
    error: FilesError,
    stream: true
  }),
  /** Opens a file of this machine outside of the app. */
  Rpc.make("OpenFileLink", {
    payload: { ...fileLink, target: FileLinkTarget },
    success: Schema.Literals([
      "opened",
      /** The editor is missing. */
      "opened_in_default_app",
      "no_application",
      "busy"
    ]),
    error: FilesError
  }),
  /** Shows a file of this machine in the system's file manager. */
  Rpc.make("ShowFileLink", { payload: fileLink, error: FilesError })
).merge(WorkspaceItemRpcs) {}
