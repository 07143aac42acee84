/** What the `data` of a refusal says as its `reason`. */
export type BotRefusalReason =
  | "name_taken"
  | "too_many_kivets"
  /** The service can't take the levels of a new bot's apps. */
  | "hire_access_unsupported"
  /** A routine can't be paused: with its thread, or at all. */
  | "thread_archived"
  | "refused"
