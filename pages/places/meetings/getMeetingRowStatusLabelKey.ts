import type { MeetingStatus, MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"

type Progress = Pick<MeetingSummary, "status" | "summaryStatus" | "postProcessingStep">

/** What is still to come, or has failed. Nothing for a meeting that is as it should be. */
export function getMeetingRowStatusLabelKey({
  status,
  summaryStatus,
  postProcessingStep,
  hasFailedLocally = false
}: Progress & { readonly hasFailedLocally?: boolean }) {
  const isSummaryMissing = summaryStatus !== "completed"
  if (hasFailedLocally || (postProcessingStep === "failed" && isSummaryMissing)) {
    return "meeting_status.error"
  }
  if (status === "recording") return "meeting_status.recording"
  if (status === "processing") return "meeting_status.processing"
  if (postProcessingStep === "transcribing") return "meetings_view.transcribing"
  const isSummarizing = postProcessingStep
    ? postProcessingStep === "summarizing"
    : summaryStatus === "pending"
  return isSummarizing ? "meetings_view.summary_generating" : null
}

const liveStatuses: ReadonlySet<MeetingStatus> = new Set(["joining", "recording", "processing"])

/** Asked again until nothing more is to come. */
export function shouldPollMeeting({
  status,
  summaryStatus,
  postProcessingStep
}: Progress): boolean {
  if (liveStatuses.has(status)) return true
  return postProcessingStep ? postProcessingStep !== "failed" : summaryStatus === "pending"
}
