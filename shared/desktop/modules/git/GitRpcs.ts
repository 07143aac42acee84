import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { SaveFileResult } from "../workspace/SaveFileResult.ts"
import { workspace, WorkspaceItemRpcs } from "../workspace/WorkspaceItemRpcs.ts"
import { ChangeGroup, GitChange } from "./GitChange.ts"
import { GitError, WriteFileError, WriteRejected } from "./GitErrors.ts"
import { GitViewState } from "./GitViewState.ts"

const noRepository = [
  Schema.TaggedStruct("NotRepository", {}),
  /** It was moved or deleted. */
  Schema.TaggedStruct("FolderGone", { folder: Schema.String })
] as const

const GitChanges = Schema.Union([
  ...noRepository,
  Schema.TaggedStruct("Repository", {
    /** The session's folder from the repository's root: "packages/app/", or "" for the root itself. */
    folder: Schema.String,
    /** In the order of their groups. Of very many, each group has some. */
    changes: Schema.Array(GitChange),
    /** How many there are. */
    counts: Schema.Record(ChangeGroup, Schema.Number)
  })
])
export type GitChanges = typeof GitChanges.Type

const side = {
  /** As git writes it: "100644" is a plain file, "100755" one that runs. */
  mode: Schema.String,
  text: Schema.String
}

const GitDiff = Schema.Union([
  Schema.TaggedStruct("Unavailable", {
    reason: Schema.Literals([
      "file_changed",
      "binary",
      "too_large",
      "submodule",
      "submodule_files",
      "folder"
    ])
  }),
  Schema.TaggedStruct("Diff", {
    change: GitChange,
    /** Null for what was not there. */
    before: Schema.NullOr(Schema.Struct(side)),
    /** Null for what is gone. The digest is needed to save. */
    after: Schema.NullOr(
      Schema.Struct({
        ...side,
        digest: Schema.optionalKey(Schema.String),
        readOnly: Schema.optionalKey(Schema.Boolean)
      })
    )
  })
])
export type GitDiff = typeof GitDiff.Type

const GitBranch = Schema.Struct({
  /** As people write it, such as "main" or "origin/main". */
  name: Schema.String,
  scope: Schema.Literals(["local", "remote"])
})
export type GitBranch = typeof GitBranch.Type

const GitComparison = Schema.Union([
  ...noRepository,
  Schema.TaggedStruct("BaseMissing", {}),
  /** Nothing has been committed yet. */
  Schema.TaggedStruct("NoHead", {}),
  /** The repository was cloned without the history that both have in common. */
  Schema.TaggedStruct("Shallow", {}),
  Schema.TaggedStruct("Comparison", {
    base: Schema.Struct({ branch: Schema.String, oid: Schema.String }),
    head: Schema.Struct({ oid: Schema.String, ref: Schema.NullOr(Schema.String) }),
    folder: Schema.String,
    /** The first of very many. */
    changes: Schema.Array(GitChange),
    count: Schema.Number
  })
])
export type GitComparison = typeof GitComparison.Type

const comparison = {
  ...workspace,
  /** A branch, or null for the one that the repository's branches come from. */
  base: Schema.NullOr(Schema.String)
}

/** What git knows of the session's folder. Everything that is followed stays current. */
export class GitRpcs extends RpcGroup.make(
  Rpc.make("Workspace", {
    success: Schema.Struct({ ...workspace, viewState: GitViewState }),
    error: GitError,
    stream: true
  }),
  Rpc.make("SetViewState", { payload: { ...workspace, viewState: GitViewState } }),
  Rpc.make("Changes", { payload: workspace, success: GitChanges, error: GitError, stream: true }),
  /** Null once the change is gone. */
  Rpc.make("Diff", {
    payload: { ...workspace, group: ChangeGroup, path: Schema.String },
    success: Schema.NullOr(GitDiff),
    error: GitError,
    stream: true
  }),
  Rpc.make("Branches", {
    payload: workspace,
    success: Schema.Array(GitBranch),
    error: GitError,
    stream: true
  }),
  Rpc.make("Comparison", {
    payload: comparison,
    success: GitComparison,
    error: GitError,
    stream: true
  }),
  Rpc.make("ComparisonDiff", {
    payload: { ...comparison, path: Schema.String },
    success: Schema.NullOr(GitDiff),
    error: GitError,
    stream: true
  }),
  /** Writes the working side of a diff as "SaveFile" does. */
  Rpc.make("SaveWorkingFile", {
    payload: {
      ...workspace,
      path: Schema.String,
      text: Schema.String,
      baseDigest: Schema.NullOr(Schema.String)
    },
    success: SaveFileResult,
    error: Schema.Union([GitError, WriteRejected, WriteFileError])
  })
).merge(WorkspaceItemRpcs) {}
