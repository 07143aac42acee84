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
  /** Repositories were chosen for a project. With `repo_provider` and `nb_repos_selected`. */
  OSKA_REPO_STEP_COMPLETED: "oska.repo_step.completed",
  /** A message is taken back. With `later_user_message_count`. */
  OSKA_REWIND_CLICKED: "oska.rewind.clicked",
  /** With `status`, and of a cancelled one `cancel_reason`. */
  OSKA_REWIND_DONE: "oska.rewind.done",
  /** The user has answered the agent. With `request_kind`, and how. */
  OSKA_REQUEST_SUBMITTED: "oska.request.submitted",
  /** A page with things that wait has opened: `source`, `waiting_count`. */
  OSKA_PAGE_OPENED: "oska.page.opened",
  /** With `request_kind` and `request_id`; `status` and `reason` say whether the agent has got the answer. */
  OSKA_REQUEST_DONE: "oska.request.done",
  /** Somebody has seen what agents ask: `request_count`, `approval_count`, `user_input_count`, `list_gap`. */
  OSKA_REQUEST_VIEWED: "oska.request.viewed",
  /** Somebody lets the agent repair a pull request, or no longer: `is_enabled`, `from_pause_reason`, `status`. */
  OSKA_AUTO_FIX_TOGGLED: "oska.auto_fix.toggled",
  /** Something that was handed over to code did not become a session. With the `stage`. */
  OSKA_HANDOFF_FAILED: "oska.handoff.failed",
  /** With `is_retry`. */
  OSKA_HANDOFF_SUBMITTED: "oska.handoff.submitted",
  OSKA_HANDOFF_SUCCEEDED: "oska.handoff.succeeded",
  /** A finding of the self-review was called helpful or not: `run_id`, `finding_index`, `feedback`. */
  OSKA_SPORLE_FINDING_EVALUATED: "oska.sporle.finding.evaluated",
  /** Somebody takes on what the self-review has found. With `run_id`, `finding_index` and `fix_kind`. */
  OSKA_SPORLE_FIX_CLICKED: "oska.sporle.fix.clicked",
  /** How long the agent took to read what was said to a running turn: `status`, `wait_ms`. */
  OSKA_STEER_DONE: "oska.steer.done",
  /** A turn with a plan has ended, as `status` says. With `completed_count` and the like. */
  OSKA_TODO_PLAN_DONE: "oska.todo_plan.done",
  /** With the `error_code` of the turn. */
  OSKA_TURN_RETRY_RENDERED: "oska.turn_retry.rendered"
} as const
