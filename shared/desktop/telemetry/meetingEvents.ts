export const meetingEvents = {
  /** With the `previous_category`, the new one, `has_summary`, and the `outcome`: "applied" or "cancelled". */
  MEETING_CATEGORY_SELECTED: "meeting.category_selected",
  /** With its `status`. */
  MEETING_DELETE: "meeting.delete",
  /** With `original_title_length` and `new_title_length`. */
  MEETING_UPDATE_TITLE: "meeting.update_title",
  /** With the latest `meeting_id`, the `recording_count`, and `is_recurring`. */
  MEETING_LIST_GROUP_OPEN: "meeting.list.group_open",
  /** With the `updated_field`, and what was done to it. */
  MEETING_TRANSCRIPTION_UPDATED: "meeting.transcription.updated",
  /** With the `speaker` ("me" or "others"), `segment_length`, `start_time` and `end_time`. */
  MEETING_TRANSCRIPT_COPY_SEGMENT: "meeting.transcript.copy_segment",
  /** A failed or missing summary is written again. */
  MEETING_SUMMARY_RETRY: "meeting.summary.retry",
  /** Another summary is to take the place of one. */
  MEETING_SUMMARY_REGENERATE: "meeting.summary.regenerate",
  /** With the `summary_length`. */
  MEETING_SUMMARY_COPY: "meeting.summary.copy",
  /** With the `transcript_length`, in entries. */
  MEETING_TRANSCRIPT_COPY: "meeting.transcript.copy",
  /** With the `transcript_length`, in entries. */
  MEETING_TRANSCRIPT_DOWNLOAD: "meeting.transcript.download",
  /** With the `provider` of the calendar. */
  MEETING_CALENDAR_EVENT_DETACHED: "meeting.calendar_event_detached",
  /** With the `failure_reason` and the `attempt_count`. */
  MEETING_SAVE_RETRIED: "meeting.save_retried"
} as const
