import { parseEventTime } from "#shared/records/meetings/calendarEventRules.ts"
import type { ActiveRecording } from "../ActiveRecording.ts"
import { checkMeetingEnd } from "./checkMeetingEnd.ts"

export interface MeetingEndDecision {
  readonly isLikelyOver: boolean
  readonly reason: string
}

/** Whether a meeting is over. The service is asked what its last words mean, where nothing else tells. */
export async function judgeMeetingEnd(
  { othersFirstSpokeAtMs, calendarEvent, liveStream }: ActiveRecording,
  classifyClosingWords: (words: string) => Promise<boolean | null>
): Promise<MeetingEndDecision> {
  const check = checkMeetingEnd({
    nowMs: Date.now(),
    othersFirstSpokeAtMs,
    calendarEndMs: parseEventTime(calendarEvent?.endTime),
    transcript: liveStream?.getTranscript() ?? []
  })
  if (check.decision !== "ask") {
    return { isLikelyOver: check.decision === "prompt", reason: check.reason }
  }
  const ended = await classifyClosingWords(check.closingWords)
  return {
    isLikelyOver: ended === true,
    reason: ended === null ? "no_closing_words_answer" : "closing_words"
  }
}
