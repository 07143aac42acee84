/** What the `data` of a refusal says, so that pages can tell refusals with one code apart. */
export type CodeRefusalReason =
  /** With `configChangeReason`, and the names of plugins in `collidesWith`. */
  | "config_change_refused"
  /** With `rejection`, such as "too_large", and `fileName`. */
  | "file_upload_rejected"
  /** With `provider` and `envKey`. Comes as UNAUTHORIZED, and is no lost sign-in. */
  | "provider_key_missing"
  /** The message has a line for each problem. */
  | "oska_config_invalid"
  /** With `unreadableReason`. */
  | "session_unreadable"
  | "not_served_here"
  /** The message can be queued. */
  | "turn_running"
  /** With their `commands`. */
  | "background_processes_running"
  | "unknown_callback"
  | "session_busy"
  | "loop_not_found"
  | "artifact_action_refused"
  | "attachment_blocked"
  /** With `problem`. */
  | "repository_selection_invalid"
  /** A list begins again, and a stream opens anew without its cursor. */
  | "cursor_gone"
  /** Subscribe again, and read again what may have changed. */
  | "stream_interrupted"
