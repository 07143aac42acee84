import { Schema } from "effect"

/** Why something in a session's folder could not be read, found or opened. */
export class FilesError extends Schema.TaggedError<FilesError>()("FilesError", {
  code: Schema.Literals([
    "invalid_path",
    "outside_workspace",
    /** The session has no folder on this machine. */
    "session_unavailable",
    /** The session works in another folder by now. */
    "workspace_changed",
    "not_found",
    "unreadable",
    "not_directory",
    "not_file",
    "search_unavailable",
    "not_previewable",
    "action_failed"
  ])
}) {}
