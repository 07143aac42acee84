export const meetingEvents = {
  /** With the `speaker` ("me" or "others"), `segment_length`, `start_time` and `end_time`. */
  MEETING_TRANSCRIPT_COPY_SEGMENT: "meeting.transcript.copy_segment"
} as const
