import { Schema } from "effect"

/** Why git did not tell. */
export class GitError extends Schema.TaggedError<GitError>()("GitError", {
  code: Schema.Literals([
    "git_not_found",
    "workspace_unavailable",
    /** The session works in another folder by now. */
    "workspace_changed",
    /** The repository belongs to another user, and git trusts only one's own. */
    "foreign_owner",
    "index_damaged",
    "command_failed",
    "invalid_output",
    "timed_out",
    "output_too_large",
    "unreadable",
    "invalid_path",
    "action_failed"
  ]),
  /** Git's own line. */
  said: Schema.optionalKey(Schema.String),
  /** A command for the user's own terminal, in the repository. */
  remedy: Schema.optionalKey(Schema.String)
}) {}

/** There is no file to write to. */
export class WriteRejected extends Schema.TaggedError<WriteRejected>()("WriteRejected", {
  reason: Schema.Literals(["not_found", "not_file"])
}) {}

export class WriteFileError extends Schema.TaggedError<WriteFileError>()("WriteFileError", {}) {}
