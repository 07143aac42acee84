/*
 * Builds a summary and full details for a meeting from no more than its id and titles, filling the
 * rest with null or empty values. The details spread the summary, so the two agree.
 */
import type { MeetingDetails, MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"

/** A meeting of this computer, as long as the service tells nothing of it. */
export function createOptimisticMeeting({
  id,
  title,
  calendarEventTitle
}: {
  readonly id: string
  readonly title: string | null
  readonly calendarEventTitle: string | null
}): { readonly meetingSummary: MeetingSummary; readonly meetingDetails: MeetingDetails } {
  // Titles of nothing but spaces become null. The start is the moment of the call, so a second
  // call gives a later one.
  const meetingSummary: MeetingSummary = {
    id,
    url: null,
    userTitle: title?.trim() || null,
    calendarEventTitle: calendarEventTitle?.trim() || null,
    generatedTitle: null,
    status: "processing",
    type: "audio-in-out",
    provider: null,
    scheduledAt: null,
    startedAt: new Date(),
    endedAt: null,
    summaryStatus: null,
    postProcessingStep: null,
    category: null
  }
  return {
    meetingSummary,
    meetingDetails: {
      ...meetingSummary,
      calendarEvent: null,
      durationSeconds: null,
      transcript: null,
      speakerNames: {},
      summary: null,
      summaryCitations: [],
      isTranscriptPossiblyIncomplete: false,
      note: null
    }
  }
}
