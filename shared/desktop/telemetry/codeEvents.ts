/** Each with `surface`, `project_id` and `session_id`. */
export const codeEvents = {
  /** A file has arrived or not, with `status`, `duration_ms` and `nb_retries`. */
  OSKA_ATTACHMENT_UPLOAD_DONE: "oska.attachment_upload.done",
  /** With the `stage` that failed, `error_class` and `error_code`. */
  OSKA_ATTACHMENT_UPLOAD_ERROR: "oska.attachment_upload.error",
  /** With `model` and `previous_model`. */
  OSKA_MODEL_SELECTED: "oska.model.selected",
  /** With `model` and `reasoning_effort`. */
  OSKA_REASONING_EFFORT_SELECTED: "oska.reasoning_effort.selected",
  /** A message is taken back. With `later_user_message_count`. */
  OSKA_REWIND_CLICKED: "oska.rewind.clicked",
  /** With `status`, and of a cancelled one `cancel_reason`. */
  OSKA_REWIND_DONE: "oska.rewind.done",
  /** The user has answered the agent. With `request_kind`, and how. */
  OSKA_REQUEST_SUBMITTED: "oska.request.submitted",
  /** With `request_kind`, and whether the agent has got the answer. */
  OSKA_REQUEST_DONE: "oska.request.done",
  /** How long the agent took to read what was said to a running turn: `status`, `wait_ms`. */
  OSKA_STEER_DONE: "oska.steer.done",
  /** A turn with a plan has ended, as `status` says. With `completed_count` and the like. */
  OSKA_TODO_PLAN_DONE: "oska.todo_plan.done",
  /** With the `error_code` of the turn. */
  OSKA_TURN_RETRY_RENDERED: "oska.turn_retry.rendered"
} as const
