/*
 * Decides whether a recording's meeting is likely over and reports each decision with its reason.
 * The local check runs first; only where it answers "ask" do the closing words go to the
 * classifier. Both ways end in `reportMeetingEndDecision`, which logs, tracks and passes the
 * boolean on to the caller.
 */
import { parseEventTime } from "#shared/records/meetings/calendarEventRules.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { ActiveRecording } from "../ActiveRecording.ts"
import type { RecordingHost } from "../RecordingHost.ts"
import { checkMeetingEnd } from "./checkMeetingEnd.ts"

const log = getLogger("recording")

type JudgingHost = Pick<RecordingHost, "classifyClosingWords" | "track">

/** Whether a meeting is over. The service is asked what its last words mean, where nothing else tells. */
export async function judgeMeetingEnd(
  host: JudgingHost,
  { meetingId, othersFirstSpokeAtMs, calendarEvent, liveStream }: ActiveRecording
): Promise<boolean> {
  const check = checkMeetingEnd({
    nowMs: Date.now(),
    othersFirstSpokeAtMs,
    calendarEndMs: parseEventTime(calendarEvent?.endTime),
    transcript: liveStream?.getTranscript() ?? []
  })
  // "keep" and "prompt" are final here, so no words are sent to the service for them.
  if (check.decision !== "ask") {
    const { decision, reason } = check
    return reportMeetingEndDecision(host, {
      meetingId,
      isLikelyOver: decision === "prompt",
      reason
    })
  }
  // Only a plain true counts as over. False and null both keep the recording going, and differ
  // only in the reason: null is reported as `no_closing_words_answer`.
  const ended = await host.classifyClosingWords(check.closingWords)
  return reportMeetingEndDecision(host, {
    meetingId,
    isLikelyOver: ended === true,
    reason: ended === null ? "no_closing_words_answer" : "closing_words"
  })
}

function reportMeetingEndDecision(
  { track }: JudgingHost,
  {
    meetingId,
    isLikelyOver,
    reason
  }: { readonly meetingId: string; readonly isLikelyOver: boolean; readonly reason: string }
): boolean {
  log.info("Meeting end decided after the mic was released", { meetingId, isLikelyOver, reason })
  track("meeting.recording.auto_end.decision", {
    meeting_id: meetingId,
    outcome: isLikelyOver ? "prompted" : "kept",
    reason
  })
  return isLikelyOver
}
