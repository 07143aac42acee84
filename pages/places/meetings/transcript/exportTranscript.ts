/*
 * Takes a transcript out of the app as plain text, through the clipboard or as a file. Both ways
 * get their lines from writeTranscript, so speakers and times read the same in each.
 */
import type { MeetingSummary, TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import { copyTextToClipboard } from "../../../base/design-system/index.ts"
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import { buildMeetingExportFilename } from "../buildMeetingExportFilename.ts"
import type { SpeakerLabels } from "./getDisplayedSpeakerName.ts"
import { writeTranscript } from "./writeTranscript.ts"

interface ExportedTranscript extends SpeakerLabels {
  readonly transcript: readonly TranscriptEntry[]
  readonly mode: MeetingSummary["type"]
}

/** False where the browser refuses. */
export const copyTranscriptToClipboard = ({
  transcript,
  ...speakers
}: ExportedTranscript): Promise<boolean> =>
  copyTextToClipboard(writeTranscript(transcript, speakers))

interface DownloadedTranscript extends ExportedTranscript {
  readonly title: string
  readonly date: Date | null
}

export function downloadTranscript({
  transcript,
  title,
  date,
  ...speakers
}: DownloadedTranscript): void {
  // The title and a blank line stand above the paragraphs, and a line break ends the file. The
  // date is left out of the text and only handed on for the file name.
  const text = `${title}\n\n${writeTranscript(transcript, speakers)}\n`
  downloadBlobFile({
    blob: new Blob([text], { type: "text/plain" }),
    filename: buildMeetingExportFilename({ title, date, kind: "transcript", extension: "txt" })
  })
}
