/** What an error answer says in its `code`. */
export type AppServerErrorCode =
  | "invalid_request"
  | "invalid_params"
  | "method_not_found"
  /** No such session, project or item. */
  | "not_found"
  /** Something else works on it, or has changed it. */
  | "conflict"
  | "stale_turn"
  | "not_steerable"
  | "callback_closed"
  /** The history was cut or compacted since its cursor was given out. */
  | "stale_cursor"
  /** A provider's key is missing: `data` has `provider` and `env_key`. */
  | "unauthorized"
  | "forbidden"
  | "compaction_failed"
  | "internal_error"
  | "not_initialized"
  /** The app's own refusal of what this machine does not serve. */
  | "not_implemented"

/** Tells apart, in `data.reason`, what a code alone leaves open. */
export type AppServerErrorReason =
  | "oska_config_invalid"
  | "session_unreadable"
  | "session_held"
  | "session_busy"
  | "loop_not_found"
  | "background_processes_running"
  | "config_change_refused"
