import { Schema } from "effect"

/** Why git did not tell. */
export class GitError extends Schema.TaggedError<GitError>()("GitError", {
  code: Schema.Literals([
    "git_not_found",
    "workspace_unavailable",
    /** The session works in another folder by now. */
    "workspace_changed",
    "command_failed",
    "invalid_output",
    "timed_out",
    "output_too_large",
    "unreadable",
    "invalid_path",
    "action_failed"
  ])
}) {}

/** There is no file to write to. */
export class WriteRejected extends Schema.TaggedError<WriteRejected>()("WriteRejected", {
  reason: Schema.Literals(["not_found", "not_file"])
}) {}

export class WriteFileError extends Schema.TaggedError<WriteFileError>()("WriteFileError", {}) {}
