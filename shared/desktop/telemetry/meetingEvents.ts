export const meetingEvents = {
  /** With the `previous_category`, the new one, `has_summary`, and the `outcome`: "applied" or "cancelled". */
  MEETING_CATEGORY_SELECTED: "meeting.category_selected",
  /** With its `status`. */
  MEETING_DELETE: "meeting.delete",
  /** With `original_title_length` and `new_title_length`. */
  MEETING_UPDATE_TITLE: "meeting.update_title",
  /** With the `updated_field`, and what was done to it. */
  MEETING_TRANSCRIPTION_UPDATED: "meeting.transcription.updated",
  /** With the `speaker` ("me" or "others"), `segment_length`, `start_time` and `end_time`. */
  MEETING_TRANSCRIPT_COPY_SEGMENT: "meeting.transcript.copy_segment"
} as const
