/*
 * Judges from the clock, the calendar and the transcript whether a meeting has ended.
 * `checkMeetingEnd` goes through its signals in a fixed order and returns at the first that
 * settles the matter. Where none does, it hands out the closing words that `formatLastWords` cuts
 * from the transcript, for the caller to have them understood. Nothing is kept between calls, and
 * the present time comes in as an argument.
 */
import {
  AUDIO_IN_SPEAKER_KEY,
  type LiveTranscriptSegment
} from "#shared/records/meetings/liveTranscript.ts"
import { MEETING_END } from "../recordingConstants.ts"

const MAX_CLOSING_WORDS = 100
/**
 * The word limit alone doesn't bound the length: a long text without spaces counts as one word.
 */
const MAX_CLOSING_CHARACTERS = 2000

type Spoken = Pick<LiveTranscriptSegment, "text" | "speakerKey">

export type MeetingEndCheck =
  | { readonly decision: "keep"; readonly reason: "others_never_spoke" | "too_early" }
  | { readonly decision: "prompt"; readonly reason: "calendar_event_ending" }
  /** The last words tell, to whoever understands them. */
  | { readonly decision: "ask"; readonly closingWords: string }

/** Whether a meeting is over, now that no program uses the microphone. */
export function checkMeetingEnd({
  nowMs,
  othersFirstSpokeAtMs,
  calendarEndMs,
  transcript
}: {
  readonly nowMs: number
  readonly othersFirstSpokeAtMs: number | null
  readonly calendarEndMs: number | null
  readonly transcript: readonly Spoken[]
}): MeetingEndCheck {
  const { MIN_OTHERS_SPEAKING_MS, CALENDAR_END_WINDOW_MS } = MEETING_END
  if (othersFirstSpokeAtMs === null) return { decision: "keep", reason: "others_never_spoke" }
  if (nowMs - othersFirstSpokeAtMs < MIN_OTHERS_SPEAKING_MS) {
    return { decision: "keep", reason: "too_early" }
  }
  // Holds on both sides of the planned end, so a meeting that runs over by less than the window
  // still prompts.
  if (calendarEndMs !== null && Math.abs(calendarEndMs - nowMs) <= CALENDAR_END_WINDOW_MS) {
    return { decision: "prompt", reason: "calendar_event_ending" }
  }
  // Cuts from the front, so the newest words stay; the first line can lose its speaker in this.
  const closingWords = formatLastWords(transcript).slice(-MAX_CLOSING_CHARACTERS)
  return { decision: "ask", closingWords }
}

/** The last hundred words, each speaker's on a line of their own. */
export function formatLastWords(transcript: readonly Spoken[]): string {
  const words = transcript.flatMap(({ text, speakerKey }, segment) =>
    text
      .split(/\s+/)
      .filter(Boolean)
      .map((word) => ({ word, segment, speakerKey }))
  )
  return words
    .slice(-MAX_CLOSING_WORDS)
    .map(({ word, segment, speakerKey }, index, last) => {
      // Before the first word there is no entry, so it gets a speaker too, even where the cut fell
      // inside its segment. "Bye all" from me and "See you" from another become "me: Bye all",
      // then "others: See you" on a new line.
      const isSameSegment = last[index - 1]?.segment === segment
      if (isSameSegment) return ` ${word}`
      const speaker = speakerKey === AUDIO_IN_SPEAKER_KEY ? "me" : "others"
      return `${index === 0 ? "" : "\n"}${speaker}: ${word}`
    })
    .join("")
}
