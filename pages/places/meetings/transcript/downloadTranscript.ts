import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import { downloadBlobFile, toFileName } from "../../../base/downloads/index.ts"
import type { SpeakerLabels } from "./getDisplayedSpeakerName.ts"
import { writeTranscript } from "./writeTranscript.ts"

interface DownloadTranscriptOptions {
  readonly transcript: readonly TranscriptEntry[]
  readonly labels: SpeakerLabels
  readonly title: string
  /** As people read it: several meetings can have the same title. */
  readonly date: string
}

export function downloadTranscript({
  transcript,
  labels,
  title,
  date
}: DownloadTranscriptOptions): void {
  const text = `${title}\n${date}\n\n${writeTranscript(transcript, labels)}\n`
  downloadBlobFile({
    blob: new Blob([text], { type: "text/plain" }),
    // The date first: a long title is cut at its end.
    filename: `${toFileName(`${date} ${title}`)}.txt`
  })
}
