/*
 * Turns the entries of a transcript into text for people. They are joined into paragraphs first,
 * then each paragraph gets its time, and only then its speaker's name and its line.
 */
import type { MeetingSummary, TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import { formatSummaryCitationTimestamp } from "../formatSummaryCitationTimestamp.ts"
import { getDisplayedSpeakerName, type SpeakerLabels } from "./getDisplayedSpeakerName.ts"
import { joinDiarizedParagraphs } from "./TranscriptParagraphs.ts"

/** The whole transcript for other programs: a line for each paragraph, such as "[04:07] Nora: Good morning". */
export const writeTranscript = (
  transcript: readonly TranscriptEntry[],
  speakers: SpeakerLabels & { readonly mode: MeetingSummary["type"] }
): string =>
  formatTranscript(transcript)
    .map((entry) => {
      const name = getDisplayedSpeakerName({ ...speakers, entry })
      return `[${entry.formattedStartTime}] ${name}: ${entry.content}`
    })
    .join("\n")

interface FormattedEntry extends TranscriptEntry {
  readonly formattedStartTime: string
}

/** Its paragraphs, each with the time that people read. */
export function formatTranscript(
  transcript: readonly TranscriptEntry[]
): readonly FormattedEntry[] {
  const paragraphs = joinDiarizedParagraphs(transcript)
  // Decided once for all paragraphs, so that their times have the same form: a start at 4 seconds
  // reads 00:04, but 00:00:04 as soon as another paragraph starts at 3600.
  const hasHours = isOverAnHour(paragraphs)
  const addTime = (paragraph: TranscriptEntry): FormattedEntry => ({
    ...paragraph,
    formattedStartTime: formatSummaryCitationTimestamp({
      seconds: paragraph.startTime,
      shouldUseHours: hasHours
    })
  })
  return paragraphs.map(addTime)
}

/**
 * Only starts count: a last paragraph that begins at 3590 and runs past the hour needs no hours.
 */
export const isOverAnHour = (paragraphs: readonly TranscriptEntry[]): boolean =>
  paragraphs.some(({ startTime }) => startTime >= 3600)
