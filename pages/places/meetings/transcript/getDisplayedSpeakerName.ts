import {
  AUDIO_IN_SPEAKER_KEY,
  getDiarizedSpeakerNumber
} from "#shared/records/meetings/liveTranscript.ts"
import type { MeetingSummary, TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"

/** Of meetings that this app has recorded: the user and the others apart from each other. */
export const DEVICE_MODE = "audio-in-out"

/** What speakers are called as long as nobody has named them. */
export interface SpeakerLabels {
  readonly audioInLabel: string
  readonly audioOutLabel: string
  readonly getDiarizedSpeakerLabel: (speakerNumber: number) => string
}

export function getDisplayedSpeakerName({
  mode,
  audioInLabel,
  audioOutLabel,
  getDiarizedSpeakerLabel,
  entry: { speakerId, speakerName }
}: SpeakerLabels & {
  readonly mode: MeetingSummary["type"]
  readonly entry: Pick<TranscriptEntry, "speakerId" | "speakerName">
}): string {
  if (speakerName) return speakerName
  if (mode === DEVICE_MODE && speakerId === AUDIO_IN_SPEAKER_KEY) return audioInLabel
  const number = getDiarizedSpeakerNumber(speakerId)
  return number === null ? audioOutLabel : getDiarizedSpeakerLabel(number)
}
