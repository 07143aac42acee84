/*
 * Takes a meeting's summary or transcript out of the app, by clipboard or as a download. Each way
 * replaces missing content with an empty value, tracks the attempt, and then hands the content on.
 * The copies wait for the clipboard and report how it went, while the download returns without a
 * message.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { copyTextToClipboard, toast } from "../../../base/design-system/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { getMeetingDate } from "../list/groupMeetingsByDate.ts"
import { stripSummaryCitationLinksFromMarkdown } from "../summary/stripSummaryCitationLinksFromMarkdown.ts"
import { copyTranscriptToClipboard, downloadTranscript } from "../transcript/exportTranscript.ts"
import type { SpeakerLabels } from "../transcript/getDisplayedSpeakerName.ts"

interface CopyContext {
  readonly meeting: MeetingDetails
  readonly t: ReturnType<typeof useTranslations<"Meetings.meeting_detailed_view">>
  /**
   * Called only after the clipboard took the text, and before the toast; a failed copy leaves it
   * out.
   */
  readonly onCopied: () => void
}

/** For other programs, which know nothing of the transcript behind it. */
export async function copyMeetingSummary({ meeting, t, onCopied }: CopyContext): Promise<void> {
  const summary = meeting.summary ?? ""
  // Tracked before copying, so failed attempts count as well. The length is that of the stored
  // summary, with the citation links that the copied text lacks.
  track(TrackingEventName.MEETING_SUMMARY_COPY, {
    meeting_id: meeting.id,
    summary_length: summary.length
  })
  if (await copyTextToClipboard(stripSummaryCitationLinksFromMarkdown(summary))) {
    onCopied()
    toast.success(t("copy_summary_success"))
  } else toast.error(t("copy_summary_error"))
}

export async function copyMeetingTranscript({
  meeting,
  labels,
  t,
  onCopied
}: CopyContext & { readonly labels: SpeakerLabels }): Promise<void> {
  const transcript = meeting.transcript ?? []
  // The length here counts entries, not characters: three long entries give 3, and a transcript of
  // null gives 0.
  track(TrackingEventName.MEETING_TRANSCRIPT_COPY, {
    meeting_id: meeting.id,
    transcript_length: transcript.length
  })
  if (await copyTranscriptToClipboard({ ...labels, transcript, mode: meeting.type })) {
    onCopied()
    toast.success(t("copy_transcript_success"))
  } else toast.error(t("copy_transcript_error"))
}

interface DownloadContext {
  readonly meeting: MeetingDetails
  /**
   * Comes from the caller, as MeetingDetails alone doesn't settle which title is displayed.
   */
  readonly title: string
  readonly labels: SpeakerLabels
}

export function downloadMeetingTranscript({ meeting, title, labels }: DownloadContext): void {
  const transcript = meeting.transcript ?? []
  track(TrackingEventName.MEETING_TRANSCRIPT_DOWNLOAD, {
    meeting_id: meeting.id,
    transcript_length: transcript.length
  })
  const date = getMeetingDate(meeting)
  downloadTranscript({ ...labels, transcript, mode: meeting.type, title, date })
}
