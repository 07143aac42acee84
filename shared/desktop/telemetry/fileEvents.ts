/** Files of a session's folder. */
export const fileEvents = {
  /** With `status`, and `error_type`, or `result_count`, `is_truncated` and `is_listing_truncated`. */
  OSKA_FILES_SEARCH_DONE: "oska.files.search.done",
  /** A file that a search has found was opened. With `positions`, from 1 as they stand in the tree. */
  OSKA_FILES_SEARCH_RESULT_OPENED: "oska.files.search_result.opened",
  /**
   * With `status`, and `error_type`, or for a text its `view` and `view_reason`. Tables add
   * `is_rows_truncated` and `is_columns_truncated`.
   */
  OSKA_FILE_PREVIEW_OPENED: "oska.file.preview.opened",
  /** With `action`, such as "download". */
  OSKA_FILE_ACTION: "oska.file.action"
} as const
