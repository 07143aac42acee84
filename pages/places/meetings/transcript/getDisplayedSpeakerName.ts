import {
  AUDIO_IN_SPEAKER_KEY,
  getDiarizedSpeakerNumber
} from "#shared/records/meetings/liveTranscript.ts"
import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"

/** What speakers are called as long as nobody has named them. */
export interface SpeakerLabels {
  readonly user: string
  readonly others: string
  readonly getDiarized: (speakerNumber: number) => string
}

export function getDisplayedSpeakerName(
  { speakerId, speakerName }: Pick<TranscriptEntry, "speakerId" | "speakerName">,
  labels: SpeakerLabels
): string {
  if (speakerName) return speakerName
  if (speakerId === AUDIO_IN_SPEAKER_KEY) return labels.user
  const number = getDiarizedSpeakerNumber(speakerId)
  return number === null ? labels.others : labels.getDiarized(number)
}
