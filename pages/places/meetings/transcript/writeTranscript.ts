import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import { formatMeetingTime } from "../formatMeetingTime.ts"
import { getDisplayedSpeakerName, type SpeakerLabels } from "./getDisplayedSpeakerName.ts"
import { joinDiarizedParagraphs } from "./TranscriptParagraphs.ts"

/** The whole transcript for other programs: a line for each paragraph, such as "[04:07] Nora: Good morning". */
export function writeTranscript(
  transcript: readonly TranscriptEntry[],
  labels: SpeakerLabels
): string {
  const paragraphs = joinDiarizedParagraphs(transcript)
  const hasHours = isOverAnHour(paragraphs)
  return paragraphs
    .map((paragraph) => {
      const time = formatMeetingTime(paragraph.startTime, hasHours)
      return `[${time}] ${getDisplayedSpeakerName(paragraph, labels)}: ${paragraph.content}`
    })
    .join("\n")
}

export const isOverAnHour = (paragraphs: readonly TranscriptEntry[]): boolean =>
  paragraphs.some(({ startTime }) => startTime >= 3600)
