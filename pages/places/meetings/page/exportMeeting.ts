import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { copyTextToClipboard, toast } from "../../../base/design-system/index.ts"
import { downloadBlobFile, toFileName } from "../../../base/downloads/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { getMeetingDate } from "../list/groupMeetingsByDate.ts"
import { stripSummaryCitationLinksFromMarkdown } from "../summary/stripSummaryCitationLinksFromMarkdown.ts"
import type { SpeakerLabels } from "../transcript/getDisplayedSpeakerName.ts"
import { writeTranscript } from "../transcript/writeTranscript.ts"

interface CopyContext {
  readonly meeting: MeetingDetails
  readonly t: ReturnType<typeof useTranslations<"Meetings.meeting_detailed_view">>
  readonly onCopied: () => void
}

/** For other programs, which know nothing of the transcript behind it. */
export async function copyMeetingSummary({ meeting, t, onCopied }: CopyContext): Promise<void> {
  const summary = meeting.summary ?? ""
  track(TrackingEventName.MEETING_SUMMARY_COPY, {
    meeting_id: meeting.id,
    summary_length: summary.length
  })
  if (await copyTextToClipboard(stripSummaryCitationLinksFromMarkdown(summary))) {
    onCopied()
    toast.success(t("copy_summary_success"))
  } else toast.error(t("copy_summary_error"))
}

export async function copyTranscriptToClipboard({
  meeting,
  labels,
  t,
  onCopied
}: CopyContext & { readonly labels: SpeakerLabels }): Promise<void> {
  const transcript = meeting.transcript ?? []
  track(TrackingEventName.MEETING_TRANSCRIPT_COPY, {
    meeting_id: meeting.id,
    transcript_length: transcript.length
  })
  if (await copyTextToClipboard(writeTranscript(transcript, { ...labels, mode: meeting.type }))) {
    onCopied()
    toast.success(t("copy_transcript_success"))
  } else toast.error(t("copy_transcript_error"))
}

interface DownloadContext {
  readonly meeting: MeetingDetails
  readonly title: string
  readonly labels: SpeakerLabels
}

export function downloadTranscript({ meeting, title, labels }: DownloadContext): void {
  const transcript = meeting.transcript ?? []
  track(TrackingEventName.MEETING_TRANSCRIPT_DOWNLOAD, {
    meeting_id: meeting.id,
    transcript_length: transcript.length
  })
  const text = `${title}\n\n${writeTranscript(transcript, { ...labels, mode: meeting.type })}\n`
  downloadBlobFile({
    blob: new Blob([text], { type: "text/plain" }),
    filename: buildMeetingExportFilename({
      title,
      date: getMeetingDate(meeting),
      kind: "transcript",
      extension: "txt"
    })
  })
}

interface ExportFile {
  readonly title: string | null
  readonly date: Date | null
  readonly kind: string
  readonly extension: string
}

/** Such as "2027-01-04 Morning round - transcript.txt": a folder then has its meetings in their order. */
export function buildMeetingExportFilename({ title, date, kind, extension }: ExportFile): string {
  const untitled = `${kind}.${extension}`
  const name = toFileName(title, "")
  if (!name) return untitled
  return `${date ? `${toLocalDay(date)} ` : ""}${name} - ${untitled}`
}

function toLocalDay(date: Date): string {
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()]
  return parts.map((part) => String(part).padStart(2, "0")).join("-")
}
